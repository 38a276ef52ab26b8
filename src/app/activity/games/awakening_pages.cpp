#include "app/activity/games/game_page.h"
#include "cache/TrainingCache.h"
#include "cache/fight.h"
#include "kit/replay.h"
#include "kit/stand.h"
#include "tables/fight.h"
#include "tables/local_data.h"
#include "tables/monster.h"

using namespace activity;

namespace {
// The awakening trial. Its chapters end at fixed times. Each has three bosses and a reward for beating all of them.
class UIActivityTitleTrial : public ActBase {
    static constexpr int64_t BOSSES = 3, REWARD_WAITS = 0, FINISHED = 4;
    static constexpr TextId OVER = 1841 /*活动已结束*/;
    static constexpr const char* PANELS[] = {"Panel_nomel", "Panel_hard", "Panel_nightmare"};
    int64_t selected = 0;  // 0 before the first answer
    bool counting = false, over = false;
    int64_t askAfter = 0;  // no request before this time: the server may still send the chapter that has ended

    static const MSG_ACTIVITY_EXTREMETRAINING_RESP& trial() { return TrainingCache->TrainingCacheData; }
    static RowOf<TAB_ExtremeTraining> chapter() { return g_tab<TAB_ExtremeTraining>(trial().chapterid); }
    static void askAgain() { send(MSG_ACTIVITY_EXTREMETRAINING_REQ{}); }
    int64_t shownBoss() const { return chapter()->u_ShowMonster[size_t(selected - 1)]; }

    std::string_view bossName() const {
        const auto hero = g_tab<TAB_Hero>(shownBoss());
        return hero ? hero->s_Name : g_tab<TAB_Monster>(shownBoss())->s_Name;
    }

    void uiInit() override {
        nodes["Panel_touch"].onTap(g_closeActivityView);
        nodes["Button_tips"].onTap([this] { showRules(51 /*反转试炼*/, true); });
        nodes["Button_video"].onTap([this] {
            if (selected) g_openDlgWithName("UIActivityVideo", DlgManager::_window, Value::list({selected}));
        });
        nodes["Button_challenge"].onTap([this] { challenge(); });
        on([this](const MSG_ACTIVITY_EXTREMETRAINING_RESP& answer) {
            if (!answer.chapterid) return;
            selected = answer.bossindex >= 1 && answer.bossindex <= BOSSES ? answer.bossindex : BOSSES;
            counting = true;
            over = false;
            drawUI();
        });
        on([](const MSG_ACTIVITY_EXTREMETRAINING_CHALLENGE_RESP&) { askAgain(); });
        onAny([](const MSG_ACTIVITY_EXTREMETRAINING_GETREWARD_RESP&) { askAgain(); });
        askAgain();
        seedLineup(AWAKENING_LINEUP);
    }

    void update() override {
        constexpr int64_t PATIENCE = 5;
        if (!counting) return;
        const int64_t end = TrainingCache->getEndTimeByChapterId(trial().chapterid);
        nodes["Text_times"].setText(g_getTimeLoadString(end).first);
        if (end > g_server_time || g_server_time < askAfter) return;
        counting = false;
        if (!trial().chapterlist.empty() && trial().chapterlist.back().chapterid == trial().chapterid) return finish();
        askAfter = g_server_time + PATIENCE;
        askAgain();
    }

    void finish() {
        over = true;
        nodes["Text_times"].setText(g_getStrById(OVER));
        ActivityCache->remSpicialSinfo(trial().sinfo);
        if (CityActivityBar* bar = cityActivityBar()) bar->drawEventsAct();
    }

    void drawUI() override {
        if (!selected || !trial().chapterid) return;
        const int64_t next = trial().bossindex;
        const bool last = selected == BOSSES;
        nodes["Text_chapter"].setText({"第", trial().chapterid, "章 ", chapter()->s_Introduce});
        for (int64_t boss = 1; boss <= BOSSES; boss++) drawPanel(nodes[PANELS[boss - 1]], boss);
        drawBoss();
        nodes["Button_challenge"].setBright(next == selected || (next == REWARD_WAITS && last));
        nodes["Text_challenge"].setText(g_getStrById(last && next == REWARD_WAITS ? 2213 /*领取大奖*/
                                                     : last && next == FINISHED   ? 2212 /*已完成*/
                                                                                  : 98 /*挑战*/));
    }

