#include "app/activity/games/game_page.h"
#include "kit/amount.h"
#include "kit/choice.h"
#include "kit/jump.h"
#include "kit/offer.h"
#include "kit/openers.h"
#include "kit/prize.h"
#include "proto/recharge.h"
#include "proto/shop.h"
#include "tables/shop.h"

using namespace activity;

namespace {
// Five wishes. The player chooses and locks them, then claims each as soon as he has enough wish items. An offer
// follows the last one.
class UIActivityNewYear : public GamePage {
    static constexpr size_t WISHES = 5;
    bool known = false;  // the server has told the state since the page opened

    static MSG_ACTIVITY_MAKEWISH_RESP& state() { return ActivityCache->wishData; }
    static bool isLocked() { return state().wishstatus == 1; }
    static int64_t topNeed() { return state().list.empty() ? 0 : state().list.back().needcount; }

    template <class Holds>
    static bool allWishes(Holds holds) {
        return !state().list.empty() && std::all_of(state().list.begin(), state().list.end(), holds);
    }

    static bool allChosen() {
        return allWishes([](const MakeWishData& wish) { return wish.itemid != 0; });
    }

    static bool offerShows() {
        return isLocked() && allWishes([](const MakeWishData& wish) { return wish.status == 1; });
    }

    Offer offer() const { return offerOfCharge(state().activityrecharge, reader->endtime); }
    static void askAgain() { send(MSG_ACTIVITY_MAKEWISH_REQ{}); }

    void uiInit() override {
        nodes["Button_details"].onTap([this] { showRules(49 /*充值奖励*/, true); });
        on([this](const MSG_ACTIVITY_MAKEWISH_RESP&) {
            known = true;
            chooseSingleOptions();
            drawUI();
        });
        on([this](const MSG_ACTIVITY_SETWISH_RESP& answer) {
            for (MakeWishData& wish : state().list)
                if (wish.index == answer.index) {
                    wish.itemid = answer.itemid;
                    wish.itemnum = answer.itemnum;
                }
            drawUI();
        });
        on([](const recharge::MSG_RECHARGE_BUY_RESP&) { askAgain(); });
        drawOn<shop::MSG_SHOP_SIMPLE_BUY_RESP>();
        drawOnHoldings();
        askAgain();
    }

    void chooseSingleOptions() {
        for (const MakeWishData& wish : state().list)
            if (!wish.itemid && wish.list.size() == 1)
                submit(MSG_ACTIVITY_SETWISH_REQ{
                    .index = wish.index, .itemid = wish.list[0].configid, .itemnum = wish.list[0].count});
    }

    void drawUI() override {
        drawHeading(nodes["Text_residuals"], {});
        nodes["Panel_wishes"].setVisible(known);
        if (!known) return;
        const int64_t item = state().itemid, held = heldOf(item);
        nodes["Text_tip"].setText(g_getStrById(1949 /*积攒%s，实现新年的五个心…*/, {itemName(item)}));
        nodes["Text_star"].setText(itemName(item));
        nodes["Text_star_tip"].setText(g_getStrById(1950 /*快速作战可以获得%s*/, {itemName(item)}));
        nodes["Text_num_star"].setText(g_getBigNumString(held));
        nodes["Image_star"].setPicture(iconPath(item));
        g_showItemTips(nodes["Image_puls_star"].setPicture(iconPath(item)), item);
        nodes["LoadingBar_1"].setPercent(std::min(percentOf(held, topNeed()), 100.));
        nodes["Text_progress_num"].setText(progressText(held, topNeed()));
        nodes["Button_loot"].onTap([] { add(); });
        for (size_t n = 1; n <= WISHES; n++)
            if (nodes[{"Panel_reword_", n}].setVisible(n <= state().list.size()).visible())
                drawWish(n, state().list[n - 1]);
        drawWishButton();
    }

