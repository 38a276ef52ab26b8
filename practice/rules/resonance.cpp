// The resonance tower. Heroes in its grids get the level of the fifth-highest hero outside the tower.
#include <utility>

#include "cache/hero_growth.h"
#include "practice/rules.h"
#include "practice/rules/heroes.h"
#include "proto/resonate.h"

namespace practice {
namespace {
struct OwnGrowth {
    int64_t lv = 0, breaklv = 0;
    KEEP(lv, breaklv)
};

struct Resonance {
    std::map<int64_t, resonate::Grid> grids;
    std::map<int64_t, OwnGrowth> placed;  // by hero id: its own growth, which it gets back outside the tower
    KEEP(grids, placed)
};
}  // namespace

static const Kept<Resonance> resonance("resonance");
static constexpr size_t TOP = 5;
static constexpr int64_t ERR_COOLING = 2307;

bool inTower(Role& role, int64_t heroid) { return resonance(role).placed.count(heroid); }

static std::vector<const hero::Hero*> topHeroes(Role& role) {
    const Resonance& tower = resonance(role);
    std::vector<const hero::Hero*> top;
    for (const hero::Hero& hero : role.heroes) {
        if ((top.size() == TOP && hero.lv <= top.back()->lv) || tower.placed.count(hero.id)) continue;
        top.insert(std::find_if(top.begin(), top.end(), [&](auto* other) { return other->lv < hero.lv; }), &hero);
        top.resize(std::min(top.size(), TOP));
    }
    return top;
}

static void setGrowth(Role& role, hero::Hero& hero, OwnGrowth growth) {
    hero.lv = growth.lv;
    hero.breaklv = growth.breaklv;
    while (hero.lv > breakStep(hero)->MaxLevel && hero.breaklv < starStep(hero)->MaxBreakLv) hero.breaklv++;
    unlockSkills(hero);
    freeClosedRunes(role, hero);
    role.changed(hero);
}

static void tell(Session& session, const resonate::Grid& grid) {
    if (session.inScene) session.push(resonate::MSG_RESONATE_UPDATE_RESP{.resonate = grid});
}

static void shareLevel(Session& session) {
    Role& role = *session.role;
    Resonance& tower = resonance(role);
    if (tower.placed.empty()) return;
    const auto top = topHeroes(role);
    const int64_t shared = top.empty() ? 1 : top.back()->lv;
    for (auto& [number, grid] : tower.grids) {
        if (!grid.heroid) continue;
        if (hero::Hero* hero = role.hero(grid.heroid)) {
            const OwnGrowth own = tower.placed[hero->id];
            const int64_t level = std::max(own.lv, std::min(shared, g_tab<TAB_Hero>(hero->configid)->Maxlv));
            if (hero->lv != level) setGrowth(role, *hero, {level, own.breaklv});
        } else {
            tower.placed.erase(std::exchange(grid.heroid, 0));
            tell(session, grid);
        }
    }
}

static const On follow(Changed, shareLevel);

static void place(Session& session, resonate::Grid& grid, const hero::Hero& hero) {
    resonance(session).placed[hero.id] = {hero.lv, hero.breaklv};
    grid.heroid = hero.id;
    grid.cooldown = 0;
    shareLevel(session);
    tell(session, grid);
}

static resonate::Grid& unlocked(Session& session, int64_t number) {
    require(resonance(session).grids.count(number));
    return resonance(session).grids[number];
}

static bool cools(Session& session, const resonate::Grid& grid) {
    return grid.cooldown && grid.cooldown + g_tab<TAB_Resonance>(grid.configid)->ColdDown * 60 > session.now();
}

static const On veteran(Veteran, [](Session& session) {
    for (int64_t number = 1; number <= 4; number++) resonance(session).grids[number] = {.configid = number};
    place(session, unlocked(session, 1), session.role->heroes.back());
    unlocked(session, 2).cooldown = session.now();
});

static const Handler init([](Session& session, const resonate::MSG_RESONATE_INIT_REQ&,
                             resonate::MSG_RESONATE_INIT_RESP& answer) {
    for (const hero::Hero* hero : topHeroes(*session.role)) answer.hero.push_back(hero->id);
    for (const auto& [number, grid] : resonance(session).grids) answer.resonate.push_back(grid);
});
static const Handler unlock([](Session& session, const resonate::MSG_RESONATE_GRID_REQ& request) {
    auto& grids = resonance(session).grids;
    const auto row = g_tab<TAB_Resonance>(request.configid);
    require(row && row->id == int64_t(grids.size()) + 1);
    session.pay({{row->u_ClearKey[0], row->u_ClearKey[1]}});
    tell(session, grids[row->id] = {.configid = row->id});
});
static const Handler putIn([](Session& session, const resonate::MSG_RESONATE_ATTACHE_REQ& request,
                              resonate::MSG_RESONATE_ATTACHE_RESP&) {
    resonate::Grid& grid = unlocked(session, request.configid);
    const hero::Hero& hero = session.role->ownHero(request.heroid);
    const auto top = topHeroes(*session.role);
    require(!grid.heroid && !inTower(*session.role, hero.id) && !std::count(top.begin(), top.end(), &hero));
    require(!cools(session, grid), ERR_COOLING);
    place(session, grid, hero);
});
static const Handler preview([](Session& session, const resonate::MSG_RESONATE_PRE_DEATTACH_REQ& request,
                                resonate::MSG_RESONATE_PRE_DEATTACH_RESP& answer) {
    answer.reallv = session.role->ownHero(request.heroid).lv;
    if (inTower(*session.role, request.heroid)) answer.reallv = resonance(session).placed[request.heroid].lv;
});
// The client sends this before it uses up any hero, even one that isn't in the tower.
static const Handler takeOut([](Session& session, const resonate::MSG_RESONATE_DEATTACH_REQ& request,
                                resonate::MSG_RESONATE_DEATTACH_RESP&) {
    Resonance& tower = resonance(session);
    for (auto& [number, grid] : tower.grids) {
        if (!grid.heroid || grid.heroid != request.heroid) continue;
        setGrowth(*session.role, session.role->ownHero(grid.heroid), tower.placed[grid.heroid]);
        tower.placed.erase(grid.heroid);
        grid.heroid = 0;
        grid.cooldown = session.now();
        tell(session, grid);
    }
});
static const Handler clear([](Session& session, const resonate::MSG_RESONATE_CLEAN_CD_REQ& request) {
    resonate::Grid& grid = unlocked(session, request.configid);
    const List price = g_tab<TAB_Resonance>(grid.configid)->u_CdClear;
    if (cools(session, grid)) session.pay({{price[0], price[1]}});
    grid.cooldown = 0;
    tell(session, grid);
});
}  // namespace practice
