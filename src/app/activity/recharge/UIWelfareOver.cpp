#include "app/activity/recharge/calendar_fund.h"
#include "app/activity/recharge/sale_page.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "kit/prize.h"
#include "kit/rich_text.h"
#include "tables/text.h"

using activity::BargainFund, activity::BargainFundReward;

static bool isBought(const BargainFund& fund) { return fund.activation == 1; }

static Prize stateOf(const BargainFund& fund, const BargainFundReward& day) {
    return prizeState(day.day <= fund.day, day.status == 1);
}

// The bargain funds: each a tab with a calendar of daily rewards, which its purchase starts.
class UIWelfareOver : public SalePage {
    int64_t selected = gmid;

    static std::vector<BargainFund>& funds() { return ActivityCache->bargainFund.list; }
    static void askForFunds() { send(activity::MSG_ACTIVITY_BARGAINFUND_REQ{}); }

    void uiInit() override {
        drawOn<activity::MSG_ACTIVITY_BARGAINFUND_RESP>();
        on([](const recharge::MSG_RECHARGE_BUY_RESP&) { askForFunds(); });
        askForFunds();
    }

    void drawUI() override {
        auto fund = std::find_if(funds().begin(), funds().end(),
                                 [this](const BargainFund& one) { return one.sinfo.gmid == selected; });
        if (fund == funds().end()) fund = funds().begin();
        nodes["Panel_fund"].setVisible(!funds().empty());
        nodes["Text_none"].setVisible(funds().empty());
        if (!funds().empty()) selected = fund->sinfo.gmid;
        nodes["ListView_title"].fill(funds(), [this](Node& cell, const BargainFund& one) { drawTab(cell, one); });
        if (funds().empty()) return;
        drawNotices(fund->sinfo.inside);
        drawSale(*fund);
        nodes["ListView_1"].fill(fund->reward, [fund = *fund](Node& cell, const BargainFundReward& day) {
            cell["Text_day"].setText(g_getStrById(1093 /*第%s天*/, {day.day}));
            drawPrize(cell, firstAward(day.award), stateOf(fund, day),
                      [gmid = fund.sinfo.gmid, day = day.day] { getReward(gmid, day); });
        });
    }

    void drawTab(Node& cell, const BargainFund& fund) {
        const auto row = ActivityState::getActivityDesp(fund.sinfo.activityid, fund.sinfo.picture);
        const bool open = fund.sinfo.gmid == selected;
        const bool waiting = std::any_of(fund.reward.begin(), fund.reward.end(),
                                         [&](const auto& day) { return stateOf(fund, day) == Prize::Ready; });
        cell["Text_type"].setText(g_str_i188n(fund.sinfo.activityname));
        cell["Image_type"].setPicture(activityIcon(row->Buttonid));
        cell["Panel_select_effect"].clear();
        if (open && row->Effectid > 0) loopEffect(cell["Panel_select_effect"], row->Effectid).setScale(.5f);
        cell["Button_crossing"].setBright(!open).setDot(waiting, -8, -8).onTap([this, gmid = fund.sinfo.gmid] {
            selected = gmid;
            drawUI();
        });
    }

    void drawNotices(int64_t inside) {
        const int64_t first = inside == 1 ? 2008 : 2010;
        setRich(nodes["Text_20"],
                g_getStrById(1752 /*累计可得%s%s*/, {DIAMONDS, g_tab<TAB_local>(first)->s_Describe_cn}));
        setRich(nodes["Text_20_0"],
                g_getStrById(1753 /*立即可得%s%s*/, {DIAMONDS, g_tab<TAB_local>(first + 1)->s_Describe_cn}));
    }

    void drawSale(const BargainFund& fund) {
        Offer offer = offerOfCharge(fund.rechargeid, fund.sinfo.endimte);
        offer.limit = 1;
        offer.bought = isBought(fund);
        drawCalendarFundOffer(nodes, offer);
        nodes["Text_buy_des"].setText(g_getStrById(isBought(fund) ? 2160 /*领取进度*/ : 2159 /*购买倒计时*/));
        Node& number = nodes["Text_buy_num"];
        if (!isBought(fund)) return countdown(number, fund.sinfo.endimte, {.over = 1097 /*已结束*/, .overAlone = true});
        stopCountdown(number);
        number.setText(g_getStrById(1264 /*%s/%s*/, {fund.day, fund.reward.size()}));
    }

    // Works also when the page has been closed before the answer arrives.
    static void getReward(int64_t gmid, int64_t day) {
        g_submit(activity::MSG_ACTIVITY_GETBARGAINFUND_REQ{.index = day, .gmid = gmid},
                 [gmid](const activity::MSG_ACTIVITY_GETBARGAINFUND_RESP& answer) {
                     g_award(answer.award);
                     for (BargainFund& fund : funds())
                         for (BargainFundReward& entry : fund.reward)
                             if (fund.sinfo.gmid == gmid && entry.day == answer.index) entry.status = 1;
                     if (UIBase* page = g_manager->find("UIWelfareOver")) page->drawUI();
                 });
    }
};
SCREEN(UIWelfareOver)
