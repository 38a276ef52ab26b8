// The pages that list the gift packs of one activity.
#include <map>

#include "app/activity/gifts/offer_page.h"
#include "cache/activity_rules.h"
#include "cache/player.h"
#include "frame/durations.h"
#include "frame/game_user_default.h"

namespace {
constexpr TextId FREE = 2813 /*免费*/, TIME_LEFT = 1405 /*剩余时间：%s*/;

// The order of a list: free gifts, then packs that can be bought, then what is claimed or sold out.
int stockOrder(const Rule& rule) {
    if (rule.ruletype == GIFT_1002) return claimed(rule) ? 2 : 0;
    return soldOut(rule) ? 2 : 1;
}

int64_t statusOrder(const Rule& rule) { return rule.rewardstatus; }

struct OfferListLook {
    bool freeGifts = false;  // rules of type 1002 are claimed, not sold
    bool listPrice = false;  // show it, struck out
    bool getButton = false;  // "Button_get" in place of "Button_go"
    RuleId rules = 0;        // behind its help button
    const char* help = "Button_tips";
    const char* count = "Text_progress";
    bool sortsAnew = false;  // else a row keeps its place, and no other pack slides under the finger
};

// One row for each pack; what differs from page to page is its look.
class OfferList : public OfferPage {
public:
    explicit OfferList(OfferListLook look) : look(look) {}

protected:
    const OfferListLook look;

    virtual std::vector<Rule> rows() const { return sortedRules(reader->rule, stockOrder); }
    virtual int64_t banner() const { return tab()->Pictureid; }
    virtual Offer offerIn(const Rule& rule) const { return offerFor(rule); }
    virtual void drawMore(Node& row, const Rule&) {}
    bool isFree(const Rule& rule) const { return look.freeGifts && rule.ruletype == GIFT_1002; }

    void uiInit() override {
        if (look.rules) nodes[look.help].setVisible(true).onTap([this] { openRules(); });
    }

    virtual void openRules() const { showRules(look.rules); }

    void drawUI() override {
        nodes["Image_activity_show"].setPicture(bannerPath(banner()));
        nodes["Text_title"].setText(reader->activityname);
        nodes["Text_des"].setText(splitText(reader->des, "|").front());
        nodes["Panel_residuals"].setVisible(saleEnd(*reader) > 0);
        countdown(nodes["Text_residuals"], reader->endtime, {.text = TIME_LEFT, .ended = [this] { drawUI(); }});
        nodes["ListView_rally"].fill(placed(rows()), [this](Node& row, const Rule& rule) { drawRow(row, rule); });
    }

private:
    std::map<int64_t, size_t> _places;  // by index

    std::vector<Rule> placed(std::vector<Rule> packs) {
        if (look.sortsAnew) return packs;
        for (const Rule& pack : packs) _places.emplace(pack.index, _places.size());
        return sortedRules(std::move(packs), [this](const Rule& pack) { return _places[pack.index]; });
    }

    void drawRow(Node& row, const Rule& rule) {
        row["Text_mission"].setText(rule.describe);
        row[look.count].setVisible(!isFree(rule)).setText(limitOf(rule));
        showRewards(row["ListView_item"], awardsOf(rule.award));

        const Offer offer = offerIn(rule);
        Node& button = row[look.getButton ? "Button_get" : "Button_go"].setVisible(true);
        Node& label = button[look.getButton ? "Text_get" : "Text_go"];
        if (isFree(rule)) {
            label.setText(g_getStrById(FREE));
            button.setGrey(claimed(rule)).onTap([this, rule] {
                if (claimed(rule))
                    g_showTipsById(561 /*已领取*/);
                else
                    claim(rule);
            });
        } else {
            drawOffer(button, label, offer);
        }
        button.setDot(isFree(rule) && !claimed(rule), -8, -6);

        const int64_t listPrice = look.listPrice && !offer.missing() ? conditionOf(rule, sale::LIST_PRICE) : 0;
        row["Panel_list_price"].setVisible(listPrice > 0);
        row["Text_14"].setText(moneyText(offer.product.currency, double(listPrice)));
        drawMore(row, rule);
    }
};

// A row appears when the rule that unlocks it is fulfilled, and is sold for some days from then on.
class GrowthOffers : public OfferList {
public:
    GrowthOffers() : OfferList({.freeGifts = true, .getButton = true}) {}

private:
    std::vector<Rule> rows() const override {
        const auto unlocked = [this](const Rule& rule) {
            const int64_t unlocking = conditionOf(rule, growthPacks::UNLOCKED_BY);
            return unlocking > 0 && reached(orEmpty(reader->ruleAt(unlocking)));
        };
        return sortedRules(rulesWhere(*reader, unlocked), stockOrder);
    }

