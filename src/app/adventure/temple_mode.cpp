#include "kit/fight_mode.h"
#include "proto/temple.h"
#include "tables/adventure.h"

// A seat in the hall of heroes: `args` {pos, count (of its evolutions), rightname, bosslv}.
class HallOfHeroes : public FightMode {
    using FightMode::FightMode;
    const Value seat = args["args"];

    Foes foes() const override {
        const auto row = g_tab<TAB_Temple>(seat["pos"].toInt());
        Foes foes = monsterFoes(seat["rightname"].toText(), row->u_Monster, row->FightValueRecommend);
        for (battle::WarriorInfo& foe : foes.warriors) foe.level = seat["bosslv"].toInt();
        return foes;
    }

    std::string description() const override { return scene.rightName; }

    void onFight() override {  // the server takes the formation as `linetype`
        sendChallenge<temple::MSG_TEMPLE_CHALLENGE_RESP>(
            temple::MSG_TEMPLE_CHALLENGE_REQ{.pos = seat["pos"].toInt(),
                                             .evolutioncount = seat["count"].toInt(),
                                             .linetype = scene.draft.line().formationid});
    }
};
FIGHT_MODE(HallOfHeroes, FIGHT_TYPE_3003)
