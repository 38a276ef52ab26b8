#include "cache/ZoneCache.h"
#include "kit/fight_mode.h"

// The rival of the cross-server ladder that the player has just looked at; `rightName` names him.
class Ladder : public FightMode {
    using FightMode::FightMode;
    const std::string rival = args["rightName"].toText();

    Foes foes() const override {
        const auto& look = ZoneCache->zoneLook;
        return teamFoes(rival, look.lineup, look.hero, look.actor.power);
    }

    void onFight() override {
        const auto look = std::make_shared<zone::Actor>(ZoneCache->argsfightdata);
        sendChallenge<zone::MSG_ZONE_ARENA_BATTLE_RESP>(
            zone::MSG_ZONE_ARENA_BATTLE_REQ{.rank = ZoneCache->zoneLook.rank},
            [look](const auto& answer, Fight& fight) {
                fight.description = answer.data.def.name;
                fight.more = {{"fightdata", look}};
            });
    }

    bool returnsToOpener() const override { return !scene.battle || scene.resumed; }  // the rival's popup is outdated

public:
    static void showResult(const RunningBattle& battle, bool) { openResult("UIMartialArtsWin", battle.endRecord()); }
};
FIGHT_MODE(Ladder, FIGHT_TYPE_5002)