    static int64_t endOf(const Rule& rule) {
        return conditionOf(rule, growthPacks::SOLD_SINCE) + conditionOf(rule, growthPacks::DAYS) * DAY;
    }

    Offer offerIn(const Rule& rule) const override {
        Offer offer = offerFor(rule);
        const bool started = conditionOf(rule, growthPacks::SOLD_SINCE) > 0;
        if (started && (!offer.end || endOf(rule) < offer.end)) offer.end = endOf(rule);
        return offer;
    }

    void drawUI() override {
        OfferList::drawUI();
        const std::string key = Words{"actopen1051_", g_player.id}.text, seen = std::to_string(rows().size());
        if (GameUserDefault::getString(key) == seen) return;
        GameUserDefault::setString(key, seen);
        PushManager::push();
    }

    void drawMore(Node& row, const Rule& rule) override {
        const bool free = isFree(rule);
        countdown(row["Text_surplus"].setVisible(true), free ? nextMidnight() - 1 : endOf(rule),
                  {.text = 3267 /*剩余时间：%s*/, .over = free ? 0 : 1097 /*已结束*/, .overAlone = true});
    }
};

class PreferredOffers : public OfferList {
public:
    PreferredOffers() : OfferList({.getButton = true, .rules = 58 /*特惠说明*/, .sortsAnew = true}) {}

private:
    std::vector<Rule> rows() const override { return sortedRules(reader->rule, statusOrder); }

    void drawMore(Node& row, const Rule& rule) override {
        row["Button_get"].setVisible(!soldOut(rule));
        row["Image_get"].setVisible(soldOut(rule));
    }
};

// Its rule of type 4012 only says from which VIP level on the page is open.
class PrivilegeOffers : public OfferList {
public:
    PrivilegeOffers() : OfferList({.listPrice = true, .rules = 49 /*充值奖励*/, .help = "Button_ques"}) {}

private:
    std::vector<Rule> rows() const override {
        const auto sold = [](const Rule& rule) { return rule.ruletype != VIP_4012; };
        return sortedRules(rulesWhere(*reader, sold), statusOrder);
    }

    int64_t banner() const override { return 31; }
    void openRules() const override { showRules(look.rules, true); }
};
}  // namespace

SCREEN_AS(OfferList, "UIActivityTitleGif", {.listPrice = true})
LAYOUT(UIWelfareWeek, "UIActivityTitleGif")
SCREEN_AS(OfferList, "UIWelfareWeek", {.freeGifts = true})
LAYOUT(UIActivityPoten, "UIActivityTitleGif")
SCREEN_AS(OfferList, "UIActivityPoten", {.count = "Text_surplus", .sortsAnew = true})
LAYOUT(UIActivityTitleGrow, "UIActivityTitleGif")
SCREEN_AS(GrowthOffers, "UIActivityTitleGrow")
LAYOUT(UIActivityTitlePrefer, "UIActivityTitleGif")
SCREEN_AS(PreferredOffers, "UIActivityTitlePrefer")
LAYOUT(UIActivityTitlePrivilegeCut, "UIActivityTitleGif")
SCREEN_AS(PrivilegeOffers, "UIActivityTitlePrivilegeCut")
