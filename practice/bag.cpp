// Heroes, items and line-ups.
#include <algorithm>

#include "practice/world.h"
#include "tables/common.h"
#include "tables/hero.h"
#include "tables/local_data.h"

namespace practice {

using Session = World::Session;

static const Handler heroes([](Session& session, const hero::MSG_HERO_BAG_REQ&, hero::MSG_HERO_BAG_RESP& answer) {
    answer.hero = session.role->heroes;
});
static const Handler items([](Session& session, const item::MSG_ITEM_BAG_REQ&, item::MSG_ITEM_BAG_RESP& answer) {
    answer.item = session.role->items;
});

// --- line-ups --------------------------------------------------------------------------------------------------------
static const Handler lineups([](Session& session, const lineup::MSG_LINEUP_LIST_REQ&,
                                lineup::MSG_LINEUP_LIST_RESP& answer) { answer.lineups = session.role->lineups; });
static const Handler saveLineup([](Session& session, const lineup::MSG_LINEUP_SAVE_REQ& request,
                                   lineup::MSG_LINEUP_SAVE_RESP& answer) {
    Role& role = *session.role;
    lineup::Lineup line{request.lineuptype, request.index,  request.formationid, request.weaponid,
                        request.heartenid,  request.heroid, request.relieferid};
    line.heroid.resize(9);
    std::set<int64_t> placed;
    for (int64_t id : line.heroid)
        if (id && (!role.hero(id) || !placed.insert(id).second)) answer.returncode = ERR_NO_HERO;
    if (line.lineuptype < 1 || line.lineuptype > 30) answer.returncode = ERR_INVALID_REQUEST;
    if (answer.returncode) return;
    const auto old = std::find_if(role.lineups.begin(), role.lineups.end(),
                                  [&](auto& other) { return other.lineuptype == line.lineuptype; });
    if (old == role.lineups.end())
        role.lineups.push_back(line);
    else
        *old = line;
    role.changed();
});

// --- growth of heroes ------------------------------------------------------------------------------------------------
// Runs `step` on the hero that the request names.
template <class Answer, class Step>
static void grow(Session& session, int64_t id, Answer& answer, Step step) {
    hero::Hero* const hero = session.role->hero(id);
    answer.returncode = hero ? step(*hero) : ERR_NO_HERO;
    if (!answer.returncode) session.role->changed(*hero);
}
static RowOf<TAB_BreakThrough> breakStep(const hero::Hero& hero) {
    return getHeroBreakInfo(g_tab<TAB_Hero>(hero.configid)->BreakID, hero.breaklv);
}
static const Handler levelUp([](Session& session, const hero::MSG_HERO_UP_LV_REQ& request,
                                hero::MSG_HERO_UP_LV_RESP& answer) {
    grow(session, request.hero_id, answer, [&](hero::Hero& hero) -> int64_t {
        const auto cap = breakStep(hero);
        Amounts cost;
        const int64_t levels = std::clamp<int64_t>(request.num, 1, 5);
        for (int64_t level = hero.lv; level < hero.lv + levels; level++) {
            const auto row = g_tab<TAB_HeroExp>(level);
            if (!row || (cap && level >= cap->MaxLevel)) return ERR_LEVEL;
            cost += row->u_Consume.pairs();
            cost += {{8005, row->Exp}};
        }
        if (!session.role->pay(cost)) return ERR_GOLD;
        hero.lv += levels;
        return 0;
    });
});
static const Handler breakThrough([](Session& session, const hero::MSG_HERO_BREAK_REQ& request,
                                     hero::MSG_HERO_BREAK_RESP& answer) {
    grow(session, request.hero_id, answer, [&](hero::Hero& hero) -> int64_t {
        const auto step = breakStep(hero);
        if (!step || hero.lv < step->MaxLevel) return ERR_LEVEL;
        if (!session.role->pay(step->u_NeedItem.pairs())) return ERR_GOODS;
        hero.breaklv++;
        return 0;
    });
});
static const Handler lock([](Session& session, const hero::MSG_HERO_LOCK_REQ& request,
                             hero::MSG_HERO_LOCK_RESP& answer) {
    grow(session, request.heroid, answer, [&](hero::Hero& hero) { return hero.lock = request.lock != 0, int64_t(0); });
});
static const Handler starUp([](Session& session, const hero::MSG_HERO_UP_STAR_REQ& request,
                               hero::MSG_HERO_UP_STAR_RESP& answer) {
    Role& role = *session.role;
    std::set<int64_t> consumed;  // heroes; the units of substitute items are items of the bag
    Amounts substitutes;
    for (const hero::Cost& slot : request.cost)
        for (const hero::CostData& one : slot.costdata) {
            const item::Item* const substitute = one.ctype == 1 ? nullptr : role.item(one.id);
            if (substitute)
                substitutes += {{substitute->configid, 1}};
            else if (one.id == request.hero_id || !role.hero(one.id) || !consumed.insert(one.id).second)
                answer.returncode = ERR_NO_HERO;
        }
    if (answer.returncode) return;
    grow(session, request.hero_id, answer, [&](hero::Hero& hero) -> int64_t {
        const int64_t track = g_tab<TAB_Hero>(hero.configid)->StarID;
        const auto step = getElevateStarInfo(track, hero.star);
        if (!step || !getElevateStarInfo(track, hero.star + 1)) return ERR_LEVEL;
        int64_t missing = -int64_t(consumed.size());
        for (const List& heroes : step->u_Consume1) missing += heroes[2];
        for (const List::Pair& substitute : substitutes) missing -= substitute.count;
        if (missing > 0) return ERR_NO_HERO;
        Amounts cost = step->u_Consume2.pairs();
        if (!role.pay(cost += substitutes)) return ERR_GOODS;
        hero.star++;
        return 0;
    });
    if (answer.returncode) return;
    for (int64_t id : consumed) role.remove(id);
});
static const Handler resolve([](Session& session, const hero::MSG_HERO_RESOLVE_REQ& request,
                                hero::MSG_HERO_RESOLVE_RESP& answer) {
    Role& role = *session.role;
    Amounts returned;
    const std::set<int64_t> ids(request.heroid.begin(), request.heroid.end());
    for (int64_t id : ids) {
        const hero::Hero* const hero = role.hero(id);
        if (!hero || hero->lock) answer.returncode = ERR_NO_HERO;
        if (answer.returncode) return;
        returned += g_tab<TAB_Hero>(hero->configid)->u_Sacrifice.pairs();
    }
    for (int64_t id : ids) role.remove(id);
    answer.award = role.give(returned);
});

// --- equipment: four places, each for one kind of item; what is worn is no longer in the bag
// -----------------------------
static int64_t placeOf(int64_t configid) {  // 1 to 4, 0 for what cannot be worn
    const int64_t type = g_tab<TAB_Item>(configid)->ItemType;
    return type >= 4001 && type <= 4004 ? type - 4000 : 0;
}
static void wear(Role& role, hero::Hero& hero, int64_t place, int64_t configid) {  // 0 takes it off
    hero.equip_hole.resize(4);
    int64_t& worn = hero.equip_hole[size_t(place - 1)];
    if (configid && !role.pay({{configid, 1}})) return;
    if (worn) role.give({{worn, 1}});
    worn = configid;
}
static const Handler equip([](Session& session, const hero::MSG_HERO_ATTACH_EQUIPMENT_REQ& request,
                              hero::MSG_HERO_ATTACH_EQUIPMENT_RESP& answer) {
    grow(session, request.heroid, answer, [&](hero::Hero& hero) -> int64_t {
        const int64_t place = placeOf(request.itemid);
        if (!place || !session.role->held(request.itemid)) return ERR_GOODS;
        return wear(*session.role, hero, place, request.itemid), 0;
    });
});
static const Handler unequip([](Session& session, const hero::MSG_HERO_DETTACH_EQUIPMENT_REQ& request,
                                hero::MSG_HERO_DETTACH_EQUIPMENT_RESP& answer) {
    grow(session, request.heroid, answer, [&](hero::Hero& hero) -> int64_t {
        if (request.index < 1 || request.index > 4) return ERR_INVALID_REQUEST;
        return wear(*session.role, hero, request.index, 0), 0;
    });
});
static const Handler equipAll([](Session& session, const hero::MSG_HERO_AUTO_ATTACH_EQUIPMENT_REQ& request,
                                 hero::MSG_HERO_AUTO_ATTACH_EQUIPMENT_RESP& answer) {
    grow(session, request.heroid, answer, [&](hero::Hero& hero) -> int64_t {
        hero.equip_hole.resize(4);
        std::vector<int64_t> best = hero.equip_hole;  // the larger id is the better one of its kind
        for (const item::Item& item : session.role->items)
            if (const int64_t place = placeOf(item.configid))
                best[size_t(place - 1)] = std::max(best[size_t(place - 1)], item.configid);
        for (int64_t place = 1; place <= 4; place++)
            if (best[size_t(place - 1)] != hero.equip_hole[size_t(place - 1)])
                wear(*session.role, hero, place, best[size_t(place - 1)]);
        return 0;
    });
});
static const Handler unequipAll([](Session& session, const hero::MSG_HERO_AUTO_DETTACH_EQUIPMENT_REQ& request,
                                   hero::MSG_HERO_AUTO_DETTACH_EQUIPMENT_RESP& answer) {
    grow(session, request.heroid, answer, [&](hero::Hero& hero) -> int64_t {
        for (int64_t place = 1; place <= 4; place++) wear(*session.role, hero, place, 0);
        return 0;
    });
});

// --- items -----------------------------------------------------------------------------------------------------------
static const Handler use([](Session& session, const item::MSG_ITEM_USE_REQ& request, item::MSG_ITEM_USE_RESP& answer) {
    Role& role = *session.role;
    item::Item* const item = role.item(request.item_id);
    const auto row = g_tab<TAB_Item>(item ? item->configid : 0);
    Amounts content;
    for (size_t i = 0; i < row->u_GiftItem.size(); i++) {
        const List gift = row->u_GiftItem[i];
        const bool chosen = row->ItemType != 3002 || int64_t(i) + 1 == request.index;
        if (chosen && gift[2] <= role.player.lv && (gift[3] == 0 || gift[3] >= role.player.lv))
            content += {{gift[0], gift[1]}};
    }
    answer.returncode = row->ItemType / 1000 != 3 || (content.empty() && !row->DropID) ? ERR_INVALID_REQUEST
                        : !role.take(*item, request.num)                               ? ERR_GOODS
                                                                                       : 0;
    if (answer.returncode) return;
    content = times(content, request.num);
    for (int64_t i = 0; row->DropID && i < request.num; i++) content += rollDrop(row->DropID, session.world.random);
    answer.award = role.give(content);
});
// Takes `count` out of the bag and pays the player what `worth` says of one.
template <class Answer, class Worth>
static std::vector<item::Award> turnInto(Session& session, int64_t id, int64_t count, Answer& answer, Worth worth) {
    item::Item* const item = session.role->item(id);
    const auto row = g_tab<TAB_Item>(item ? item->configid : 0);
    const Amounts value = worth(*row);
    answer.returncode = value.empty() || !session.role->take(*item, count) ? ERR_GOODS : 0;
    return answer.returncode ? std::vector<item::Award>() : session.role->give(times(value, count));
}
static Amounts price(const TAB_Item& row) { return row.SellPrice ? Amounts{{8001, row.SellPrice}} : Amounts(); }
static const Handler sellOne([](Session& session, const item::MSG_ITEM_SINGLE_SELL_REQ& request,
                                item::MSG_ITEM_SINGLE_SELL_RESP& answer) {
    turnInto(session, request.itemid, request.num, answer, price);
});
static const Handler sell([](Session& session, const item::MSG_ITEM_SELL_REQ& request,
                             item::MSG_ITEM_SELL_RESP& answer) {
    for (int64_t id : request.item_id) {
        const item::Item* const item = session.role->item(id);
        for (const item::Award& gold : turnInto(session, id, item ? item->count : 0, answer, price))
            answer.gold += gold.count;
        if (answer.returncode) return;
    }
});
static const Handler decompose([](Session& session, const item::MSG_ITEM_RESOLVE_REQ& request,
                                  item::MSG_ITEM_RESOLVE_RESP& answer) {
    answer.award = turnInto(session, request.itemid, request.count, answer,
                            [](const TAB_Item& row) { return row.u_Decompose.pairs(); });
});
static const Handler compose([](Session& session, const item::MSG_ITEM_COMPOSE_REQ& request,
                                item::MSG_ITEM_COMPOSE_RESP& answer) {  // shards, named by their config id
    const List recipe = g_tab<TAB_Item>(request.item_id)->u_ComposeID;
    const int64_t count = std::clamp<int64_t>(request.num, 1, 100);
    answer.returncode = recipe.size() < 2 || !session.role->pay({{request.item_id, recipe[1] * count}}) ? ERR_GOODS : 0;
    if (!answer.returncode) answer.award = session.role->give({{recipe[0], count}});
});
static const Handler grant([](Session& session, const item::MSG_ITEM_DEBUG_REQ& request) {  // for testers
    session.role->give({{request.configid, request.count}});
});
}  // namespace practice
