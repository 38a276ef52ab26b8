#include "battle/battle_player.h"
#include "kit/battle_overlays.h"
#include "kit/fight_mode.h"
#include "proto/treasure.h"
#include "tables/treasure.h"

static const TAB_TreasureLevel& levelOf(const Value& war) {
    return treasureLevel(war["stage"].toInt(), war["level"].toInt());
}

// The `level` of a `stage` of the treasure war, a series of battles. `thefirst` is set until the player has won it.
class TreasureWar : public FightMode {
    using FightMode::FightMode;
    const Value chosen{{"stage", args["stage"]}, {"level", args["level"]}}, thefirst = args["thefirst"];

    void onEnter() override {
        const Value& war = scene.battle ? scene.battle->otherData : chosen;
        const auto lineups = std::make_shared<std::vector<lineup::Lineup>>(1, scene.draft.line());
        const Value goals{{"lineups", lineups}, {"level", war["level"]}, {"stage", war["stage"]}};
        scene.openOverlay("UIThreeStar", goals.offered()).hide();
    }

    Foes foes() const override { return monsterFoes(levelOf(chosen).s_Name, levelOf(chosen).u_Monster); }

    void onFight() override {
        sendChallenge<treasure::MSG_TREASURE_CHALLENGE_RESP>(
            treasure::MSG_TREASURE_CHALLENGE_REQ{.stage = chosen["stage"].toInt(), .level = chosen["level"].toInt()},
            [first = thefirst](const auto& answer, Fight& fight) {
                fight.more = {{"stage", answer.stage},
                              {"level", answer.level},
                              {"startype", valueOf(answer.startype)},
                              {"createtime", g_server_time},
                              {"thefirst", first}};
            });
    }

    void battleShown(bool inPlace) override {
        if (inPlace || scene.resumed) playStartEffect(15);
    }

    void actionOver(const BattlePlayer& player) override {
        int64_t round = player.position().round;  // counted over the whole series
        for (int64_t earlier = 0; earlier + 1 < scene.battle->dataIndex; earlier++)
            round += int64_t(scene.battle->datalist[size_t(earlier)].to<BattleTable>()->round.size());
        if (auto* stars = dynamic_cast<StarConditions*>(scene.overlay("UIThreeStar")))
            stars->updateAction(round, player);
    }

    void recordOver() override { playNextOfSeries(); }

public:
    static bool goesOn(const RunningBattlePtr& battle) { return goOnWithSeries(battle); }

    static void showResult(const RunningBattle& battle, bool) {
        const auto deciding = battle.datalist.empty() ? battle.table : battle.datalist.back().to<BattleTable>();
        const Value war =
            battle.otherData.with("award", battle.awardValue()).with("datalist", Value::list(battle.datalist));
        if (deciding->returncode == 1) return openResult("UIWarEnd", war);
        showLose(battle, battle.endRecord()
                             .with("datalist", Value::list(battle.datalist))
                             .with("otherdata", war)
                             .with("level", std::make_shared<TAB_TreasureLevel>(levelOf(battle.otherData))));
    }
};
FIGHT_MODE(TreasureWar, FIGHT_TYPE_12000)
