#include "app/fight/scene/fight_mode.h"
#include "cache/tower_flight.h"
#include "kit/battle_overlays.h"
#include "proto/tower.h"
#include "tables/tower.h"

// The next floor of the climb tower.
class ClimbTower : public FightMode {
    using FightMode::FightMode;
    const int64_t floor = g_player.tower_process + 1;

    void onInit() override {
        onBattle<tower::MSG_TOWER_CHALLENGE_RESP>([this](const auto& answer) {
            const RunningBattlePtr battle = scene.battleFrom(answer.data, answer.award);
            if (!isMonsterRun(answer.data)) return scene.playBattle(battle);
            scene.leave();
            showFlight(battle->endRecord());
        });
    }
    Foes foes() const override {
        const auto row = g_tab<TAB_ClimbTower>(floor);
        return monsterFoes(row->s_Name, row->u_Monster, row->FightValueRecommend);
    }
    std::string description(const BattleTable&) const override {
        return g_getStrById(179, {g_getStrById(360, {floor})});
    }
    void challenge() override { send(tower::MSG_TOWER_CHALLENGE_REQ{}); }
    void battleShown(bool) override {
        if (auto* hud = dynamic_cast<CombatHud*>(scene.overlay("UICombat"))) hud->showElements();
    }
    bool refusesSkip() const override {
        const int64_t lead = globalValue(10202);
        const double needed = double(g_wholeNumber(scene.root()["Image_foeline"]["Text_fight_num"].text()).value_or(0));
        if (double(scene.draft.power()) * 100 >= needed * double(100 + lead)) return false;
        g_showTipsById(2370, {Words{lead, "%"}});
        return true;
    }

public:
    static void showResult(const RunningBattle& battle, bool watched) {
        if (battle.won())
            openResult("UITowerEnd", battle.endRecord().with("_type", battle.type));
        else
            showLose(battle, watched, battle.endRecord());
    }
};
FIGHT_MODE(ClimbTower, FIGHT_TYPE_2000)
