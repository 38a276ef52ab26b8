// Runes on heroes: two slots that open with level and star. A worn rune stays in the bag and has the id of its hero.
#include <utility>

#include "practice/rules.h"
#include "practice/rules/gear.h"
#include "practice/rules/heroes.h"
#include "tables/common.h"
#include "tables/hero.h"

namespace practice {

static void wear(Role& role, hero::Hero& hero, int64_t index, int64_t runeId) {  // 0: takes off what is worn
    hero.rune_hole.resize(2);
    setWearer(role, std::exchange(hero.rune_hole[size_t(counted(index, 2)) - 1], runeId), 0);
    setWearer(role, runeId, hero.id);
    role.changed(hero);
}

void freeClosedRunes(Role& role, hero::Hero& hero) {
    const List slots = g_tab<TAB_Hero>(hero.configid)->u_Rune;  // each {type, level, star}
    for (size_t i = 0; i < hero.rune_hole.size(); i++)
        if (hero.lv < slots[i][1]) setWearer(role, std::exchange(hero.rune_hole[i], 0), 0);
}

static const OnHeroGone freeRunes([](Role& role, const hero::Hero& hero) {
    for (const int64_t rune : hero.rune_hole) setWearer(role, rune, 0);
});
static const OnHeroValues wornRunes([](Role& role, const hero::Hero& hero, HeroValues& values) {
    for (const int64_t id : hero.rune_hole)
        if (const item::Item* rune = id ? role.item(id) : nullptr) {
            for (const item::Prop& prop : rune->prop) values.add(prop.id, prop.value);
            for (const int64_t skill : rune->skill) values.power += skillPower(skill);
        }
});

static const Handler putOn([](Session& session, const hero::MSG_HERO_ATTACH_RUNE_REQ& request,
                              hero::MSG_HERO_ATTACH_RUNE_RESP&) {
    hero::Hero& hero = session.role->ownHero(request.heroid);
    const item::Item& rune = session.role->ownItem(request.itemid);
    const List need = g_tab<TAB_Hero>(hero.configid)->u_Rune[size_t(request.index) - 1];  // {type, level, star}
    require(need.size() && g_tab<TAB_Item>(rune.configid)->ButtonType == BT_RUNE && !rune.heroid && rune.count == 1);
    require(hero.lv >= need[1], ERR_LEVEL);
    require(hero.star >= need[2], ERR_STAR);
    wear(*session.role, hero, request.index, rune.id);
});
static const Handler takeOff([](Session& session, const hero::MSG_HERO_DETTACH_RUNE_REQ& request,
                                hero::MSG_HERO_DETTACH_RUNE_RESP&) {
    wear(*session.role, session.role->ownHero(request.heroid), request.index, 0);
});
}  // namespace practice
