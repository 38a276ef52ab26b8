#include "kit/fight_mode.h"
#include "proto/chaos.h"
#include "tables/island.h"
#include "tables/local_data.h"

// The floor `level` of the chaos realm of the camp `race`.
class ChaosRealm : public FightMode {
    using FightMode::FightMode;
    const int64_t race = args["race"].toInt(), level = args["level"].toInt();

    Foes foes() const override {
        static PairIndex<TAB_ChaosLevel> floors(&TAB_ChaosLevel::Race, &TAB_ChaosLevel::Level);
        const auto row = floors(race, level);
        return monsterFoes(row->s_Name, row->u_Monster);
    }

    std::string description() const override { return g_getStrById(179 /*%s*/, {scene.rightName}); }
    void onFight() override { sendChallenge<chaos::MSG_CHAOS_BATTLE_RESP>(chaos::MSG_CHAOS_BATTLE_REQ{.race = race}); }
};
FIGHT_MODE(ChaosRealm, FIGHT_TYPE_6001)
