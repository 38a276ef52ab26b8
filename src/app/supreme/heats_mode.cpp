#include "kit/fight_mode.h"
#include "proto/topcompetition.h"

// The rival `changeRivaldata` (a topcompetition::Rival) in the heats of the supreme competition.
class SupremeHeats : public FightMode {
    using FightMode::FightMode;
    const std::shared_ptr<topcompetition::Rival> rival = args["changeRivaldata"].to<topcompetition::Rival>();

    Foes foes() const override {
        return teamFoes(rightname.empty() ? rival->actor.name : rightname, rival->lineup, rival->hero,
                        rival->actor.power);
    }

    void onFight() override {
        sendChallenge<topcompetition::MSG_TOPCOMPETITION_PRECHALLENGE_RESP>(
            topcompetition::MSG_TOPCOMPETITION_PRECHALLENGE_REQ{.rank = rival->currank},
            [rival = rival](const auto& answer, Fight& fight) {
                fight.description = rival->actor.name.empty() ? answer.data.def.name : rival->actor.name;
                fight.more = {{"changeRivaldata", rival}};
            });
    }

    bool returnsToOpener() const override { return !scene.battle || scene.resumed; }

public:
    static void showResult(const RunningBattle& battle, bool watched) {
        openResult("UISupremeHeatsWin",
                   duelRecord(battle, watched).with("rivaldata", battle.otherData["changeRivaldata"]));
    }
};
FIGHT_MODE(SupremeHeats, FIGHT_TYPE_13002)
