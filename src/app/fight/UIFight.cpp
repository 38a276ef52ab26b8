#include "app/fight/field_view.h"
#include "app/fight/overlays.h"
#include "battle/make_battle.h"
#include "cache/FightCache.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "platform/widgets/stage.h"
#include "tables/fight.h"
#include "tables/hero.h"
#include "tables/lineup.h"
#include "tables/monster.h"

extern Value g_video_args;  // the list that asked for a replay, reopened when the replay ends

// Plays a stored battle and returns to where it was asked for. Opened with `battleData`, a BattleTable; `uifrom`
// {_cname, _args} names the screen that opens again, `otherdata` is handed back to it.
class UIFight : public UIBase {
    const std::shared_ptr<BattleTable> battleData = getBattleData(*_args["battleData"].to<BattleTable>());
    FieldView field{nodes, nodes["Panel_field"]};  // not the buttons: they stay in reach
    BattlePlayer player{battleData, replayRules, field};
    int playSpeed = battleSpeed();
    const Value uifrom = _args["uifrom"], otherdata = _args["otherdata"];
    ScreenRef hud, splash, stars;
    double last = g_manager->stage->now();
    bool ready = false;

    void onInit() override {
        const auto ground = g_tab<TAB_FightGround>(battleData->goundid);
        hud = g_openDlgWithNameMore("UICombat", DlgManager::_border, {{"_type", battleData->goundid}});
        splash = g_openDlgWithNameMore("UIBigMove", DlgManager::_border);
        splash->hide();
        findOverlays();
        if (battleData->goundid == FIGHT_TYPE_12000 && otherdata) {
            stars = g_openDlgWithNameMore("UIThreeStar", DlgManager::_border,
                                          {{"level", otherdata["level"]}, {"stage", otherdata["stage"]}});
            stars->hide();
        }
        if (ground) nodes["Image_map"].setPicture({"res/images/UIFight/fight_bg_", ground->Ground, ".png"});
        nodes["Button_fight_close"].onTap([this] { closeUI(); });
        nodes["Button_skip"].onTap([this] { closeUI(); });
        nodes["Button_buff"].onTap([this] { showBuff(); });
        nodes["Button_ff"].onTap([this] {
            playSpeed = playSpeed == 1 ? 3 : 1;
            setBattleSpeed(playSpeed);
            drawSpeed();
        });
        drawSide("Image_myline", battleData->atk, "Text_myname", "Image_my_camp", "Text_line_title_",
                 "Image_line_num_");
        drawSide("Image_foeline", battleData->def, "Text_foename", "Image_foeline_camp", "Text_line_other_",
                 "Image_line_other_");
        drawSpeed();
        field.onFinished = [this](const BattlePosition& at) {
            if (auto* conditions = stars.as<StarConditions>()) conditions->updateAction(at.round, player);
            for (const char* name : {"UIBuff", "UIBuffShow"})
                if (auto* inspector = g_manager->find<BuffInspector>(name))
                    inspector->updateAction(at.round, at.volley, at.action);
        };
        field.onOver = [this] { delayFunc([this] { closeUI(); }); };
        field.follow(player);
        player.start();
        AudioUtils::playMusic("fight");
    }
    void findOverlays() {  // before the field uses them: anybody may have closed them
        field.combat = hud.as<CombatHud>();
        field.bigmove = splash.as<UltimatePortrait>();
    }
    // The main bars lie over a replay, where there are any.
    void makeRoomForBars() {
        const auto move = [](Node& widget, float by) {
            widget.setPosition(widget.position().x, widget.position().y + by);
        };
        if (g_manager->find("UIMainHomeTitle"))
            for (Node* upper : {&nodes["Image_myline"], &nodes["Image_foeline"], &nodes["Panel_round"],
                                &nodes["Panel_skill_show"], &hud->root()})
                move(*upper, -94);
        if (g_manager->find("UIMainHome"))
            for (const char* lower : {"Panel_artifact_my", "Panel_artifact_enemies", "Image_help_my",
                                      "Image_help_other", "Panel_fight_btn"})
                move(nodes[lower], 92);
    }
    void drawSpeed() {
        player.setSpeed(playSpeed);
        nodes["Text_ff"].setText(g_getStrById(playSpeed == 1 ? 764 : 1790));
    }
    void update() override {
        const double now = g_manager->stage->now(), passed = now - last;
        last = now;
        if (!std::exchange(ready, true)) return makeRoomForBars();  // everybody stands now, and the bars are open
        findOverlays();
        player.update(passed);
        if (isOpen()) field.update();
    }

