// The workshop: composes equipment from lower pieces, with a log, and treasures from three of the same kind.
#include "practice/rules.h"
#include "proto/treasure.h"
#include "tables/common.h"
#include "tables/equip.h"
#include "tables/treasure.h"

namespace practice {

static constexpr size_t LOGGED = 20;
static const Kept<std::vector<item::ComposeLog>> composeLog("compose log");

static std::vector<item::ItemCount> linesOf(const Amounts& amounts) {
    std::vector<item::ItemCount> lines;
    for (const List::Pair& one : amounts) lines.push_back({.itemid = one.id, .count = one.count});
    return lines;
}

namespace {
// What composing uses up and what it makes.
struct Forging {
    Amounts used, price, made;
    int64_t count = 0;  // number of compositions
};
}  // namespace

static std::vector<item::Award> forge(Session& session, const Forging& work) {
    require(!work.made.empty(), ERR_GOODS);
    session.pay(work.used);
    session.pay(work.price);
    std::vector<item::ComposeLog>& log = composeLog(session);
    log.insert(log.begin(), {.compose = linesOf(work.made), .cost = linesOf(work.price), .create_time = session.now()});
    log.resize(std::min(log.size(), LOGGED));
    session.role->did(MakeEquipment, work.count);
    return session.give(work.made);
}

// Plans the recipes from the lowest to the highest, as far as pieces and gold suffice. The products of one recipe can
// be used in the next.
static Forging planAll(const Role& role, int64_t itemType) {
    Forging work;
    std::map<int64_t, int64_t> change;
    int64_t gold = role.held(GOLD);
    for (const TAB_EquipComp& recipe : g_tabSrc<TAB_EquipComp>()) {
        if (g_tab<TAB_Item>(recipe.id)->ItemType != itemType || recipe.NeedNum <= 0) continue;
        const int64_t each = std::max<int64_t>(recipe.u_Consume[0][1], 1);
        const int64_t lower = role.held(recipe.NeeditemId) + change[recipe.NeeditemId];
        const int64_t count = std::min(lower / recipe.NeedNum, gold / each);
        if (count <= 0) continue;
        change[recipe.NeeditemId] -= count * recipe.NeedNum;
        change[recipe.id] += count;
        gold -= count * each;
        work.price += times(recipe.u_Consume.pairs(), count);
        work.count += count;
    }
    for (const auto& [id, by] : change)
        if (by) (by > 0 ? work.made : work.used).push_back({id, std::abs(by)});
    return work;
}

static const Handler composeOne([](Session& session, const item::MSG_ITEM_COMPOSE_EQUIPMENT_REQ& request,
                                   item::MSG_ITEM_COMPOSE_EQUIPMENT_RESP& answer) {
    const auto recipe = g_tab<TAB_EquipComp>(request.configid);
    require(recipe);
    const int64_t count = counted(request.num);
    answer.award = forge(session, {.used = {{recipe->NeeditemId, recipe->NeedNum * count}},
                                   .price = times(recipe->u_Consume.pairs(), count),
                                   .made = {{recipe->id, count}},
                                   .count = count});
});
static const Handler previewAll([](Session& session, const item::MSG_ITEM_AUTO_COMPOSE_PRE_REQ& request,
                                   item::MSG_ITEM_AUTO_COMPOSE_PRE_RESP& answer) {
    const Forging work = planAll(*session.role, request.itemtype);
    answer.cost = linesOf(work.price);
    answer.item = linesOf(work.made);
});
static const Handler composeAll([](Session& session, const item::MSG_ITEM_AUTO_COMPOSE_REQ& request,
                                   item::MSG_ITEM_AUTO_COMPOSE_RESP&) {
    forge(session, planAll(*session.role, request.itemtype));
});
static const Handler readLog([](Session& session, const item::MSG_ITEM_COMPOSE_LOG_REQ&,
                                item::MSG_ITEM_COMPOSE_LOG_RESP& answer) { answer.log = composeLog(session); });

static const On veteran(Veteran, [](Session& session) {
    composeLog(session) = {{.compose = {{.itemid = 1400109, .count = 2}, {.itemid = 1400111, .count = 1}},
                            .cost = {{.itemid = GOLD, .count = 798656}},
                            .create_time = session.now() - 3600},
                           {.compose = {{.itemid = 1400305, .count = 6}},
                            .cost = {{.itemid = GOLD, .count = 62922}},
                            .create_time = session.now() - DAY}};
});

// --- treasures ---
static std::vector<item::Prop> lockedAttributes(Role& role, const treasure::MSG_TREASURE_SYNTHESIS_REQ& request) {
    std::vector<item::Prop> kept;
    for (const treasure::Lock& lock : request.lock) {
        require(std::count(request.itemid.begin(), request.itemid.end(), lock.itemid));
        const std::vector<item::Prop>& props = role.ownItem(lock.itemid).prop;
        const item::Prop& prop = props[size_t(counted(lock.index, int64_t(props.size())) - 1)];
        for (const item::Prop& other : kept) require(other.id != prop.id);
        kept.push_back({.id = prop.id, .value = prop.value});
    }
    return kept;
}

static const Handler synthesise([](Session& session, const treasure::MSG_TREASURE_SYNTHESIS_REQ& request,
                                   treasure::MSG_TREASURE_SYNTHESIS_RESP& answer) {
    Role& role = *session.role;
    require(role.player.lv >= g_tab<TAB_TreasureRule>(1)->OpenLv, ERR_LEVEL);
    require(request.itemid.size() == 3);
    const auto row = g_tab<TAB_Treasure>(role.ownItem(request.itemid[0]).configid);
    const TAB_Treasure* const result = nextStar(*row);
    require(row && result && !row->u_Synthesis.pairs().empty(), ERR_GOODS);
    const std::vector<item::Prop> kept = lockedAttributes(role, request);

    bool rolled = false;
    for (const int64_t id : request.itemid) {
        item::Item& used = role.ownItem(id);
        rolled |= !used.prop.empty();
        require(used.configid == row->id && !used.heroid && role.take(used, 1), ERR_GOODS);
    }
    require(int64_t(kept.size()) == (rolled ? keptAttributes(*row) : 0));
    session.pay(row->u_Synthesis.pairs());
    answer.award = session.give({{result->id, 1}});
    item::Item& made = role.ownItem(answer.award.front().id);
    if (rolled) made.prop = kept;
    role.changed(made);
});
}  // namespace practice
