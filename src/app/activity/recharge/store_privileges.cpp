#include "app/activity/recharge/store.h"
#include "cache/RechargeCache.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/offer.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"
#include "tables/common.h"

static void drawPictures(Node& cell, const GiftPack& pack, bool spent) {
    const std::string folder = "res/icon/UIRechargeTitle/rechargetitle_";
    const bool diamonds = pack.costtype == RechargeState::DIAMONDS;
    cell["Image_buy_shop"].setPicture({folder, "bg_", diamonds ? 2 : 1, ".png"});
    cell["Text_name_shop"]
        .setText(pack.title)
        .setPicture({folder, spent || diamonds ? "else_" : "", pack.giftid, ".png"});
    cell["Image_sign"].setPicture({folder, "limit_", pack.icon, ".png"});
    if (marlo()) cell["Image_box_name"].setPicture({"res/icon/UIActivity/activity_boxtitle_", pack.icon, ".png"});
}

static void drawPrice(Node& cell, const Offer& offer) {
    const bool inWords = !offer.costItem || (offer.costItem == GOLD && g_is_ios_check);
    Node& priceButton = cell["Button_pice"].setVisible(!offer.soldOut() && inWords);
    Node& coinButton = cell["Button_coin_demon"].setVisible(!offer.soldOut() && !inWords);
    drawOffer(priceButton, cell["Text_rice"], offer);
    drawOffer(coinButton, cell["Text_coin_demon"], offer);
    if (!offer.costItem) return;
    if (inWords)
        setRich(cell["Text_rice"], fillSlots("%s#I(T0)res/icon/ItemSmall/itemsmall_%s.png", {offer.priceText(), GOLD}));
    cell["Image_coin_demon"].setPicture({"res/icon/Item/item_", offer.costItem, ".png"});
    const bool affordable = offer.costItem == DIAMONDS && holds({{DIAMONDS, int64_t(offer.product.price)}});
    coinButton.setDot(offer.open() && affordable, -6, -6);
}

static void drawPrivilege(Node& cell, const GiftPack& pack) {
    const Offer offer = offerOf(pack);
    const bool running = offer.soldOut() && pack.surplustime > 0, spent = offer.soldOut() && !running;
    drawPictures(cell, pack, spent);
    drawPrice(cell, offer);
    cell["Text_describe_shop"].setText(pack.describe);
    cell["Image_sellover"].setVisible(spent);
    const int64_t days = (pack.surplustime - g_server_time) / DAY;
    Node& left = cell["Text_havedays"].setVisible(running).setFontSize(days > 0 ? 30 : 20);
    if (running) setRich(left, days > 0 ? g_getStrById(1988 /*剩余%s天*/, {days}) : g_getStrById(2079 /*不足1天*/));
    showRewards(cell["ListView_list_shop"], awardsOf(pack.award));
}

void drawPrivileges(Node& page) {
    Node& twoInRow = page["ListView_shop"].setVisible(!g_is_ios_check);
    Node& oneInRow = page["ListView_shop_review"].setVisible(g_is_ios_check);
    (g_is_ios_check ? oneInRow : twoInRow).fill(RechargeCache->packsOf(RechargeState::PRIVILEGE), drawPrivilege);
}
