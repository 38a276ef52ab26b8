#include "practice/rules/praise.h"

#include "practice/people.h"
#include "practice/rules.h"
#include "tables/player.h"

namespace practice {

static constexpr int64_t ERR_PRAISED = 2151;

int64_t Praises::today(const Session& session) const {
    return _day == dayStart(session.now()) ? int64_t(_praised.size()) : 0;
}

int64_t Praises::received(int64_t playerid) const {
    const auto own = _counts.find(playerid);
    const int64_t others = isComputer(playerid) ? 300 / (playerid % 1000 + 2) : 0;
    return others + (own == _counts.end() ? 0 : own->second);
}

std::vector<int64_t> Praises::open(const Session& session, const std::vector<int64_t>& ranking,
                                   int64_t limitRow) const {
    std::vector<int64_t> places;
    const int64_t last = std::min(g_tab<TAB_Thumbsup>(limitRow)->TopNum, int64_t(ranking.size()));
    for (int64_t place = 1; place <= last; place++) {
        const int64_t who = ranking[size_t(place - 1)];
        if (who != session.role->player.id && !(today(session) && _praised.count(who))) places.push_back(place);
    }
    return places;
}

std::vector<item::Award> Praises::give(Session& session, const std::vector<int64_t>& ranking, int64_t place,
                                       int64_t limitRow) {
    const auto rule = g_tab<TAB_Thumbsup>(limitRow);
    const int64_t who = ranking[size_t(counted(place, std::min(rule->TopNum, int64_t(ranking.size()))) - 1)];
    require(who != session.role->player.id);
    require(today(session) < rule->Limit, ERR_PRAISES);
    if (!today(session)) _praised.clear();
    _day = dayStart(session.now());
    require(_praised.insert(who).second, ERR_PRAISED);
    _counts[who]++;
    return session.give({{GOLD, 500}});
}
}  // namespace practice
