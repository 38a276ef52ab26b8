#include "kit/fight_mode.h"
#include "kit/side_bar.h"

// A match of the team league: a series of battles, each fought by another member. Its `fightlog` is in the battle's
// other data.
class TeamLeague : public FightMode {
    using FightMode::FightMode;

    bool resumesFromStart() const override { return true; }

    void drawSides(SideBar& own, SideBar& other) const override {
        if (!scene.battle) return;
        own = sideBarOf(scene.battle->table->atk);
        if (scene.battle->dataIndex > 1) other.name = scene.battle->table->def.name;
    }

    void battleShown(bool) override { playStartEffect(15); }
    void recordOver() override { playNextOfSeries(); }

public:
    static bool goesOn(const RunningBattlePtr& battle) { return goOnWithSeries(battle); }

    static void showResult(const RunningBattle& battle, bool) {
        openResult("UIHeroRaceEnd", {{"fightlog", battle.otherData["fightlog"]}});
    }
};
FIGHT_MODE(TeamLeague, FIGHT_TYPE_7001)
