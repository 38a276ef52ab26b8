#include "tables/fight.h"

#include "battle/make_battle.h"
#include "practice/world.h"
#include "tables/campaign.h"

namespace practice {

// Against those who wait on the next stage of the campaign: whatever the mode, they are as strong as the player. Nobody
// in the line-up, no battle.
battle::BattleData fight(World::Session& session, int64_t ground) {
    Role& role = *session.role;
    BattleOptions options;
    options.ground = ground;
    options.rounds = std::max<int64_t>(g_tab<TAB_FightGround>(ground)->Round, 1);
    options.atk = {.id = role.player.id, .etype = 2, .name = role.player.name, .formationid = 1};
    for (const lineup::Lineup& line : role.lineups)
        for (size_t place = 0; line.lineuptype == 1 && place < line.heroid.size(); place++)
            if (const hero::Hero* hero = role.hero(line.heroid[place])) {
                battle::WarriorInfo warrior = makeWarrior(hero->configid, hero->star, hero->lv, int64_t(place) + 1);
                for (const hero::Attribute& attribute : hero->attribute)
                    if (attribute.id == 18) warrior.curr_hp = warrior.max_hp = attribute.value;
                warrior.skinid = hero->skinid;
                warrior.battlepower = hero->fight;
                options.atk.warrior.push_back(warrior);
            }
    if (options.atk.warrior.empty()) return {};
    const auto stage = g_tab<TAB_Level>(role.player.levelid + 1);
    options.def = {.id = stage->id, .etype = 1, .name = std::string(stage->s_Name), .formationid = stage->Formationid};
    for (const auto& [monster, place] : stage->u_Monster.pairs())
        options.def.warrior.push_back(makeWarrior(monster, 0, 0, 9 + place, true));
    return makeBattle(session.world.random(), options);
}
}  // namespace practice
