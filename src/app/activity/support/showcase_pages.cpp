// Pages that present one companion: the first of their record's `parameters`.
#include "app/activity/AViewBase.h"
#include "app/activity/recharge/sale_page.h"
#include "cache/HeartenCache.h"
#include "kit/amount.h"
#include "kit/companion_widgets.h"
#include "kit/rewards.h"

static int64_t companionOf(const ActivityRecord& record) {
    constexpr int64_t USUAL = 102;
    return record.parameters.empty() ? USUAL : record.parameters[0];
}

static Words lettering(const char* kind, int64_t configid) {
    return {"res/icon/ActivitySupport/activitysupport_", kind, "_", configid, ".png"};
}

static void present(Node& page, int64_t configid) {
    page["Text_companion"].setText(g_tab<TAB_Hearten>(configid)->s_Name);
    page["Text_introduce"].setText(
        {g_tab<TAB_Hearten>(configid)->s_Des, HeartenCache->owns(configid) ? "\n已拥有" : ""});
    standCompanion(page["Panel_beauty_effect"], configid);
}

// Packs for money.
class UIActivitySupportBuy : public SalePage {
    static constexpr size_t PICTURE = 3;  // a place in the conditions
    size_t selected = 2;

    const Rule& chosen() const { return orEmpty(selected < reader->rule.size() ? &reader->rule[selected] : nullptr); }

    void drawUI() override {
        if (!reader->rule.empty()) selected = std::min(selected, reader->rule.size() - 1);
        present(nodes, companionOf(*reader));
        nodes["Text_companion"].setPicture(lettering("short", companionOf(*reader)));
        countdown(nodes["Text_time"], reader->endtime, {.text = 1405 /*剩余时间：%s*/});
        showAward();
    }

    void drawPack(Node& cell, const Rule& pack, size_t place) {
        cell["Text_name"].setText(pack.describe);
        cell["Image_item"].setPicture({"res/icon/ActivitySupport/support_item_", conditionOf(pack, PICTURE), ".png"});
        cell["Image_select"].setVisible(place == selected);
        cell["Image_no_select"].setVisible(place != selected);
        cell.onTap([this, place] {
            selected = place;
            showAward();
        });
    }

    void showAward() {
        nodes["ListView_item"].fill(
            reader->rule, [this](Node& cell, const Rule& pack, int place) { drawPack(cell, pack, size_t(place)); });
        const Offer offer = offerOf(chosen(), saleEnd(*reader));
        showRewards(nodes["ListView_buy"], awardsOf(chosen().award));
        nodes["Text_limit"].setText(limitText(offer.bought, offer.limit));
        const double listPrice = double(conditionOf(chosen(), sale::LIST_PRICE)) / 100;
        nodes["Text_price"].setText(g_getStrById(1682 /*原价：%s*/, {moneyText(offer.product.currency, listPrice)}));
        drawOffer(nodes["Button_buy"], nodes["Text_buy"], offer);
        nodes["Button_buy"].onTap([this] { pay(chosen()); });
        for (const char* selling : {"Button_buy", "Text_price", "Image_4"}) nodes[selling].setVisible(!offer.soldOut());
        nodes["Image_sell"].setVisible(offer.soldOut());
    }
};
SCREEN(UIActivitySupportBuy)

// Presents the companion, and leads to the tower in which it can be won.
class UIActivitySupportGo : public ActBase {
    void uiInit() override {
        nodes["Button_tips"].onTap([this] { showRules(67 /*应援高楼*/, true); });
        nodes["Button_look"].onTap([this] { openCompanionPreview(companionOf(*reader), CATEGORY_Z); });
        nodes["Button_go"].onTap([] {
            g_closeActivityView();
            g_openDlgWithName("UIWelfareTitle", DlgManager::_ui,
                              {{"guide", true}, {"activityid", activities::PrizeTower}, {"picture", 1}}, CATEGORY_Z);
        });
    }

    void drawUI() override {
        const int64_t configid = companionOf(*reader);
        present(nodes, configid);
        nodes["Text_companion"].setPicture(lettering("name", configid));
        nodes["Image_title"].setPicture(lettering("long", configid));
        nodes["Text_times"].setText(datesText());
    }
};
SCREEN(UIActivitySupportGo)