    static std::vector<int64_t> campsOf(const battle::EntiyInfo& side) {
        std::vector<int64_t> camps;
        for (const battle::WarriorInfo& warrior : side.warrior)
            if (warrior.wtype == heroType || warrior.wtype == monsterType) {
                const auto hero = g_tab<TAB_Hero>(warrior.configid);
                camps.push_back(hero ? hero->HeroRace : g_tab<TAB_Monster>(warrior.configid)->HeroRace);
            }
        return camps;
    }
    // Name and power of a side, and which of its camps strengthen each other; a tap tells how.
    void drawSide(const char* widget, const battle::EntiyInfo& side, const char* name, const char* badge,
                  const char* counts, const char* spots) {
        Node& panel = nodes[widget];
        int64_t power = 0;
        for (const battle::WarriorInfo& warrior : side.warrior) power = sum(power, warrior.battlepower);
        panel[name].setText(side.name);
        panel["Text_fight_num"].setText(power);
        const auto camps = campsOf(side);
        const auto row = haloBadge(camps);
        panel[badge].setPicture({"res/icon/Race/race_", row->Icon, ".png"});
        const bool counted = row && row->Icon != allCamps;
        // Up to three counts stand around the badge, each in one of four spots.
        static const std::vector<int> spotsOf[] = {{}, {1}, {1, 2}, {1, 3, 4}};
        const std::vector<int>& used = spotsOf[counted ? std::min<size_t>(row->u_Race.size(), 3) : 0];
        for (int spot = 1; spot <= 4; spot++) {
            const auto at = std::find(used.begin(), used.end(), spot);
            panel[{spots, spot}].setVisible(at != used.end());
            if (at != used.end())
                panel[{counts, spot}].setText(
                    std::count(camps.begin(), camps.end(), int64_t(row->u_Race[size_t(at - used.begin())])));
        }
        Value list = Value::list({});
        for (const int64_t camp : camps) list = list.with(camp);
        panel.onTap([list] { g_openDlgWithName("UIMyHeroRestraint", DlgManager::_window, {{"raceTypes", list}}); });
    }
    static constexpr int64_t allCamps = 6;

    void showBuff() {
        const BattlePosition& at = player.position();
        g_openDlgWithName("UIBuff", DlgManager::_border,  // over the combo counter
                          {{"battleData", battleData},
                           {"leftName", nodes["Text_myname"].text()},
                           {"rightName", nodes["Text_foename"].text()},
                           {"roundIndex", at.round},
                           {"fireIndex", at.volley},
                           {"actionIndex", at.action},
                           {"_monsterInsts", battleData->def.etype == 1}});
    }

    void closeUI() override {
        if (!isOpen()) return;
        if (UIBase* bar = g_manager->find("UIMainHome"); bar && battleData->goundid == FIGHT_TYPE_3002) bar->hide();
        close();
        g_closeDlgWithName("UIBuff");
        g_closeDlgWithName("UIBuffShow");
        if (uifrom) g_openDlgWithName(uifrom["_cname"].toText(), DlgManager::_window, uifrom["_args"]);
        if (g_video_args.has("__cname")) {
            const Value from = g_video_args;
            g_openDlgWithName(from["__cname"].toText(), DlgManager::Layer(from["zorder"].toInt(DlgManager::_window)),
                              {{"_type", from["_type"]}});
            // The reopened list has read g_video_args by now; the next replay returns to its own list.
            g_manager->after(0, [] { g_video_args = {}; });
        }
    }
    void onExit() override {
        for (const ScreenRef& overlay : {hud, splash, stars})
            if (overlay) overlay->close();
        for (const char* name : {"UIChat", "UIVideoShareTips"})
            if (UIBase* screen = g_manager->find(name)) screen->show();
        AudioUtils::playMusic(g_manager->find("UIHook") ? "afk" : "pick");
    }
};
SCREEN(UIFight)
SAMPLE(UIFight, {{"battleData", getBattleData(makeBattle(7, {1001, 12, AllFeatures}))}})
Value g_video_args;
