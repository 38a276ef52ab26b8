#include "kit/goods.h"

#include "cache/ArtifactCache.h"
#include "cache/HeartenCache.h"
#include "cache/ShopCache.h"
#include "cache/SkinCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "kit/icon.h"
#include "kit/rich_text.h"
#include "proto/activity.h"
#include "tables/common.h"
#include "tables/shop.h"

static constexpr int64_t FULL_PRICE = 10000;

static int64_t shownItem(const shop::Goods& goods) { return goods.itemId ? goods.itemId : goods.showid; }
static Words pictureOf(int64_t item) { return {"res/icon/Item/item_", g_tab<TAB_Item>(item)->Icon, ".png"}; }

static bool isOwned(int64_t item) {  // a second skin or companion gives other goods
    for (const TAB_ArtifactTrans& skin : g_tabSrc<TAB_ArtifactTrans>())
        if (item && skin.Show == item) {
            const ArtifactSkin held = orEmpty(ArtifactCache->skinOfKind(skin.TransType));
            return held.configid && !held.exist_time;
        }
    const auto row = g_tab<TAB_Item>(item);
    return row->ItemType == IT_COMPANION ? HeartenCache->owns(row->HeroID) || heldOf(item) : SkinCache->isOwned(item);
}

std::vector<Goods> goodsOf(int64_t shopType) {
    std::vector<Goods> all;
    for (const shop::Goods& goods : orEmpty(ShopCache->getShopData(shopType)).goods)
        all.push_back({goods, {{"shopId", shopType}, {"position", goods.position}}});
    return all;
}

Goods exchangeOf(int64_t gmid, const activity::ActivityRule& rule, const char* from) {
    const auto first = [](const auto& all) { return orEmpty(all.empty() ? nullptr : &all.front()); };
    return {{.num = first(rule.award).count,
             .buy_count = rule.progress,
             .itemId = first(rule.award).configid,
             .costid = first(rule.cost).configid,
             .price = first(rule.cost).count,
             .max_buy = first(rule.condition),
             .discount = FULL_PRICE,
             .limitshow = 1},
            {{"from", from}, {"gmid", gmid}, {"index", rule.index}}};
}

void tryBuy(const Goods& goods, const Refusals& refusals) {
    if (isOwned(goods.itemId)) return g_openTips("已拥有");
    for (const Refuse reason : refusals) {
        if (reason == Refuse::Vip && g_player.vipLv < goods.buyvipmin)
            return g_showTipsById(1685 /*贵族%s可购买*/, {goods.buyvipmin});
        if (reason == Refuse::SoldOut && isSoldOut(goods)) return g_showTipsById(894 /*已售罄*/);
        if (const Cost price{{goods.costid, goods.price}}; reason == Refuse::Money && !holds(price))
            return tellShort(Short::Offer, price);
    }
    g_openDlgWithName("UIShopBuy", DlgManager::_window,
                      goods.order.with("itemId", shownItem(goods))
                          .with("num", goods.num)
                          .with("costid", goods.costid)
                          .with("price", goods.price)
                          .with("max_buy", goods.max_buy)
                          .with("buy_count", goods.buy_count));
}

Fn tellNeededLevel(int64_t shopType, int64_t position) {
    return [=] {
        for (const shop::Goods& goods : orEmpty(ShopCache->getShopData(shopType)).goods)
            if (goods.position == position && g_player.lv < goods.buylvmin)
                g_showTipsById(7 /*%s级开启*/, {goods.buylvmin});
    };
}

std::string limitLine(const shop::Goods& goods) {
    static constexpr TextId PERIODS[] = {1042 /*日*/, 1688 /*周*/, 1041 /*月*/};
    if (g_player.vipLv < goods.buyvipmin) return g_getStrById(2239 /*贵族%s可购买*/, {goods.buyvipmin});
    if (isOwned(goods.itemId)) return "已拥有";
    if (goods.max_buy <= 0) return "";
    if (goods.limit == 4) return g_getStrById(2466 /*活动限购：%s/%s*/, {goods.buy_count, goods.max_buy});
    if (goods.limit >= 1 && goods.limit <= 3)
        return g_getStrById(252 /*每%s限购：%s/%s*/,
                            {g_getStrById(PERIODS[goods.limit - 1]), goods.buy_count, goods.max_buy});
    return goods.limitshow == 1 ? g_getStrById(2180 /*限购：%s/%s*/, {goods.buy_count, goods.max_buy}) : "";
}

