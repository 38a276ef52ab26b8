#include "kit/fight_mode.h"

// A battle of the guild war, which its challenge popup hands over.
class GuildWar : public FightMode {
    using FightMode::FightMode;

public:
    static void showResult(const RunningBattle& battle, bool watched) {
        if (watched && battle.won())
            openResult("UIGuildWarWin", battle.endRecord());
        else
            showWinOrLose(battle, watched);
    }
};
FIGHT_MODE(GuildWar, FIGHT_TYPE_4002)
