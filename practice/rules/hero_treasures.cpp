// Treasures on heroes: four slots, each for one position. A worn treasure stays in the bag and names its hero.
#include "cache/treasures.h"
#include "practice/rules.h"
#include "practice/rules/gear.h"
#include "practice/rules/heroes.h"
#include "proto/treasure.h"

namespace practice {

static constexpr int64_t POSITIONS = 4;

static void wear(Role& role, hero::Hero& hero, int64_t position, int64_t treasureId) {  // 0 takes it off
    hero.treasure_hole.resize(POSITIONS);
    setWearer(role, std::exchange(hero.treasure_hole[size_t(counted(position, POSITIONS)) - 1], treasureId), 0);
    setWearer(role, treasureId, hero.id);
    role.changed(hero);
}

static const OnHeroGone freeTreasures([](Role& role, const hero::Hero& hero) {
    for (const int64_t treasure : hero.treasure_hole) setWearer(role, treasure, 0);
});
static void addSuit(HeroValues& values, const ActiveSuit& suit) {
    for (const SuitStep& step : suitSteps(suit.kind, suit.star)) {
        if (step.pieces > suit.pieces) continue;
        if (step.kind == SuitStep::OfSkill)
            values.power += skillPower(step.id);
        else
            values.add(step.id, step.value);
    }
}
static const OnHeroValues wornTreasures([](Role& role, const hero::Hero& hero, HeroValues& values) {
    std::vector<int64_t> worn;
    for (const int64_t id : hero.treasure_hole) {
        const item::Item* const treasure = id ? role.item(id) : nullptr;
        if (!treasure) continue;
        worn.push_back(treasure->configid);
        const List base = g_tab<TAB_Treasure>(treasure->configid)->u_BaseAtt;
        values.add(base[0], base[1]);
        for (const item::Prop& prop : treasure->prop)
            values.add(g_tab<TAB_TreasureRandomAtt>(prop.id)->AttType, prop.value);
    }
    if (worn.empty()) return;
    for (const ActiveSuit& suit : activeSuits(worn)) addSuit(values, suit);
});

// The veteran's seven-star hero wears three pieces of one suit.
static const On veteran(Veteran, [](Session& session) {
    Role& role = *session.role;
    const auto seventh =
        std::find_if(role.heroes.begin(), role.heroes.end(), [](auto& hero) { return hero.star == 7; });
    if (seventh == role.heroes.end()) return;
    const int64_t heroid = seventh->id;
    for (const int64_t configid : {101331, 101332, 101233}) {
        const int64_t id = role.give({{configid, 1}}).front().id;
        wear(role, role.ownHero(heroid), g_tab<TAB_Treasure>(configid)->Position, id);
    }
});

static void takeOver(Role& role, int64_t heroid, const item::Item& treasure) {  // also from another hero
    hero::Hero& hero = role.ownHero(heroid);
    const int64_t position = g_tab<TAB_Treasure>(treasure.configid)->Position;
    require(hero.star >= g_tab<TAB_TreasureRule>(1)->Star, ERR_STAR);
    if (treasure.heroid) wear(role, role.ownHero(treasure.heroid), position, 0);
    wear(role, hero, position, treasure.id);
}

static const Handler putOn([](Session& session, const hero::MSG_HERO_ATTACH_TREASURE_REQ& request,
                              hero::MSG_HERO_ATTACH_TREASURE_RESP&) {
    const item::Item& treasure = session.role->ownItem(request.itemid);
    require(g_tab<TAB_Treasure>(treasure.configid)->Position == request.index);
    takeOver(*session.role, request.heroid, treasure);
});
static const Handler takeOff([](Session& session, const hero::MSG_HERO_DETTACH_TREASURE_REQ& request,
                                hero::MSG_HERO_DETTACH_TREASURE_RESP&) {
    wear(*session.role, session.role->ownHero(request.heroid), request.index, 0);
});
static const Handler putOnAll([](Session& session, const hero::MSG_HERO_AUTO_ATTACH_TREASURE_REQ& request,
                                 hero::MSG_HERO_AUTO_ATTACH_TREASURE_RESP&) {
    session.role->ownHero(request.heroid);
    for (const int64_t id : request.itemid)
        if (id) takeOver(*session.role, request.heroid, session.role->ownItem(id));
});
static const Handler takeOffAll([](Session& session, const hero::MSG_HERO_AUTO_DETTACH_TREASURE_REQ& request,
                                   hero::MSG_HERO_AUTO_DETTACH_TREASURE_RESP&) {
    hero::Hero& hero = session.role->ownHero(request.heroid);
    for (int64_t position = 1; position <= POSITIONS; position++) wear(*session.role, hero, position, 0);
});
static const Handler sell([](Session& session, const treasure::MSG_TREASURE_SELL_REQ& request,
                             treasure::MSG_TREASURE_SELL_RESP& answer) {
    Amounts returned;
    for (const int64_t id : request.itemid) {
        item::Item& treasure = session.role->ownItem(id);
        const auto row = g_tab<TAB_Treasure>(treasure.configid);
        returned += row->u_Sell.pairs();
        if (treasure.washcount) returned += times(row->u_Wash.pairs(), treasure.washcount);
        require(row && !treasure.heroid && session.role->take(treasure, 1), ERR_GOODS);
    }
    answer.award = session.give(returned);
});
}  // namespace practice
