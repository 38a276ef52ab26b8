#include <algorithm>
#include <cstdio>

#include "app/fight/result_figure.h"
#include "battle/staging.h"
#include "cache/ActivityCache.h"
#include "cache/ChapterCache.h"
#include "cache/FightCache.h"
#include "cache/PlanewarCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/celebrate.h"
#include "kit/effect.h"
#include "kit/fight_mode.h"
#include "kit/follow.h"
#include "kit/line_scene.h"
#include "kit/openers.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"
#include "kit/statistics.h"
#include "platform/widgets/window_exit.h"
#include "proto/chapter.h"
#include "proto/planewar.h"
#include "tables/campaign.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/guide.h"
#include "tables/hero.h"
#include "tables/local_data.h"
#include "tables/monster.h"
#include "tables/player.h"
#include "tables/task.h"

static bool underWeakGuide() { return g_manager->find("UIWeakGuide"); }
static bool underGuide() { return underWeakGuide() || g_manager->find("UIGuide"); }

// Is a window open? The player may have opened one while the battle ran in the background.
static bool isPlayerInWindow() {
    return std::any_of(g_manager->screens.begin(), g_manager->screens.end(),
                       [](UIBase* screen) { return screen->root().visible() && backdropOf(screen->root()); });
}

// The victory screen of all fight types that have none of their own. Beside the arguments of BattleEnd, a plane war
// gives `position` and `planewar_g_type` of its cell. `appearanceData` is a player::Appearance that the battle has won.
class UIWin : public ResultScreen {
    const Value position = _args["position"], appearanceData = _args["appearanceData"];
    const int64_t planewar_g_type = _args["planewar_g_type"].toInt();
    const bool campaign = end.type == FIGHT_TYPE_1001;
    const bool newChapter = campaign && g_player.levelid > 0 &&
                            g_tab<TAB_Level>(g_player.levelid)->ChapterId
                                != g_tab<TAB_Level>(g_player.levelid - 1)->ChapterId;

    void onInit() override {
        keyByFightType();
        g_closeDlgWithName("UILevelUp");  // opened again when this screen closes
        const auto ground = g_tab<TAB_FightGround>(end.type);
        if (!ground) hide();
        g_checkNeedGuildTask();
        g_cheackNeedWeekGuide();

        end.won = true;
        drawResult({.guard = .5, .closesItself = true});
        if (campaign) drawExtraReward();
        drawReward();
        // The new level may arrive after the result, and a guide may close by itself. Both change the buttons.
        follow(
            nodes["Button_next"], [] { return g_player.lv * 2 + underGuide(); }, [this](int64_t) { drawButtons(); });
        showOwnLevel(nodes);
        nodes["Panel_mvp"].setVisible(ground->ShowMVP == 1);
        if (ground->ShowMVP == 1) drawMvp();
        standBestFighter(nodes, end);
        if (newChapter && underWeakGuide()) {  // the map starts a guide of its own
            g_main_task_id = 0;
            g_closeDlgWithName("UIWeakGuide");
        }
        if (g_manager->find("UICityActivity")) ActivityCache->openFirstActivity();
    }

    void update() override { nodes["Text_close_time"].setVisible(secondsLeft() > 0); }

    void drawButtons() {
        const auto next = g_tab<TAB_Level>(g_player.levelid + 1);
        const bool goesOn = campaign && !newChapter && next && g_player.lv >= next->OpenLevel;
        const bool offered = goesOn && g_player.lv >= globalValue(NEXT_STAGE_LEVEL) && !underGuide();
        nodes["Button_next"].setVisible(offered).onTap([this] { nextLevel(); });
        nodes["Button_sure"].setStyle(offered ? "answer" : "primary answer");
        nodes["Button_data"].setVisible(!underGuide());
        if (newChapter) nodes["Text_sure"].setText(g_getStrById(1882 /*前往新章节*/));
    }

    void drawExtraReward() {
        const ExtraReward next = nextExtraReward();
        if (!next.stage) return;
        const std::string_view item = g_tab<TAB_Item>(next.item)->s_Name;
        const int64_t toGo = next.stage - g_player.levelid;
        setRich(nodes["Text_fight_fun"].setVisible(true), toGo > 0
                                                              ? g_getStrById(1820 /*再通关%s关可获得%s*/, {toGo, item})
                                                              : g_getStrById(1821 /*可以领取%s了*/, {item}));
    }

    void drawReward() {
        nodes["Text_fightend"]
            .setText(g_getStrById(2192 /*恭喜%s成为新的层主！*/, {end.leftName}))
            .setVisible(end.award.empty() && end.type == FIGHT_TYPE_2002);
        constexpr size_t ROW = 4;
        Node& list = nodes["ListView_reward"];
        if (end.award.size() >= ROW && underGuide())
            showRewards(list, end.award, [](Node& cell, const item::Award&, int) { cell.onTap(nullptr); });
        if (end.award.size() > ROW) delayFunc([&list] { list.scrollTo(100, .3); }, 1);
    }

