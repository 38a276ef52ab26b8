#include "cache/TrainingCache.h"
#include "frame/gains.h"
#include "kit/fight_mode.h"
#include "tables/activity.h"

// The boss `selectBossIndex` (from 1) of the awakening trial's current chapter, named by `rightname`.
class AwakeningTrial : public FightMode {
    using FightMode::FightMode;
    const int64_t selected = args["selectBossIndex"].toInt(1);

    Foes foes() const override {
        const auto& trial = TrainingCache->TrainingCacheData;
        const List bosses = g_tab<TAB_ExtremeTraining>(trial.chapterid)->u_Monster;
        Foes foes = monsterFoes(rightname, bosses[size_t(selected - 1)]);
        foes.power = monsterFoes("", bosses[size_t(trial.bossindex - 1)]).power;
        return foes;
    }

    void onFight() override {
        sendChallenge<activity::MSG_ACTIVITY_EXTREMETRAINING_CHALLENGE_RESP>(
            activity::MSG_ACTIVITY_EXTREMETRAINING_CHALLENGE_REQ{});
    }

public:
    static void showResult(const RunningBattle& battle, bool watched) {
        if (!watched)
            showWinOrLose(battle, watched);
        else if (battle.won())
            g_award(battle.award);
        else
            showLose(battle, battle.endRecord().with("fight_des", ""));
    }
};
FIGHT_MODE(AwakeningTrial, FIGHT_TYPE_8000)