    void drawPanel(Node& panel, int64_t boss) {
        const int64_t picture = g_tab<TAB_Monster>(chapter()->u_ShowMonster[size_t(boss - 1)])->PictureID;
        panel["Image_hero_head"].setPicture({"res/icon/ActivityHeroHead/activityherohead_", picture, ".png"});
        panel["Image_hero_head"].setScale(boss == selected ? 1.1f : 1);
        panel["Text_des"].setFontSize(boss == selected ? 24 : 24 * .8f);
        panel["Image_select"].setVisible(boss == selected);
        panel["Image_kill"].setVisible(trial().bossindex == REWARD_WAITS || trial().bossindex > boss);
        panel.onTap([this, boss] {
            if (std::exchange(selected, boss) != boss) drawUI();
        });
    }

    void drawBoss() {
        const int64_t id = shownBoss();
        nodes["Text_hero_name"].setText(bossName());
        standBody(nodes["Panel_hero_model"],
                  g_tab<TAB_Hero>(id) ? getHeroBaseInfo(id)->RoleShapesID : g_tab<TAB_Monster>(id)->RoleShapesID, .48f);
        int64_t power = 0;
        for (const List::Pair& monster : List(chapter()->u_Monster[size_t(selected - 1)]).pairs())
            power += g_tab<TAB_Monster>(monster.id)->MonsterFightValue;
        nodes["Text_power"].setText(power);
        std::vector<item::Award> drops;
        for (const ChapterInfo& entry : trial().chapterlist)
            if (entry.chapterid == trial().chapterid && entry.bossindex == selected) drops = awardsOf(entry.reward);
        showRewards(nodes["ListView_item"], drops);
    }

    void challenge() {
        const int64_t next = trial().bossindex;
        if (over) return g_showTipsById(OVER);
        if (!selected || !trial().chapterid) return;
        if (selected == BOSSES && next == REWARD_WAITS) return claimChapter();
        if (selected == BOSSES && next == FINISHED) return g_showTipsById(2214 /*已全部通关*/);
        if (next == REWARD_WAITS || selected < next) return g_showTipsById(1785 /*这个首领已经被击败了*/);
        if (selected > next) return g_showTipsById(1701 /*请先击败前面的首领*/);
        openScene({{"_type", FIGHT_TYPE_8000},
                   {"line_type", AWAKENING_LINEUP},
                   {"rightname", bossName()},
                   {"selectBossIndex", selected},
                   {"aviewbase", Value{{"__cname", name()}}}});
        g_closeActivityView();
    }

    void claimChapter() {
        submit(MSG_ACTIVITY_EXTREMETRAINING_GETREWARD_REQ{},
               [](const MSG_ACTIVITY_EXTREMETRAINING_GETREWARD_RESP& answer) { g_award(answer.award); });
    }
};
SCREEN(UIActivityTitleTrial)

// Who has beaten a boss of the current chapter. Opened with the list {boss index}.
class UIActivityVideo : public UIBase {
    const std::vector<ChapterChallengeLog> logs = TrainingCache->getReport(_args[0].toInt());

    void onInit() override {
        nodes["Text_no_list_des"].setVisible(logs.empty());
        nodes["ListView_video"].fill(logs, [](Node& row, const ChapterChallengeLog& log) {
            g_setPlayerIcon(row["Image_head"], log.headid, log.headframe);
            row["Text_name"].setText(log.name);
            row["Text_str"].setText(g_getStrById(1377 /*战力：%s*/, {log.fightpower}));
            const Value trial{{"_cname", "UIActivityTitleTrial"}};
            row["Button_look"].onTap([battle = log.battleid, trial] { watchBattle({battle}, trial); });
        });
    }
};
SCREEN(UIActivityVideo)
SAMPLE(UIActivityVideo, Value::list({1}))
}  // namespace
