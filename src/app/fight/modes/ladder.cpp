#include "app/fight/scene/fight_mode.h"
#include "cache/ZoneCache.h"

// The rival of the cross-server ladder that the player has just looked at; `rightName` names him.
class Ladder : public FightMode {
    using FightMode::FightMode;
    const std::string rival = args["rightName"].toText();

    void onInit() override {
        onBattle<zone::MSG_ZONE_ARENA_BATTLE_RESP>([this](const auto& answer) {
            const RunningBattlePtr battle = scene.battleFrom(answer.data, answer.award);
            battle->otherData =
                battle->otherData.with("fightdata", std::make_shared<zone::Actor>(ZoneCache->argsfightdata));
            scene.playBattle(battle);
        });
    }
    Foes foes() const override {
        const auto& look = ZoneCache->zoneLook;
        return teamFoes(rival, look.lineup, look.hero, look.actor.power);
    }
    std::string description(const BattleTable& table) const override { return table.def.name; }
    void challenge() override { send(zone::MSG_ZONE_ARENA_BATTLE_REQ{ZoneCache->zoneLook.rank}); }
    bool returnsToOpener() const override { return !scene.battle || scene.resumed; }  // the rival's popup is done with

public:
    static void showResult(const RunningBattle& battle, bool) { openResult("UIMartialArtsWin", battle.endRecord()); }
};
FIGHT_MODE(Ladder, FIGHT_TYPE_5002)
