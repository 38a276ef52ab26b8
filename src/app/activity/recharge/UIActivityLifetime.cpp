#include "app/activity/recharge/sale_page.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "kit/popups.h"

// The lifetime card, bought once. The page also has a free daily gift, and a store that fills day by day, which only
// the card's owner can empty.
class UIActivityLifetime : public SalePage {
    void uiInit() override {
        nodes["Button_ques"].onTap([this] { g_openRuleText(reader->des); });
        nodes["Button_gift"].onTap([this] {
            const Rule* const gift = reader->lastRule(GIFT_1002);
            if (!gift) return;
            if (claimed(*gift)) return g_showTipsById(2100 /*今日已领取*/);
            claim(*gift);
        });
        on([](const activity::MSG_ACTIVITY_OPERATION_RESP& answer) { g_award(answer.award); });
    }

    void drawUI() override {
        const Rule &purchase = orEmpty(reader->lastRule(RULE_1035)), &store = orEmpty(reader->lastRule(STORE_9008));
        const Rule* const gift = reader->lastRule(GIFT_1002);
        const bool bought = purchase.progress > 0, stored = store.progress > 0, giftWaits = gift && !claimed(*gift);
        drawOffer(nodes["Button_get"].setVisible(!bought), nodes["Text_qian"], soldOnce(purchase, bought));
        nodes["Image_got"].setVisible(bought);
        nodes["Button_gift"].setGrey(!giftWaits).setDot(giftWaits, -20, -10);

        nodes["Text_num"].setText(store.progress);
        nodes["Text_bubble"].setText(
            g_getStrById(bought ? 3277 /*奖励已存好，点击领取*/ : 3281 /*激活终身卡后，每天存入一…*/));
        nodes["Panel_bubble_text"].setVisible(!bought || stored);
        nodes["Panel_bubble_text_1"].setVisible(bought && !stored);
        nodes["Image_get"].setVisible(!stored);
        nodes["Panel_item_effect"].clear();
        const int64_t item = firstOf(store.award).configid;
        nodes["Image_item"].setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(item)->Icon, ".png"});
        Node& button = nodes["Button_item"].setGrey(!stored);
        if (!bought || !stored) return g_showItemTips(button, item);
        loopEffect(nodes["Panel_item_effect"], ITEM_GLOW);
        button.onTap([this, store] { operate(store); });
    }
};
SCREEN(UIActivityLifetime)
