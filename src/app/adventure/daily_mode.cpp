#include "kit/fight_mode.h"
#include "proto/instance.h"
#include "tables/adventure.h"
#include "tables/local_data.h"

// The daily instance of the kind `instancetype` and the `difficulty`.
class DailyInstance : public FightMode {
    using FightMode::FightMode;
    const int64_t kind = args["instancetype"].toInt(), difficulty = args["difficulty"].toInt();

    Foes foes() const override {
        static PairIndex<TAB_Instance> instances(&TAB_Instance::Type, &TAB_Instance::Difficulty);
        const auto row = instances(kind, difficulty);
        const bool forAll = row->FightValueRecommend <= 1;  // such a value says nothing about the foes
        return monsterFoes(row->s_Name, row->u_Monster, forAll ? 0 : row->FightValueRecommend);
    }

    std::string description() const override { return g_getStrById(179 /*%s*/, {scene.rightName}); }

    void onFight() override {
        sendChallenge<instance::MSG_INSTANCE_CHALLENGE_RESP>(
            instance::MSG_INSTANCE_CHALLENGE_REQ{.instancetype = kind, .difficulty = difficulty});
    }
};
FIGHT_MODE(DailyInstance, FIGHT_TYPE_3000)
