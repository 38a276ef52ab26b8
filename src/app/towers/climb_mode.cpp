#include "cache/tower_flight.h"
#include "kit/battle_overlays.h"
#include "kit/fight_mode.h"
#include "proto/tower.h"
#include "tables/global_value.h"
#include "tables/tower.h"

// The next floor of the climb tower.
class ClimbTower : public FightMode {
    using FightMode::FightMode;
    const int64_t floor = g_player.tower_process + 1;

    void onInit() override {
        // Waits for this answer: if a lost connection swallows it, the scene is opened again. The player may have won,
        // and then meets the monsters of the next floor.
        scene.on([](const tower::MSG_TOWER_CHALLENGE_RESP&) {});
    }

    static Foes foesOn(int64_t floor) {
        const auto row = g_tab<TAB_ClimbTower>(floor);
        return monsterFoes(row->s_Name, row->u_Monster, row->FightValueRecommend);
    }

    Foes foes() const override { return foesOn(floor); }

    std::string description() const override {
        return g_getStrById(179 /*%s*/, {g_getStrById(360 /*第%s层*/, {floor})});
    }

    void onFight() override {
        sendChallenge<tower::MSG_TOWER_CHALLENGE_RESP>(tower::MSG_TOWER_CHALLENGE_REQ{},
                                                       [floor = floor](const auto& answer, Fight& fight) {
                                                           fight.unseen = isMonsterRun(answer.data);
                                                           fight.more = {{"floor", floor}};
                                                       });
    }

    void battleShown(bool) override {
        if (auto* hud = dynamic_cast<CombatHud*>(scene.overlay("UICombat"))) hud->showElements();
    }

    bool refusesSkip() const override {
        const int64_t lead = globalValue(TOWER_SKIP_LEAD);
        const double needed = double(foesOn(scene.battle->otherData["floor"].toInt()).power.value_or(0));
        if (double(scene.draft.power()) * 100 >= needed * double(100 + lead)) return false;
        g_showTipsById(2370 /*战力超出敌方%s后可跳过战…*/, {Words{lead, "%"}});
        return true;
    }

public:
    static void showResult(const RunningBattle& battle, bool) {
        if (battle.unseen)
            showFlight(battle.endRecord());
        else if (battle.won())
            openResult("UITowerEnd", battle.endRecord().with("_type", battle.type));
        else
            showLose(battle, battle.endRecord());
    }
};
FIGHT_MODE(ClimbTower, FIGHT_TYPE_2000)
