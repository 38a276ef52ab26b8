// All shops. A shop is a row of TAB_Shop. At each position it sells one of the rows of TAB_Goods with its `GroupID`.
#include "tables/shop.h"

#include "practice/rules.h"
#include "practice/rules/guild.h"
#include "practice/rules/purchases.h"
#include "practice/rules/towers.h"
#include "practice/rules/vip.h"
#include "proto/shop.h"
#include "tables/source.h"

namespace practice {
namespace {
constexpr int64_t ERR_NO_SHOP = 1027, ERR_NO_GOODS = 1028, ERR_NO_REFRESH = 1030;

struct Stock {
    int64_t refreshes = 0, paidToday = 0;
    int64_t freeSpent = 0, timerStart = 0;
    std::map<int64_t, Purchases> bought;  // by the row of TAB_Goods
    KEEP(refreshes, paidToday, freeSpent, timerStart, bought)
};

const Kept<std::map<int64_t, Stock>> stocks("shops");

// Gives back free refreshes when their time has come. Returns whether there was any.
bool settle(Stock& stock, const TAB_Shop& row, int64_t now) {
    const int64_t before = stock.freeSpent;
    for (; stock.freeSpent > 0 && now >= stock.timerStart + row.u_Param[1]; stock.freeSpent--)
        stock.timerStart += row.u_Param[1];
    if (stock.freeSpent == 0) stock.timerStart = 0;
    return stock.freeSpent != before;
}

// The goods by position. They are computed from the role, the day and the number of refreshes, so they aren't stored.
std::map<int64_t, const TAB_Goods*> shelves(const Session& session, const TAB_Shop& row, const Stock& stock) {
    const int64_t day = row.RenovateType == FREE_BY_TIMER ? dayStart(session.now()) : 0;
    std::minstd_rand luck(uint32_t(session.role->player.id * 7919 + stock.refreshes * 104729 + day));
    std::map<int64_t, const TAB_Goods*> chosen;
    std::map<int64_t, int64_t> weights;
    for (const TAB_Goods& goods : g_tabSrc<TAB_Goods>()) {
        if (goods.GroupID != row.id || goods.Weight <= 0) continue;
        if (int64_t(luck()) % (weights[goods.ShopPosition] += goods.Weight) < goods.Weight)
            chosen[goods.ShopPosition] = &goods;
    }
    return chosen;
}

shop::Goods goodsOf(const TAB_Goods& row, const Stock& stock, int64_t now) {
    const auto bought = stock.bought.find(row.id);
    return {.id = row.id,
            .configid = row.id,
            .num = row.Num,
            .buy_count = bought == stock.bought.end() ? 0 : bought->second.within(row.LimitType, now),
            .itemId = row.ItemID,
            .costid = row.u_Price[0],
            .price = row.u_Price[1],
            .max_buy = row.BuyLimit,
            .discount = row.Discount,
            .ishot = row.Hot,
            .isnew = row.New,
            .position = row.ShopPosition,
            .limit = row.LimitType,
            .buylvmin = row.BuyLvMin,
            .buylvmax = row.BuyLvMax,
            .buystarmin = row.BuyStarMin,
            .label = row.Label,
            .limitshow = row.LimitShow,
            .buyvipmin = row.BuyVipMin,
            .showid = row.Show};
}

shop::Shop shopOf(const Session& session, const TAB_Shop& row, const Stock& stock) {
    shop::Shop shop{.id = row.id,
                    .configid = row.id,
                    .reset_cost = row.CostBase,
                    .reset_count = stock.paidToday,
                    .reset_time = dayStart(session.now(), 1),
                    .nextfreetime = stock.timerStart,
                    .freecount = row.u_Param[0] - stock.freeSpent,
                    .maxfreecount = row.u_Param[0]};
    for (const auto& [position, goods] : shelves(session, row, stock))
        shop.goods.push_back(goodsOf(*goods, stock, session.now()));
    return shop;
}

const TAB_Shop& knownShop(int64_t type) {
    require(g_tab<TAB_Shop>(type), ERR_NO_SHOP);
    return *g_tab<TAB_Shop>(type);
}
}  // namespace

static const On newDay(NewDay, [](Session& session) {
    for (auto& [type, stock] : stocks(session)) stock.paidToday = 0;
});
static const On freeRefreshes(Tick, [](Session& session) {
    for (auto& [type, stock] : stocks(session))
        if (const TAB_Shop& row = *g_tab<TAB_Shop>(type); settle(stock, row, session.now()))
            session.push(shop::MSG_SHOP_UPDATE_RESP{
                .configid = type, .freecount = row.u_Param[0] - stock.freeSpent, .nextfreetime = stock.timerStart});
});

static const Handler list([](Session& session, const shop::MSG_SHOP_INIT_REQ&, shop::MSG_SHOP_INIT_RESP& answer) {
    const auto& own = stocks(session);
    for (const TAB_Shop& row : g_tabSrc<TAB_Shop>())
        answer.shop.push_back(shopOf(session, row, own.count(row.id) ? own.at(row.id) : Stock()));
});

static const Handler buy([](Session& session, const shop::MSG_SHOP_BUY_GOODS_REQ& request,
                            shop::MSG_SHOP_BUY_GOODS_RESP& answer) {
    const TAB_Shop& shop = knownShop(request.configid);
    Stock& stock = stocks(session)[shop.id];
    const TAB_Goods* const row = shelves(session, shop, stock)[request.position];
    require(row, ERR_NO_GOODS);
    require(session.role->player.lv >= row->BuyLvMin, ERR_LEVEL);
    require(vipLevel(session) >= row->BuyVipMin, ERR_VIP_LEVEL);
    if (shop.SourceID == source::Purgatory) require(purgatoryStars(session) >= row->BuyStarMin, ERR_GOODS);
    const int64_t count = counted(request.count);
    stock.bought[row->id].add(count, row->LimitType, session.now());
    answer.goods = goodsOf(*row, stock, session.now());
    require(row->BuyLimit == 0 || answer.goods.buy_count <= row->BuyLimit, ERR_GOODS);
    session.pay(times({{row->u_Price[0], row->u_Price[1]}}, count));
    if (int64_t(row->u_Price[0]) == GUILD_COIN) countGuildTask(session, ShopTask);
    Amounts wares;
    if (row->ItemID) wares = times({{row->ItemID, row->Num}}, count);
    for (int64_t i = 0; !row->ItemID && i < counted(count, MOST_PIECES); i++)
        wares += rollDrop(row->Drop, session.role->random);
    answer.award = session.give(wares);
    constexpr int64_t PURCHASES = 57;  // a value of `Type` in the task tables
    session.role->did(PURCHASES);
});

static const Handler refresh([](Session& session, const shop::MSG_SHOP_RENOVATE_REQ& request,
                                shop::MSG_SHOP_RENOVATE_RESP& answer) {
    const TAB_Shop& row = knownShop(request.configid);
    require(row.ManualRenovate == 1);
    Stock& stock = stocks(session)[row.id];
    const auto goods = [&] { return packing::pack(shopOf(session, row, stock).goods); };
    const std::string before = goods();
    stock.refreshes++;
    stock.bought.clear();
    if (goods() == before) {
        // Some shops always sell the same. Until the player has bought something there, a refresh is free.
    } else if (stock.freeSpent < row.u_Param[0]) {
        if (stock.freeSpent++ == 0) stock.timerStart = session.now();
    } else {
        require(stock.paidToday++ < row.RenovateLimit || row.RenovateLimit == 0, ERR_NO_REFRESH);
        session.pay({{row.CostType, row.CostBase}});
    }
    answer.shop = shopOf(session, row, stock);
});

static const Handler simpleBuy([](Session& session, const shop::MSG_SHOP_SIMPLE_BUY_REQ& request,
                                  shop::MSG_SHOP_SIMPLE_BUY_RESP& answer) {
    const auto row = g_tab<TAB_SimpleShop>(request.configid);
    require(row, ERR_NO_GOODS);
    session.pay(times({{row->u_CostID[0], row->u_CostID[1]}}, counted(request.num)));
    answer.award = session.give({{request.configid, request.num}});
});
}  // namespace practice
