#include "app/arena/challenge.h"
#include "cache/ArenaCache.h"
#include "frame/game_user_default.h"
#include "kit/fight_mode.h"

// A battle of the arena, or a duel with a friend. The scene gets it ready to play, and sends no challenge.
class ArenaFight : public FightMode {
    using FightMode::FightMode;

    bool refusesSkip() const override {
        if (g_player.rank_atk_count >= ATTACKS_TO_SKIP || ArenaCache->battlejump == 1 ||
            GameUserDefault::getString(Words{g_player.id, "arenajumpFight"}.text) == "1")
            return false;
        g_showTipsById(1105 /*挑战满20次后可跳过战斗*/);
        return true;
    }

public:
    static void showResult(const RunningBattle& battle, bool watched) {
        openResult("UIArenaEnd", duelRecord(battle, watched));
    }
};
FIGHT_MODE(ArenaFight, FIGHT_TYPE_5000)
