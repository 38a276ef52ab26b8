#include "kit/fight_mode.h"
#include "proto/dimensional.h"
#include "tables/island.h"

// The boss `bossindex` of the dimensional raid, named by `rightname`.
class DimensionalRaid : public FightMode {
    using FightMode::FightMode;
    const RowOf<TAB_BossLevel> boss = g_tab<TAB_BossLevel>(args["bossindex"].toInt());

    Foes foes() const override { return monsterFoes(rightname, boss->u_Monster); }
    std::string description() const override { return ""; }

    void onFight() override {
        sendChallenge<dimensional::MSG_DIMENSIONAL_ACK_RESP>(dimensional::MSG_DIMENSIONAL_ACK_REQ{}, [](const auto&
                                                                                                            answer,
                                                                                                        Fight& fight) {
            fight.more = {{"bossrank", answer.rank}, {"bosscurhurt", answer.curhurt}, {"bosssumhurt", answer.sumhurt}};
        });
    }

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
