#include "cache/TowerPurgatoryCache.h"
#include "cache/tower_flight.h"
#include "cache/victory.h"
#include "kit/fight_mode.h"
#include "tables/tower.h"

// The floor `layer` of the purgatory tower. TowerPurgatoryCache reads the attempts from the answer by itself, but is
// told here which floor was won.
class PurgatoryTower : public FightMode {
    using FightMode::FightMode;
    const int64_t layer = args["layer"].toInt();

    Foes foes() const override {
        const auto row = g_tab<TAB_PurgatoryTower>(layer);
        return monsterFoes(row->s_Name, row->u_Monster);
    }

    std::string description() const override {
        return g_getStrById(179 /*%s*/, {g_getStrById(360 /*第%s层*/, {layer})});
    }

    void onFight() override {
        sendChallenge<tower::MSG_TOWER_PURGATORY_CHALLENGE_RESP>(
            tower::MSG_TOWER_PURGATORY_CHALLENGE_REQ{.layer = layer},
            [floor = layer](const auto& answer, Fight& fight) {
                fight.award.insert(fight.award.begin(), answer.firstaward.begin(), answer.firstaward.end());
                fight.more = {{"startype", valueOf(answer.startype)},
                              {"layer", floor},
                              {"firstawards", answer.firstaward.size()}};
                fight.unseen = isMonsterRun(answer.data);
                if (isWon(answer.data)) TowerPurgatoryCache->wonFloor(floor);
            });
    }

    // Its `award` is a list of {configid, count, isFirst}.
    static Value floorRecord(const RunningBattle& battle) {
        const Value& floor = battle.otherData;
        std::vector<Value> award;
        for (const item::Award& one : battle.award)
            award.push_back({{"configid", one.configid},
                             {"count", one.count},
                             {"isFirst", int64_t(award.size()) < floor["firstawards"].toInt() ? 1 : 0}});
        return battle.endRecord()
            .with("award", Value::list(award))
            .with("startype", floor["startype"])
            .with("layer", floor["layer"]);
    }

public:
    static void showResult(const RunningBattle& battle, bool watched) {
        if (battle.unseen)
            showFlight(floorRecord(battle));
        else if (watched && battle.won())
            openResult("UITowerPurWin", floorRecord(battle));
        else
            showWinOrLose(battle, watched);
    }
};
FIGHT_MODE(PurgatoryTower, FIGHT_TYPE_2001)
