#include "cache/player.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "kit/goods.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "kit/tabs.h"
#include "proto/factionwar.h"
#include "tables/common.h"
#include "tables/guild_war.h"

using namespace factionwar;

// The war's shop: goods under weekly and permanent limits, unlocked by the shop's level.
class UIGuildWarShop : public UIBase {
    using Offer = const TAB_GuildWarGoods*;
    enum : int64_t { ForEver = 1, Weekly };  // `LimitType`
    static constexpr int64_t FULL_PRICE = 10000;
    static constexpr RuleId RULE = 24 /*公会战商店*/;
    bool answered = false;
    int64_t shoplv = 0, shopexp = 0;
    std::map<int64_t, int64_t> bought;  // number of purchases by goods id
    std::vector<Offer> shelf;           // keeps its order until a tab is chosen
    Tabs tabs{nodes, [this](int64_t page) { stock(page == 1 ? Weekly : ForEver); },
              [this](int64_t) { return answered; }};

    void onInit() override {
        nodes["Button_details"].onTap([] { g_openRule(RULE); });
        on([this](const MSG_FACTIONWAR_OPENSHOP_RESP& answer) {
            answered = true;
            shoplv = answer.shoplv;
            shopexp = answer.shopexp;
            bought.clear();
            for (const ShopGoods& goods : answer.shoplist) bought[goods.id] = goods.buycount;
            tabs.select(1);
        });
        on([this](const MSG_FACTIONWAR_SHOPBUY_RESP& answer) {
            bought[answer.shop.id] = answer.shop.buycount;
            drawUI();
            g_award(answer.award);
        });
        drawOn<player::MSG_PLAYER_UPDATE_RESP>();
        submit(MSG_FACTIONWAR_OPENSHOP_REQ{});
    }

    bool isSoldOut(Offer offer) { return bought[offer->id] >= offer->BuyLimit; }

    void stock(int64_t limitType) {
        shelf.clear();
        for (const TAB_GuildWarGoods& row : g_tabSrc<TAB_GuildWarGoods>())
            if (row.LimitType == limitType && row.NeedLv <= shoplv + 1) shelf.push_back(&row);
        std::stable_sort(shelf.begin(), shelf.end(), [this](Offer a, Offer b) {
            return std::pair(isSoldOut(a), a->NeedLv) < std::pair(isSoldOut(b), b->NeedLv);
        });
        drawUI();
    }

    Goods goodsFor(Offer offer) {
        return {{.num = offer->Num,
                 .buy_count = bought[offer->id],
                 .itemId = offer->ItemID,
                 .costid = offer->u_Price[0],
                 .price = offer->u_Price[1],
                 .max_buy = offer->BuyLimit},
                {{"from", name()}, {"id", offer->id}}};
    }

    void drawUI() override {
        if (!answered) return;
        const auto next = g_tab<TAB_GuildWarShop>(shoplv + 1);
        const int64_t goal = next ? next->NeedExp : g_tab<TAB_GuildWarShop>(shoplv)->NeedExp;
        nodes["Text_lv"].setText(g_getStrById(1214 /*%s级*/, {shoplv}));
        nodes["Text_exp"].setText(progressText(shopexp, goal));
        nodes["LoadingBar_exp"].setPercent(std::min(percentOf(shopexp, goal), 100.));
        showHeld(nodes["Text_deposit"], DIAMONDS);
        nodes["ListView_commodity"].fill(shelf, [this](Node& cell, Offer offer) { drawOffer(cell, offer); });
    }

    void drawOffer(Node& cell, Offer offer) {
        const bool soldOut = isSoldOut(offer);
        drawGoods(cell, goodsFor(offer));
        setMark(cell["Panel_commodity"], Mark::Usable, false);
        cell["Image_diamond"].setPicture({"res/icon/ItemSmall/itemsmall_", int64_t(offer->u_Price[0]), ".png"});
        cell["Image_discount"].setVisible(soldOut || offer->Discount != FULL_PRICE);
        cell["Text_discount"].setText(soldOut ? Words(g_getStrById(1212 /*已售罄*/))
                                              : Words{discountText(offer->Discount), g_getStrById(248 /*折*/)});
        const std::string limit =
            g_getStrById(offer->LimitType == Weekly ? 261 /*每周限购：%s/%s*/ : 263 /*永久限购：%s/%s*/,
                         {bought[offer->id], offer->BuyLimit});
        setRich(cell["Text_lock"],
                offer->NeedLv > shoplv ? g_getStrById(1768 /*商店%s级开启*/, {offer->NeedLv}) : limit);
        cell["Image_infor"].setGrey(soldOut || offer->NeedLv > shoplv);
        cell.onTap([this, offer] { buy(offer); });
    }

    void buy(Offer offer) {
        if (isSoldOut(offer)) return;
        if (offer->NeedLv > shoplv) return g_showTipsById(1209 /*商店%s级开启*/, {offer->NeedLv});
        const Goods goods = goodsFor(offer);
        if (heldOf(goods.costid) >= goods.price) return tryBuy(goods, {});
        g_showItemNotEnough(goods.costid);
        g_showTipsById(312 /*%s不足*/, {g_tab<TAB_Item>(goods.costid)->s_Name});
    }
};
SCREEN(UIGuildWarShop)
KIND(UIGuildWarShop, OfGuild)
