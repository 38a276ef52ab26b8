// Equipment: four places, each for one kind of item. What is worn is no longer in the bag.
#include "practice/rules.h"
#include "tables/attribute.h"
#include "tables/common.h"

namespace practice {

static constexpr int64_t PLACES = 4;

static int64_t placeOf(int64_t configid) {  // from 1; 0: it can't be worn
    const int64_t type = g_tab<TAB_Item>(configid)->ItemType;
    return type > 4000 && type <= 4000 + PLACES ? type - 4000 : 0;
}

static void wear(Session& session, hero::Hero& hero, int64_t place, int64_t configid) {  // 0: takes off what is worn
    hero.equip_hole.resize(PLACES);
    int64_t& worn = hero.equip_hole[size_t(counted(place, PLACES) - 1)];
    if (worn == configid) return;
    if (configid) session.pay({{configid, 1}});
    if (placeOf(worn)) session.give({{worn, 1}});
    worn = configid;
    session.role->changed(hero);
}

static const OnHeroGone giveBack([](Role& role, const hero::Hero& hero) {
    for (int64_t worn : hero.equip_hole)
        if (placeOf(worn)) role.give({{worn, 1}});
});

static const Handler equip([](Session& session, const hero::MSG_HERO_ATTACH_EQUIPMENT_REQ& request,
                              hero::MSG_HERO_ATTACH_EQUIPMENT_RESP&) {
    wear(session, session.role->ownHero(request.heroid), placeOf(request.itemid), request.itemid);
});
static const Handler unequip([](Session& session, const hero::MSG_HERO_DETTACH_EQUIPMENT_REQ& request,
                                hero::MSG_HERO_DETTACH_EQUIPMENT_RESP&) {
    wear(session, session.role->ownHero(request.heroid), request.index, 0);
});
static const Handler equipAll([](Session& session, const hero::MSG_HERO_AUTO_ATTACH_EQUIPMENT_REQ& request,
                                 hero::MSG_HERO_AUTO_ATTACH_EQUIPMENT_RESP&) {
    hero::Hero& hero = session.role->ownHero(request.heroid);
    std::vector<int64_t> best = hero.equip_hole;
    best.resize(PLACES);
    for (const item::Item& item : session.role->items)
        if (const int64_t place = placeOf(item.configid))
            if (int64_t& piece = best[size_t(place - 1)];
                !piece || g_getEquipScore(item.configid) > g_getEquipScore(piece))
                piece = item.configid;
    for (int64_t place = 1; place <= PLACES; place++) wear(session, hero, place, best[size_t(place - 1)]);
});
static const Handler unequipAll([](Session& session, const hero::MSG_HERO_AUTO_DETTACH_EQUIPMENT_REQ& request,
                                   hero::MSG_HERO_AUTO_DETTACH_EQUIPMENT_RESP&) {
    hero::Hero& hero = session.role->ownHero(request.heroid);
    for (int64_t place = 1; place <= PLACES; place++) wear(session, hero, place, 0);
});
}  // namespace practice
