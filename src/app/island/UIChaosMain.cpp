#include "app/island/chaos_screen.h"
#include "cache/fight.h"
#include "kit/icon.h"
#include "kit/items.h"
#include "kit/most_of_drop.h"
#include "kit/openers.h"
#include "kit/skill_icon.h"
#include "tables/hero.h"
#include "tables/skill.h"

using namespace chaos;

// The floors of the chaos realm `_type`. `data` is the record of this realm, shared with UIChaos.
class UIChaosMain : public ChaosScreen {
    const int64_t race = _args["_type"].toInt();
    const std::shared_ptr<ChaosRace> record = _args["data"].to<ChaosRace>();
    const std::vector<const TAB_ChaosLevel*> floors = floorsOfRealm(race);

    int64_t floorCount() const { return int64_t(floors.size()); }

    void onInit() override {
        ChaosScreen::onInit();
        nodes["Button_fast"].onTap([this] { sweepRealm(); });
        nodes["ListView_list"].onMoved([this] { drawScrollHint(); });
        on([this](const MSG_CHAOS_INIT_RESP& answer) {
            for (const ChaosRace& told : answer.race)
                if (told.race == race) reach(told.level);
        });
        on([this](const MSG_CHAOS_AUTO_RESP& answer) {
            g_award(answer.award);
            reach(answer.curr_layer);
        });
        on([](const MSG_CHAOS_LEVEL_AUTO_RESP& answer) { g_award(answer.award); });
        onAny([](const MSG_CHAOS_BATTLE_RESP&) { send(MSG_CHAOS_INIT_REQ{}); });
        seedLineup(CHAOS_LINEUP);
        drawHeader();
        reach(record->level);
    }

    void reach(int64_t level) {
        record->level = level;
        record->maxlevel = std::max(record->maxlevel, record->level);
        drawUI();
        nodes["ListView_list"].showRow(level < floorCount() ? int(std::max<int64_t>(level - 2, 0)) : 0);
        drawScrollHint();
    }

    void drawHeader() {
        const auto realm = g_tab<TAB_ChaosType>(race);
        nodes["Image_combatbg"].setPicture({"res/images/UIChaosMain/chaosmain_bg_", race, ".png"});
        nodes["Image_combat"].setPicture({"ui_chaosmain_", race, ".png"});
        nodes["Text_combat"].setText({g_tab<TAB_Hero>(realm->Heroid)->s_Name, "·", realm->s_Name});
        nodes["Text_injury"].setText(realm->s_Describe);
        int place = 0;
        for (const int64_t skill : realm->u_ShowSkillid)
            if (Node* slot = nodes.find(Words{"Panel_skill_", ++place}.text))
                showIcon(*slot, skillIcon(g_tab<TAB_Skill>(skill)->GroupID, {.lv = 1, .hideLv = true, .untold = true}));
    }

    void drawScrollHint() { nodes["Image_down"].setVisible(nodes["ListView_list"].scrolled() < 99); }

    void drawUI() override {
        nodes["Button_fast"].setVisible(record->maxlevel == floorCount());
        nodes["ListView_list"].fill(floors, [this](Node& row, const TAB_ChaosLevel* floor) { drawFloor(row, *floor); });
        drawCounts();
    }

    void drawFloor(Node& row, const TAB_ChaosLevel& floor) {
        const bool cleared = floor.Level <= record->level, next = floor.Level - 1 == record->level;
        row["BitmapFontLabel_num"].setText(floor.Level);
        row["Text_difficulty"].setText(g_getStrById(1738 /*推荐战力*/));
        row["Text_power"].setText(floor.ShowCombat);
        row["Image_red"].setVisible(!cleared);
        row["Image_lock"].setVisible(!cleared && !next);
        row["Button_open"].setVisible(next).onTap([this, &floor] { challenge(floor); });
        row["Button_mop"].setVisible(cleared).onTap([this, &floor] { sweep(floor.Level); });
        showRewards(row["ListView_reward"], mostOfDrop(cleared ? floor.DropId2 : floor.DropId));
    }

    void challenge(const TAB_ChaosLevel& floor) {
        if (resumeBattle(floor.FightGround, CHAOS_LINEUP)) return;
        const Fn arrange = [this, &floor] {
            openScene(
                {{"_type", floor.FightGround}, {"line_type", CHAOS_LINEUP}, {"race", race}, {"level", floor.Level}});
        };
        withAttempt(Challenge, arrange, [this, arrange] { delayFunc(arrange, .5); });
    }

    void sweep(int64_t level) {
        const auto askHowOften = [this, level] { openChaosSweep(race, level); };
        withAttempt(Sweep, askHowOften, [this, level] {
            submit(MSG_CHAOS_LEVEL_AUTO_REQ{.race = race, .levelid = level, .num = 1}, {.alone = true, .costs = true});
        });
    }

    void sweepRealm() {
        const int64_t left = chaosAttempts().left, above = floorCount() - record->level;
        if (left <= 0) return g_showTipsById(1991 /*挑战次数已用完*/);
        if (above <= 0) return g_showTipsById(2214 /*已全部通关*/);
        confirm(g_getStrById(1288 /*剩余%s次挑战，还有%s层未通…*/, {left, above, left - std::min(left, above)}),
                [this, left] { submit(MSG_CHAOS_AUTO_REQ{.race = race, .num = left}, {.alone = true, .costs = true}); },
                {.rich = true});
    }
};
SAMPLE(UIChaosMain,
       {{"_type", 2}, {"data", std::make_shared<ChaosRace>(ChaosRace{.race = 2, .level = 2, .maxlevel = 10})}})
SCREEN(UIChaosMain)
