#include "app/fight/scene/fight_mode.h"
#include "proto/topcompetition.h"

// The rival `changeRivaldata` (a topcompetition::Rival) in the heats of the supreme competition.
class SupremeHeats : public FightMode {
    using FightMode::FightMode;
    const std::shared_ptr<topcompetition::Rival> rival = args["changeRivaldata"].to<topcompetition::Rival>();

    void onInit() override {
        onBattle<topcompetition::MSG_TOPCOMPETITION_PRECHALLENGE_RESP>([this](const auto& answer) {
            const RunningBattlePtr battle = scene.battleFrom(answer.data, answer.award);
            battle->otherData = battle->otherData.with("changeRivaldata", rival);
            scene.playBattle(battle);
        });
    }
    Foes foes() const override {
        return teamFoes(rightname.empty() ? rival->actor.name : rightname, rival->lineup, rival->hero,
                        rival->actor.power);
    }
    std::string description(const BattleTable& table) const override {
        return rival->actor.name.empty() ? table.def.name : rival->actor.name;
    }
    void challenge() override { send(topcompetition::MSG_TOPCOMPETITION_PRECHALLENGE_REQ{rival->currank}); }
    bool returnsToOpener() const override { return !scene.battle || scene.resumed; }

public:
    static void showResult(const RunningBattle& battle, bool watched) {
        openResult("UISupremeHeatsWin",
                   duelRecord(battle, watched).with("rivaldata", battle.otherData["changeRivaldata"]));
    }
};
FIGHT_MODE(SupremeHeats, FIGHT_TYPE_13002)