std::string discountText(int64_t discount) {
    std::string number = std::to_string(discount / 1000) + "." + std::to_string(1000 + discount % 1000).substr(1);
    number.erase(number.find_last_not_of('0') + 1);
    if (number.back() == '.') number.pop_back();
    return number;
}

void drawGoods(Node& cell, const shop::Goods& goods) {
    const int64_t id = shownItem(goods);
    const auto item = g_tab<TAB_Item>(id);
    const bool soldOut = isSoldOut(goods), reduced = goods.discount > 0 && goods.discount < FULL_PRICE;
    if (Node* name = cell.role("name")) {
        name->setText(item->s_Name);
        if (marlo()) name->setColor(g_getColor(item->Quality + 1));
    }
    if (Node* slot = cell.role("icon")) {
        IconOf icon{.count = goods.num};
        if (item->ButtonType == BT_EQUIP || item->ButtonType == BT_FRAGMENT || item->ButtonType == BT_HERO)
            icon.star = item->Star;
        showIcon(*slot, itemIcon(id, icon));
        g_showItemTips(*slot, {{"configid", id}, {"nogetway", true}});
    }
    if (Node* coin = cell.role("coin")) coin->setPicture(pictureOf(goods.costid));
    if (Node* price = cell.role("price")) price->setText(g_getBigNumString(goods.price));
    if (Node* limit = cell.role("limit")) setRich(*limit, limitLine(goods));
    if (Node* bought = cell.role("bought"))
        bought->setText(limitText(goods.buy_count, goods.max_buy)).setVisible(goods.max_buy > 0);
    if (Node* off = cell.role("off")) off->setVisible(reduced).setGrey(soldOut);
    if (Node* discount = cell.role("discount"); discount && reduced)
        discount->setText({discountText(goods.discount), marlo() ? "" : g_getStrById(248 /*折*/)});
    if (Node* exclusive = cell.role("exclusive")) exclusive->setVisible(goods.label == 1);
    if (Node* mark = cell.role("soldout")) mark->setVisible(soldOut);
    if (Node* dim = cell.role("dim")) dim->setGrey(soldOut);
}

std::string purchaseQuestion(const shop::Goods& goods) {
    const Words what{g_tab<TAB_Item>(goods.itemId)->s_Name, goods.num > 1 ? timesText(goods.num) : ""};
    return g_getStrById(4906 /*花费%s%s，*/, {goods.costid, g_getBigNumString(goods.price)}) +
           g_getStrById(266 /*确定购买%s吗？当前拥有：%s*/, {what, heldOf(goods.itemId)});
}

void drawHeld(Node& picture, Node& amount, int64_t item) {
    picture.setPicture(pictureOf(item));
    g_showItemTips(picture, item);
    showHeld(amount, item);
}

void drawShop(Node& screen, int64_t shopType) {
    std::vector<Goods> all = goodsOf(shopType);
    int64_t currency = g_tab<TAB_Shop>(shopType)->u_DisplayCost[0];
    if (!currency && !all.empty()) currency = all.front().costid;
    Node *const picture = screen.role("currency"), *const balance = screen.role("balance");
    if (picture && balance) drawHeld(*picture, *balance, currency);
    if (Node* list = screen.role("goods"))
        list->fill(std::move(all), [](Node& cell, const Goods& goods) {
            drawGoods(cell, goods);
            cell.onTap([=] { tryBuy(goods); });
        });
}

ShopScreen::ShopScreen(int64_t shopType) : _shopType(shopType) {
    drawOn<shop::MSG_SHOP_INIT_RESP, shop::MSG_SHOP_BUY_GOODS_RESP, shop::MSG_SHOP_RENOVATE_RESP,
           shop::MSG_SHOP_UPDATE_RESP, player::MSG_PLAYER_UPDATE_RESP, item::MSG_ITEM_CREATE_RESP,
           item::MSG_ITEM_UPDATE_RESP, item::MSG_ITEM_DELETE_RESP>();
}
