#include "practice/rules/vip.h"

#include "practice/rules.h"
#include "tables/player.h"

namespace practice {

static const Kept<std::map<int64_t, int64_t>> counts("vip counts");

int64_t vipLevel(const Session& session) { return g_getPlayerVipLevel(session.role->player.vipexp); }
int64_t vipAllowance(const Session& session, int64_t privilege) { return g_getVipCount(privilege, vipLevel(session)); }

int64_t vipCount(const Session& session, int64_t type) {
    const auto found = counts(session).find(type);
    return found == counts(session).end() ? 0 : found->second;
}

void addVipCount(Session& session, int64_t type, int64_t count) {
    session.push(
        player::MSG_PLAYER_VIPCOUNT_UPDATE_RESP{.count = {.viptype = type, .count = counts(session)[type] += count}});
}

void useVipCount(Session& session, int64_t type, int64_t allowed) {
    require(vipCount(session, type) < allowed);
    addVipCount(session, type, 1);
}

// The client requests the list at midnight. It must contain all types, or the client would keep yesterday's counts.
static const On refill(NewDay, [](Session& session) {
    for (auto& [type, count] : counts(session)) count = 0;
});
static const Handler list([](Session& session, const player::MSG_PLAYER_VIPCOUNT_REQ&,
                             player::MSG_PLAYER_VIPCOUNT_RESP& answer) {
    std::map<int64_t, int64_t> all = counts(session);
    for (const int64_t type : {ALL_HERO_CHALLENGES, BOUGHT_ALL_HERO_CHALLENGES, TREASURE_WAR_ATTEMPTS, SUPREME_TRIES,
                               BOUGHT_SUPREME_TRIES, PEAK_TRIES, BOUGHT_PEAK_TRIES, FREE_DATES})
        all.emplace(type, 0);
    for (const auto& [type, count] : all) answer.countlist.push_back({.viptype = type, .count = count});
});
}  // namespace practice
