#include "app/activity/recharge/store.h"
#include "cache/ActivityCache.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/icon.h"
#include "kit/offer.h"
#include "kit/popups.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"

enum Condition : size_t { GROUP = 4, LIMIT };  // of this activity's rules

const ActivityRecord& GiftPage::record() { return orEmpty(ActivityCache->getGmdataByPicidAndActid(ACTIVITY, 1).get()); }

bool GiftPage::hasFreeGift() {
    return std::any_of(record().rule.begin(), record().rule.end(),
                       [](const Rule& rule) { return rule.ruletype == GIFT_1002 && !claimed(rule); });
}

static std::vector<Rule> rulesOf(int64_t type, int64_t group) {
    std::vector<Rule> rules;
    for (const Rule& rule : GiftPage::record().rule)
        if (rule.ruletype == type && conditionOf(rule, GROUP) == group) rules.push_back(rule);
    return rules;
}

static Offer packOffer(const Rule& rule) {
    Offer offer = offerOfCharge(conditionOf(rule, sale::PRODUCT), saleEnd(GiftPage::record()));
    offer.bought = rule.progress;
    offer.limit = conditionOf(rule, LIMIT);
    offer.vip = conditionOf(rule, sale::VIP_LEVEL);
    return offer;
}

static void drawPack(Node& cell, const Rule& rule, int index) {
    const Offer offer = packOffer(rule);
    cell["Image_name_bg"].setPicture({"res/icon/UIActivity/activity_vip_", std::min(4, index + 1), ".png"});
    cell["Text_name"].setText(g_str_i188n(rule.describe));
    setRich(cell["Text_describe"], offer.product.productDes);
    cell["Text_limit"].setVisible(offer.limit > 0);
    cell["Text_limit"].setText(limitText(offer.bought, offer.limit));
    cell["Image_sign"].setVisible(offer.limit > 0);
    drawOffer(cell["Button_pice"], cell["Text_rice"], offer);
    if (offer.soldOut()) cell["Text_rice"].setText(g_getStrById(1987 /*已售罄*/));
    showRewards(cell["ListView_list_daily"], awardsOf(rule.award), [](Node& icon, const item::Award& award, int) {
        setMark(icon, Mark::Double, award.configid == DIAMONDS);
    });
}

GiftPage::GiftPage(Node& page) : _page(page), _groups(page["Panel_groups"], [this](int64_t) { draw(); }) {
    page["Button_daily_shop"].onTap([] {
        g_openDlgWithName("UIRechargeTitleShop", DlgManager::_ui, {{"gmid", record().gmid}}, ABOVE_ALL);
    });
}

void GiftPage::draw() {
    if (_groups.page() == 0) return _groups.select(1);
    drawFreeGift();
    std::vector<Rule> packs = rulesOf(RULE_1035, _groups.page());
    _page["Panel_bundle"].setVisible(!packs.empty());
    if (!packs.empty()) {
        const Rule bundle = packs.back();
        packs.pop_back();
        drawBundle(packs, bundle);
    }
    _page["ListView_daily"].fill(std::move(packs), drawPack);
}

void GiftPage::drawFreeGift() {
    for (const int64_t group : {1, 2}) {
        const std::vector<Rule> gifts = rulesOf(GIFT_1002, group);
        const bool waiting = !gifts.empty() && !claimed(gifts.back());
        _groups.button(group).setDot(waiting, -6, -6);
        if (group != _groups.page()) continue;
        Node& button =
            _page["Button_daily_gift"].setVisible(!gifts.empty()).setGrey(!waiting).setDot(waiting, -10, -10);
        if (gifts.empty()) continue;
        button.onTap([index = gifts.back().index] {
            g_submit(activity::MSG_ACTIVITY_ONREWARD_REQ{.gmid = record().gmid, .index = index, .count = 1});
        });
    }
}

// The bundle sells all packs of the group at once, so it can be bought only while none of them is sold out.
void GiftPage::drawBundle(const std::vector<Rule>& singles, const Rule& bundle) {
    Offer offer = packOffer(bundle);
    const bool apart = !offer.soldOut() && std::any_of(singles.begin(), singles.end(),
                                                       [](const Rule& rule) { return packOffer(rule).soldOut(); });
    double sum = 0;
    for (const Rule& rule : singles) {
        const Offer single = packOffer(rule);
        sum += single.product.price;
        offer.vip = std::max(offer.vip, single.vip);
    }
    _page["Text_aigo"].setText({g_getStrById(268 /*总价：*/), moneyText(offer.product.currency, sum)});
    setRich(_page["Text_now"], g_getStrById(3119 /*一次买齐更优惠*/));
    drawOffer(_page["Button_one"], _page["Text_key"], offer);
    if (apart) _page["Button_one"].onTap([] { g_openTips("已单独购买过其中的礼包，不能再一次买齐"); });
    if (apart || offer.limit == 0) _page["Button_one"].setGrey(true);
}
