// The bag: using, selling and resolving items, and composing shards.
#include "practice/rules.h"
#include "practice/rules/companions.h"
#include "tables/common.h"

namespace practice {

static const Handler list([](Session& session, const item::MSG_ITEM_BAG_REQ&, item::MSG_ITEM_BAG_RESP& answer) {
    answer.item = session.role->items;
});

// Takes an item out of the bag and returns its row.
static const TAB_Item& takeOut(Session& session, int64_t id, int64_t count) {
    item::Item& item = session.role->ownItem(id);
    const TAB_Item& row = *g_tab<TAB_Item>(item.configid);
    require(!item.heroid && session.role->take(item, count), ERR_GOODS);
    return row;
}

static const Handler use([](Session& session, const item::MSG_ITEM_USE_REQ& request, item::MSG_ITEM_USE_RESP& answer) {
    const TAB_Item& row = takeOut(session, request.item_id, counted(request.num));
    if (row.ItemType == IT_COMPANION) {
        constexpr int64_t MATERIALS = 3402;
        require(request.num == 1);
        if (!welcomeCompanion(session, row.HeroID)) answer.award = session.give({{MATERIALS, 1}});
        return;
    }
    const int64_t level = session.role->player.lv;
    Amounts content;
    for (size_t i = 0; i < row.u_GiftItem.size(); i++) {
        const List gift = row.u_GiftItem[i];
        const bool chosen = row.ItemType != IT_CHOICE || int64_t(i) + 1 == request.index;
        if (chosen && gift[2] <= level && (gift[3] == 0 || gift[3] >= level)) content += {{gift[0], gift[1]}};
    }
    require(familyOf(row) == PACK_FAMILY && (!content.empty() || row.DropID));
    content = times(content, request.num);
    for (int64_t i = 0; row.DropID && i < request.num; i++) content += rollDrop(row.DropID, session.world.random);
    answer.award = session.give(content);
});

static int64_t sell(Session& session, int64_t id, int64_t count) {  // returns the gold
    const int64_t price = takeOut(session, id, count).SellPrice;
    require(price > 0, ERR_GOODS);
    session.give(times({{GOLD, price}}, count));
    return price * count;
}

static const Handler sellOne([](Session& session, const item::MSG_ITEM_SINGLE_SELL_REQ& request,
                                item::MSG_ITEM_SINGLE_SELL_RESP&) { sell(session, request.itemid, request.num); });
static const Handler sellAll([](Session& session, const item::MSG_ITEM_SELL_REQ& request,
                                item::MSG_ITEM_SELL_RESP& answer) {
    int64_t gold = 0;
    for (int64_t id : request.item_id) gold += sell(session, id, session.role->ownItem(id).count);
    answer.gold = gold;
});
static const Handler resolve([](Session& session, const item::MSG_ITEM_RESOLVE_REQ& request,
                                item::MSG_ITEM_RESOLVE_RESP& answer) {
    const Amounts parts = takeOut(session, request.itemid, request.count).u_Decompose.pairs();
    require(!parts.empty(), ERR_GOODS);
    answer.award = session.give(times(parts, request.count));
});
static const Handler compose([](Session& session, const item::MSG_ITEM_COMPOSE_REQ& request,
                                item::MSG_ITEM_COMPOSE_RESP& answer) {  // composes shards; item_id is their config id
    const List recipe = g_tab<TAB_Item>(request.item_id)->u_ComposeID;
    require(recipe.size() >= 2, ERR_GOODS);
    session.pay({{request.item_id, recipe[1] * counted(request.num)}});
    answer.award = session.give({{recipe[0], request.num}});
});
static const Handler grant([](Session& session, const item::MSG_ITEM_DEBUG_REQ& request) {  // for testers
    session.give({{request.configid, request.count}});
});
}  // namespace practice
