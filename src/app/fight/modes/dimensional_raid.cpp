#include "app/fight/scene/fight_mode.h"
#include "proto/dimensional.h"
#include "tables/island.h"

// The boss `bossindex` of the dimensional raid, named by `rightname`.
class DimensionalRaid : public FightMode {
    using FightMode::FightMode;
    const RowOf<TAB_BossLevel> boss = g_tab<TAB_BossLevel>(args["bossindex"].toInt());

    void onInit() override {
        onBattle<dimensional::MSG_DIMENSIONAL_ACK_RESP>([this](const auto& answer) {
            const RunningBattlePtr battle = scene.battleFrom(answer.data, answer.award);
            battle->otherData = battle->otherData.with("bossrank", answer.rank)
                                    .with("bosscurhurt", answer.curhurt)
                                    .with("bosssumhurt", answer.sumhurt);
            scene.playBattle(battle);
        });
    }
    Foes foes() const override { return monsterFoes(rightname, boss->u_Monster); }
    std::string description(const BattleTable&) const override { return ""; }
    void challenge() override { send(dimensional::MSG_DIMENSIONAL_ACK_REQ{}); }

public:
    static void showResult(const RunningBattle& battle, bool) {
        openResult("UIReverseEnd", {{"award", battle.awardValue()},
                                    {"leftName", g_player.name},
                                    {"notes", battle.notesValue()},
                                    {"rank", battle.otherData["bossrank"]},
                                    {"curhurt", battle.otherData["bosscurhurt"]},
                                    {"sumhurt", battle.otherData["bosssumhurt"]},
                                    {"rightName", battle.table->def.name},
                                    {"battledata", battle.table}});
    }
};
FIGHT_MODE(DimensionalRaid, FIGHT_TYPE_6002)
