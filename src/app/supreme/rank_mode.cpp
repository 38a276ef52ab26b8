#include "kit/fight_mode.h"

// A rank match of the supreme competition. The battle is already there when the scene opens.
class SupremeRank : public FightMode {
    using FightMode::FightMode;

public:
    static void showResult(const RunningBattle& battle, bool watched) {
        openResult("UISupremeFightWin", duelRecord(battle, watched));
    }
};
FIGHT_MODE(SupremeRank, FIGHT_TYPE_13001)