    void drawWish(size_t n, const MakeWishData& wish) {
        Node& slot = nodes[{"Panel_reword_", n}];
        const bool ready = isLocked() && heldOf(state().itemid) >= wish.needcount;
        drawPrize(slot, awardOf(wish.itemid, wish.itemnum), prizeState(ready, wish.status == 1),
                  [this, index = wish.index] { getReward(index); });
        slot[{"Panel_item_", n}].setVisible(wish.itemid);
        slot[{"Button_puls_", n}].setVisible(!wish.itemid);
        slot[{"Text_item_name_", n}].setText(wish.des);
        slot[{"Text_num_name_", n}].setText(wish.needcount);
        if (!isLocked())
            slot.onTap([wish] {
                g_openDlgWithName("UIActivityNewYearTip", DlgManager::_border, std::make_shared<MakeWishData>(wish));
            });
    }

    void drawWishButton() {
        const bool bought = state().rechargestatus, over = isLocked() && !offerShows();
        char price[32];
        snprintf(price, sizeof price, "%g", offer().product.price);
        nodes["Image_wish"].setVisible(!isLocked());
        nodes["Image_over"].setVisible(over);
        nodes["Text_buy"].setVisible(offerShows());
        nodes["Text_buy"].setText(bought ? g_getStrById(2106 /*已领取%s钻石*/, {state().buygift})
                                         : g_getStrById(2105 /*￥%s 领取%s钻石*/, {price, state().buygift}));
        nodes["Button_mission"]
            .setGrey(!allChosen() || bought)
            .setBright(!over)
            .onTap([this] { wish(); })
            .setTouchable(!over);
    }

    void getReward(int64_t index) {
        submit(MSG_ACTIVITY_GETWISH_REQ{.index = index}, [](const MSG_ACTIVITY_GETWISH_RESP& answer) {
            g_award(answer.award);
            askAgain();
        });
    }

    void wish() {
        constexpr int64_t WISHED = 150;
        if (offerShows()) return void(state().rechargestatus || buy(offer()));
        if (!allChosen()) return g_showTipsById(2051 /*请先选好全部五个心愿*/);
        const auto locked = [this] {
            playEffect(nodes["Panel_wish_effect"], WISHED);
            drawUI();
        };
        confirm(g_getStrById(2157 /*心愿锁定后不能更改，确定…*/),
                [this, locked] { submit(MSG_ACTIVITY_LOCKWISH_REQ{}, locked); });
    }

    static void add() {
        if (!state().endday) return buyWishItems(state().itemid);
        goToPlace(source::Campaign);
    }

    static void buyWishItems(int64_t item) {
        const List cost = g_tab<TAB_SimpleShop>(item)->u_CostID;
        const int64_t missing = topNeed() - heldOf(item);
        if (divided(g_player.diamond, cost[1]) <= 0) return g_showItemNotEnough(int64_t(cost[0]));
        if (missing <= 0) return g_showTipsById(2166 /*心愿道具已经足够了*/);
        buyForDiamonds(item, missing);
    }
};
SCREEN(UIActivityNewYear)

// The options of one wish. Opened with its MakeWishData.
class UIActivityNewYearTip : public UIBase {
    const MakeWishData wish = *_args.to<MakeWishData>();
    Choice choice{nullptr, true};  // of an item

    void onInit() override {
        choice.choose(wish.itemid);
        choice.may = [this](int64_t) {
            if (wish.list.size() == 1) g_showTipsById(2131 /*这个心愿只有一种选择*/);
            return wish.list.size() != 1;
        };
        nodes["ListView_hero"].fill(wish.list, [this](Node& cell, const ActivityReward& option) {
            showIcon(cell["Panel_heroitem"], itemIcon(option.configid, option.count));
            cell["Text_heroname"].setText(itemName(option.configid));
            choice.add(cell, option.configid);
        });
        nodes["Button_choose"].onTap([this] { choose(); });
    }

    void choose() {
        MSG_ACTIVITY_SETWISH_REQ request{.index = wish.index};
        for (const ActivityReward& option : wish.list)
            if (option.configid == choice.value())
                request = {.index = wish.index, .itemid = option.configid, .itemnum = option.count};
        submit(request, {.hide = true});
    }
};
SCREEN(UIActivityNewYearTip)
SAMPLE(UIActivityNewYearTip,
       std::make_shared<MakeWishData>(MakeWishData{.itemid = SENIOR_SCROLL,
                                                   .list = {{.configid = SENIOR_SCROLL, .count = 5},
                                                            {.configid = SUMMON_CRYSTAL, .count = 1},
                                                            {.configid = DIAMONDS, .count = 500}}}))
}  // namespace
