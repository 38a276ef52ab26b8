#include "app/summon/pools.h"
#include "app/summon/reveal.h"
#include "frame/frame.h"
#include "kit/celebrate.h"
#include "kit/effect.h"
#include "tables/quality.h"

// The marlo edition's list of the heroes of a pull, opened with the arguments of the reveal before it.
class UIObtainNew : public UIBase {
    const HeroIds heroconfigIds = heroIdsOf(_args["heroconfigIds"]);
    const int64_t callType = _args["callType"].toInt(Gift);
    const int64_t callIndex = _args["callIndex"].toInt();
    const bool pulled = callType == SingleCall || callType == TenCall;
    const bool ten = pulled ? callType == TenCall : heroconfigIds.size() > 1;

    void onInit() override {
        nodes["Button_sure"].onTap([this] { closeUI(); });
        nodes["Button_again"].setVisible(pulled).onTap([this] { again(); });
        nodes["Text_again"]
            .setText(g_getStrById(119 /*再抽%s次*/, {ten ? 10 : 1}))
            .setPicture(ten ? "ui_obtainnew_4.png" : "ui_obtainnew_3.png");
        nodes["Image_cost_bg"].setPicture(ten ? "ui_obtainnew_2.png" : "ui_obtainnew_1.png");
        dealCards(nodes[ten ? "Panel_ten" : "Panel_one"].setVisible(true));
        drawUI();
        celebrate(nodes);
    }

    void drawUI() override {
        const bool priced = pulled && callIndex >= NormalPool && callIndex <= FriendPool;
        nodes["Panel_cost"].setVisible(priced);
        if (priced) drawAgainCost(nodes["Panel_cost"], callIndex, ten);
    }

    void dealCards(Node& table) {
        constexpr int64_t CARD_GLOW = 3;
        int number = 0;
        for (const int64_t hero : heroconfigIds) {
            if (++number > (ten ? 10 : 1)) return;
            Node& card = dealCard(table[{"Panel_place_", number}], {"Panel_card_", number}, hero);
            const int64_t quality = g_tab<TAB_Item>(hero)->Quality;
            if (quality != ORANGE_QUALITY && quality != RED_QUALITY) continue;
            Node& glow = card["Panel_card_effect"];
            loopEffect(glow, CARD_GLOW, quality == ORANGE_QUALITY ? "animation_1" : "animation_2");
            if (ten) layBeneath(table, glow);
        }
    }

    void again() {
        if (g_manager->refusesBlindTap()) return;  // pullAgain would refuse to pay, and the result would close unread
        g_closeDlgWithName("UICallShow");
        pullAgain(ten);
        close();
    }

    void closeUI() override {
        g_closeDlgWithName("UICallShow");
        close();
    }
};
SAMPLE(UIObtainNew, {{"heroconfigIds", samplePull()}, {"callType", TenCall}, {"callIndex", SeniorPool}})
SCREEN(UIObtainNew)