    void drawMvp() {
        const battle::NoteItem* mvp = bestFighter(end, [](const battle::NoteItem& note) { return note.hurt; });
        if (!mvp) return void(nodes["Panel_mvp"].setVisible(false));
        int64_t total = 0, skin = 0;
        for (const battle::NoteItem& note : end.notes)
            if (isPlace(note.position) && sideOf(note.position) > 0) total = sum(total, note.hurt);
        if (end.table)
            for (const battle::WarriorInfo& warrior : end.table->atk.warrior)
                if (warrior.id == mvp->id) skin = warrior.skinid;
        const auto hero = g_tab<TAB_Hero>(mvp->configid);
        const auto monster = g_tab<TAB_Monster>(mvp->configid);
        const int64_t shape = hero ? getHeroBaseInfo(mvp->configid, mvp->star)->RoleShapesID : monster->RoleShapesID;
        char share[48];
        snprintf(share, sizeof share, "(%.2f%%)", percentOf(mvp->hurt, total));
        nodes["Text_hero_mvp"].setText(hero ? hero->s_Name : monster->s_Name);
        nodes["Text_mvp_fight_num"].setText({mvp->hurt, std::string(share)});
        nodes["Image_hero_mvp"].setPicture(
            {"res/icon/HeroMvp/heromvp_", shape, g_tab<TAB_Skin>(skin)->s_ModelId, ".png"});
        holdEffect(nodes["Panel_mvp_effect"], 17, "animation").setScale(.7f);
        delayFunc([this] { play("move"); });  // later, since the opening animation would stop this one
    }

    // On the idle stage the player watches the next battle; anywhere else it is fought in the background.
    void nextLevel() {
        if (g_manager->find("UIHook")) {
            leave();
            openScene({{"_type", FIGHT_TYPE_1001}, {"line_type", MAIN_LINEUP}, {"nextlevel", true}});
            if (LineScene* scene = findLineScene(FIGHT_TYPE_1001)) scene->changeFunc();
            g_checkLevelUp();  // the scene has just hidden UILevelUp
            return;
        }
        const std::string stage(g_tab<TAB_Level>(g_player.levelid + 1)->s_Name);
        // Sent with g_submit: the battle's result is needed even if this screen closes before the answer.
        g_submit(chapter::MSG_CHAPTER_CHALLENGE_REQ{.levelid = g_player.levelid},
                 [stage, leave = bound([this] { leave(); })](const chapter::MSG_CHAPTER_CHALLENGE_RESP& answer) {
                     FightMode::take(
                         battleOf(answer.data, {.type = FIGHT_TYPE_1001,
                                                .rival = stage,
                                                .description = g_getStrById(179 /*%s*/, {g_getStrById(309 /*主线*/)}),
                                                .award = answer.award}));
                     leave();
                 },
                 {.toast = 2095 /*战斗将在后台继续*/});
    }

    void timeUp() override {
        if (!underWeakGuide()) leave();
    }

    void leave() override {
        if (!isOpen()) return;
        close();
        goOn(true);
    }

    // When the player leaves for another place, no further screens open on the way.
    void followUp(Leave how) override { goOn(how == Leave::ForReplay); }

    void goOn(bool opensPlaces) const {
        if (campaign) tell("UIHookFunction.artifactShow");
        if (campaign && opensPlaces) {
            if (!isPlayerInWindow()) g_openDlgWithName("UIHookExp", DlgManager::_ui);  // it would open below the window
            if (newChapter) openNewChapter();
        }
        if (end.type == FIGHT_TYPE_3002) takePlaneWarCell(opensPlaces);
        if (opensPlaces) showTitle();
        g_checkLevelUp();
        const int64_t step = g_tab<TAB_GuideTask>(g_main_task_id)->Type;
        if (g_main_task_id && (step == 4 || step == 12)) g_checkWeakGuideOver("UIWin");
        tell("UIHookFunction.checkOpen");
    }

    void takePlaneWarCell(bool mayChoose) const {
        constexpr int64_t BOSS_CELL = 7;
        const planewar::Grid* const cell = PlanewarCache->cell(position.toInt());
        if (!cell || !position || planewar_g_type == BOSS_CELL) return;
        if (cell->skillids.empty())
            send(planewar::MSG_PLANEWAR_SELETE_REQ{.selectpos = cell->location, .param = 0});
        else if (mayChoose)
            choosePlaneReward(position.toInt());
    }

    void showTitle() const {
        constexpr int64_t TITLE = 3;
        const auto won = appearanceData.to<player::Appearance>();
        const Statistics statistics{end.notes, end.leftName, end.rightName};
        if (won->appearancetype == TITLE) ::showTitle(won->configid, &statistics);
    }
};
SCREEN(UIWin)
KIND(UIWin, Result)
SAMPLE(UIWin, sampleResult(FIGHT_TYPE_1001, true))
