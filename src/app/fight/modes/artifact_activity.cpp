#include "app/fight/scene/fight_mode.h"
#include "proto/activity.h"

// A level of the artifact activity: `levelData` {u_Monster (a list of {monster, slot}), FightValueRecommend},
// `activeData` {gmid, index} and `rightname`.
class ArtifactActivity : public FightMode {
    using FightMode::FightMode;
    const Value level = args["levelData"], entry = args["activeData"];

    void onInit() override {
        onBattle<activity::MSG_ACTIVITY_OPERATION_RESP>([this](const auto& answer) {
            if (answer.data.goundid > 0 || !answer.data.round.empty())  // all activities answer with this message
                scene.playBattle(scene.battleFrom(answer.data, answer.award));
        });
    }
    Foes foes() const override {
        std::vector<List::Pair> monsters;
        for (const Value& monster : level["u_Monster"].items())
            monsters.push_back({monster[0].toInt(), monster[1].toInt()});
        return monsterFoes(rightname, monsters, level["FightValueRecommend"].toInt());
    }
    std::string description(const BattleTable& table) const override { return table.def.name; }
    void challenge() override {
        send(activity::MSG_ACTIVITY_OPERATION_REQ{.gmid = entry["gmid"].toInt(), .index = entry["index"].toInt()});
    }

public:
    static void showResult(const RunningBattle& battle, bool watched) {
        if (battle.won())
            openRewards(battle, watched ? DlgManager::_border : DlgManager::_window);
        else
            showLose(battle, watched, battle.endRecord().with("fight_des", ""));
    }
};
FIGHT_MODE(ArtifactActivity, FIGHT_TYPE_10001)
