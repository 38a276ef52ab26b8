// The souls of equipment slots. Opening one costs a hero, raising it costs items, resetting it costs diamonds.
#include "cache/souls.h"

#include <utility>

#include "cache/hero_growth.h"
#include "practice/rules.h"
#include "practice/rules/heroes.h"

namespace practice {

static Soul ownSoul(Session& session, int64_t heroid, int64_t position) {
    const hero::Hero& hero = session.role->ownHero(heroid);
    require(hasSouls(hero), ERR_STAR);
    return {hero, counted(position, Soul::SLOTS)};
}

static void setLevel(Role& role, hero::Hero& hero, int64_t slot, int64_t level) {  // also changes the skill's level
    hero.soul_hole.resize(Soul::SLOTS, Soul::CLOSED);
    const int64_t before = std::exchange(hero.soul_hole[size_t(slot - 1)], level);
    hero.fixed_skill[size_t(slot - 1)].lv += level - std::max<int64_t>(before, 0);
    role.changed(hero);
}

static const OnHeroValues openedSouls([](Role&, const hero::Hero& hero, HeroValues& values) {
    for (size_t i = 0; i < hero.soul_hole.size(); i++)
        if (hero.soul_hole[i] != Soul::CLOSED) values.add(Soul(hero, int64_t(i) + 1).opening()->u_ClearAttr);
});

// The veteran's weakest hero with souls wears fine equipment, and two of them are open.
static const On veteran(Veteran, [](Session& session) {
    Role& role = *session.role;
    const auto found = std::find_if(role.heroes.rbegin(), role.heroes.rend(), hasSouls);
    if (found == role.heroes.rend()) return;
    hero::Hero& hero = role.ownHero(found->id);
    hero.equip_hole = {1400114, 1400213, 1400313, 1400412};
    setLevel(role, hero, 1, 2);
    setLevel(role, hero, 2, 0);
});

static const Handler openSoul([](Session& session, const hero::MSG_HERO_OPEN_SOUL_REQ& request,
                                 hero::MSG_HERO_OPEN_SOUL_RESP& answer) {
    const Soul soul = ownSoul(session, request.heroid, request.position);
    require(soul.level == Soul::CLOSED && soul.opening() && soul.hasFinePiece());
    answer.award = payMaterials(session, request.heroid, materialsOf(soul.opening()->u_Cost), request.cost);
    setLevel(*session.role, session.role->ownHero(request.heroid), soul.slot, 0);
});
static const Handler raiseSoul([](Session& session, const hero::MSG_HERO_UPLEVEL_SOUL_REQ& request,
                                  hero::MSG_HERO_UPLEVEL_SOUL_RESP&) {
    const Soul soul = ownSoul(session, request.heroid, request.position);
    require(soul.next && !soul.isFull(), ERR_TOP_LEVEL);
    require(soul.now && soul.meets(*soul.next));
    session.pay(soul.now->u_Cost.pairs());
    setLevel(*session.role, session.role->ownHero(request.heroid), soul.slot, soul.level + 1);
});
static const Handler resetSoul([](Session& session, const hero::MSG_HERO_RESET_SOUL_REQ& request,
                                  hero::MSG_HERO_RESET_SOUL_RESP& answer) {
    const Soul soul = ownSoul(session, request.heroid, request.position);
    require(soul.level >= 1);
    session.pay(soul.now->u_Recast.pairs());
    Amounts spent;
    for (const TAB_ForgeLevel& row : g_tabSrc<TAB_ForgeLevel>())
        if (row.Position == soul.slot && row.Level < soul.level) spent += row.u_Cost.pairs();
    answer.award = session.give(spent);
    setLevel(*session.role, session.role->ownHero(request.heroid), soul.slot, 0);
});
}  // namespace practice
