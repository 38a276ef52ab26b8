// Skins. The role can have one for each kind of hero, and all heroes of that kind wear it. Timed skins expire.
#include "frame/durations.h"
#include "practice/rules.h"
#include "practice/rules/heroes.h"
#include "proto/skin.h"
#include "tables/common.h"
#include "tables/hero.h"

namespace practice {
namespace {
struct Wardrobe {  // by the kind of hero
    std::map<int64_t, skin::Skin> owned;
    std::set<int64_t> worn;
    KEEP(owned, worn)
};
}  // namespace

static const Kept<Wardrobe> wardrobe("skins");

static const OnHeroValues dressed([](Role&, const hero::Hero& hero, HeroValues& values) {
    if (hero.skinid) values.add(g_tab<TAB_Skin>(hero.skinid)->u_Attribute);
});

static int64_t wornBy(Role& role, int64_t kind) {
    const Wardrobe& own = wardrobe(role);
    return own.worn.count(kind) && own.owned.count(kind) ? own.owned.at(kind).configid : 0;
}

static const OnNewHero likeItsKind([](Role& role, hero::Hero& hero) { hero.skinid = wornBy(role, hero.configid); });

// Updates the skin of all heroes of a kind, and returns these heroes.
static std::vector<hero::Hero> dress(Role& role, int64_t kind) {
    std::vector<hero::Hero> heroes;
    for (const hero::Hero& one : role.heroes) {
        if (one.configid != kind) continue;
        hero::Hero& hero = role.ownHero(one.id);
        hero.skinid = wornBy(role, kind);
        role.changed(hero);
        heroes.push_back(hero);
    }
    return heroes;
}

static std::vector<hero::Hero> lose(Session& session, int64_t kind) {
    Wardrobe& own = wardrobe(session);
    if (session.inScene) session.push(skin::MSG_SKIN_DELETE_RESP{.configid = own.owned[kind].configid});
    own.owned.erase(kind);
    own.worn.erase(kind);
    return dress(*session.role, kind);
}

static void endTimedSkins(Session& session) {
    for (const auto& [kind, held] : std::map(wardrobe(session).owned))
        if (held.exist_time && held.start_time + held.exist_time <= session.now()) lose(session, kind);
}

static const On eachSecond(Tick, endTimedSkins), atEntry(Enter, endTimedSkins);

static const TAB_Skin& permanent(Session& session, int64_t configid) {  // refuses unless the role owns it for ever
    const TAB_Skin& row = *g_tab<TAB_Skin>(configid);
    require(row.EffTime < 0 && wardrobe(session).owned[row.HeroId].configid == configid);
    return row;
}

static const Handler list([](Session& session, const skin::MSG_SKIN_LIST_REQ&, skin::MSG_SKIN_LIST_RESP& answer) {
    for (const auto& [kind, held] : wardrobe(session).owned) answer.skin.push_back(held);
});
// Uses the item of a skin. If the role has a permanent skin for this kind, the item gives goods instead. It replaces a
// different timed skin; the same one lasts longer.
static const Handler use([](Session& session, const item::MSG_ITEM_SKIN_REQ& request,
                            item::MSG_ITEM_SKIN_RESP& answer) {
    const auto item = g_tab<TAB_Item>(session.role->ownItem(request.itemid).configid);
    const auto row = g_tab<TAB_Skin>(item->u_SkinID[0]);
    require(row);
    session.pay({{item->id, 1}});
    skin::Skin& held = wardrobe(session).owned[row->HeroId];
    if (held.configid && !held.exist_time)
        return void(answer.award = session.give({{item->u_SkinID[1], item->u_SkinID[2]}}));
    if (held.configid != row->id) {
        if (held.configid) session.push(skin::MSG_SKIN_DELETE_RESP{.configid = held.configid});
        held = {.configid = row->id, .start_time = session.now()};
    }
    held.exist_time += std::max<int64_t>(row->EffTime, 0) * HOUR;
    session.push(skin::MSG_SKIN_UPDATE_RESP{.skin = held});
    answer.skinid = row->id;
    dress(*session.role, row->HeroId);
});
static const Handler change([](Session& session, const skin::MSG_SKIN_CHANG_REQ& request,
                               skin::MSG_SKIN_CHANG_RESP& answer) {
    Wardrobe& own = wardrobe(session);
    const int64_t kind = request.heroid;
    require(own.owned.count(kind) && (!request.configid || g_tab<TAB_Skin>(request.configid)->HeroId == kind));
    if (request.configid)
        own.worn.insert(kind);
    else
        own.worn.erase(kind);
    answer.hero = dress(*session.role, kind);
});
static const Handler raise([](Session& session, const skin::MSG_SKIN_UPLV_REQ& request,
                              skin::MSG_SKIN_UPLV_RESP& answer) {
    const TAB_Skin& row = permanent(session, request.configid);
    const auto next = g_tabSrc<TAB_Skin>([&](const TAB_Skin& other) {
        return other.HeroId == row.HeroId && other.SkinType == row.SkinType && other.Level == row.Level + 1;
    });
    require(!next.empty(), ERR_TOP_LEVEL);
    const List cost = row.u_Cost[size_t(counted(request.choose, 2)) - 1];
    session.pay({{cost[0], cost[1]}});
    skin::Skin& held = wardrobe(session).owned[row.HeroId];
    held.configid = next[0]->id;
    session.push(skin::MSG_SKIN_UPDATE_RESP{.skin = held});
    answer.configid = row.id;
    answer.hero = dress(*session.role, row.HeroId);
});
static const Handler resolve([](Session& session, const skin::MSG_SKIN_RESOLVE_REQ& request,
                                skin::MSG_SKIN_RESOLVE_RESP& answer) {
    const TAB_Skin& row = permanent(session, request.configid);
    answer.hero = lose(session, row.HeroId);
    answer.award = session.give({{row.u_Resolve[0], row.u_Resolve[1]}});
});
}  // namespace practice
