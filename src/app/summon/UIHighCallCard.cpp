#include "frame/frame.h"
#include "kit/goods.h"
#include "kit/items.h"
#include "proto/prophet.h"
#include "tables/summon.h"

// Five cards, each with its own price in the item of the first. The server decides whether a draw is paid for.
class UIHighCallCard : public UIBase {
    static constexpr int CARDS = 5;
    int64_t chosen = 0;

    void onInit() override {
        for (int card = 1; card <= CARDS; card++)
            nodes[{"Panel_card_", card}].onTap([this, card] {
                chosen = card;
                drawUI();
            });
        nodes["Button_call"].onTap([this] { drawCard(); });
        drawUI();
    }

    void drawUI() override {
        const int64_t item = g_tab<TAB_ProphetCards>(1)->u_Demand[0];
        for (int number = 1; number <= CARDS; number++) {
            Node& card = nodes[{"Panel_card_", number}];
            card["Image_select"].setVisible(number == chosen);
            card["Image_cost_icon"].setPicture({"res/icon/Item/item_", item, ".png"});
            card["Text_cost_icon_num"].setText(int64_t(g_tab<TAB_ProphetCards>(number)->u_Demand[1]));
        }
        drawHeld(nodes["Image_money"], nodes["Text_cost_num"], item);
    }

    void drawCard() {
        if (!chosen) return g_showTipsById(646 /*请先选择其中一个*/);
        submit(prophet::MSG_PROPHET_CARDS_REQ{.configid = chosen},
               [this](const prophet::MSG_PROPHET_CARDS_RESP& answer) {
                   drawUI();
                   g_award(answer.award);
               },
               {.alone = true, .costs = true});
    }
};
SCREEN(UIHighCallCard)
