#include "frame/gains.h"
#include "kit/fight_mode.h"
#include "proto/activity.h"

// A level of the artifact activity: `levelData` {u_Monster (a list of {monster, slot}), FightValueRecommend},
// `activeData` {gmid, index} and `rightname`.
class ArtifactActivity : public FightMode {
    using FightMode::FightMode;
    const Value level = args["levelData"], entry = args["activeData"];

    Foes foes() const override {
        std::vector<List::Pair> monsters;
        for (const Value& monster : level["u_Monster"].items())
            monsters.push_back({monster[0].toInt(), monster[1].toInt()});
        return monsterFoes(rightname, monsters, level["FightValueRecommend"].toInt());
    }

    void onFight() override {
        sendChallenge<activity::MSG_ACTIVITY_OPERATION_RESP>(
            activity::MSG_ACTIVITY_OPERATION_REQ{.gmid = entry["gmid"].toInt(), .index = entry["index"].toInt()},
            [](const auto& answer, Fight& fight) { fight.description = answer.data.def.name; });
    }

public:
    static void showResult(const RunningBattle& battle, bool) {
        if (battle.won())
            g_award(battle.award);
        else
            showLose(battle, battle.endRecord().with("fight_des", ""));
    }
};
FIGHT_MODE(ArtifactActivity, FIGHT_TYPE_10001)
