// The scores of the advice screen. They compare each hero of the main line-up with a typical hero at the role's level.
#include "practice/rules.h"
#include "tables/city.h"
#include "tables/lineup.h"

namespace practice {

static int64_t filled(const std::vector<int64_t>& slots) {
    return int64_t(slots.size()) - std::count(slots.begin(), slots.end(), 0);
}

static int64_t grades(const std::vector<int64_t>& pieces) {  // from 1 to 16: the last digits of the ids
    int64_t sum = 0;
    for (const int64_t piece : pieces) sum += piece % 100;
    return sum;
}

static player::HeroScore scoreOf(const Role& role, const hero::Hero& hero) {
    const int64_t level = role.player.lv;
    const lineup::Lineup& line = role.lineup(MAIN_LINEUP);

    const struct {
        int64_t own, usual, worth;
    } lines[] = {{hero.lv, level * 2, 20},  // in the order of TAB_Stronger
                 {hero.breaklv, std::min<int64_t>(level / 10, 6), 150},
                 {hero.star, std::min<int64_t>(4 + level / 15, 13), 200},
                 {grades(hero.equip_hole), 4 * std::min<int64_t>(2 + level / 12, 16), 25},
                 {filled(hero.rune_hole), 2, 150},
                 {filled(hero.learn_skill), 2, 150},
                 {line.weaponid != 0, 1, 300},
                 {line.heartenid != 0, 1, 300},
                 {role.player.factionid != 0, 1, 300}};
    player::HeroScore score{.configid = hero.configid};
    for (const auto& [own, usual, worth] : lines) {
        const bool open = level >= g_tab<TAB_Stronger>(int64_t(score.max_score.size()) + 1)->OpenLv;
        score.hero_score.push_back(open ? own * worth : 0);
        score.max_score.push_back(open ? std::max(own, usual) * worth : 0);
    }
    return score;
}

static const Handler scores([](Session& session, const player::MSG_PLAYER_STRONG_REQ&,
                               player::MSG_PLAYER_STRONG_RESP& answer) {
    const Role& role = *session.role;
    const lineup::Lineup& line = role.lineup(MAIN_LINEUP);
    for (const hero::Hero& hero : role.heroes) {
        if (hero.id == int64_t(line.relieferid)) answer.reliefer = scoreOf(role, hero);
        if (std::count(line.heroid.begin(), line.heroid.end(), hero.id)) answer.strong.push_back(scoreOf(role, hero));
    }
});
}  // namespace practice
