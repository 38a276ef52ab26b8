#include "app/activity/recharge/fund.h"
#include "app/activity/recharge/sale_page.h"
#include "cache/RechargeCache.h"
#include "cache/TopCompetitionCache.h"
#include "cache/activity_rules.h"
#include "frame/durations.h"
#include "kit/amount.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/rewards.h"
#include "tables/competition.h"
#include "tables/player.h"

namespace {
// What a fund counts, by the `Difference` of its phases.
struct FundKind {
    int64_t difference = 0;
    TextId label = 0, shortToast = 0;
    int64_t picture = 0;
};

constexpr int64_t COIN_FUND = 10491;
constexpr FundKind FUND_KINDS[] = {{10481, 3065 /*通关关卡*/, 3071 /*通关的关卡不足*/, 1},
                                   {10482, 3066 /*无限之塔层数*/, 3072 /*无限之塔的层数不足*/, 2},
                                   {10483, 3064 /*炼狱层数*/, 3070 /*炼狱之塔的层数不足*/, 3},
                                   {10484, 3067 /*玩家等级*/, 3073 /*玩家等级不足*/, 4},
                                   {COIN_FUND, 3068 /*赛季积分*/, 3074 /*赛季积分不足*/, 5}};
}  // namespace

// A growth fund, one phase at a time: a track of steps with a free line and a line for those who buy the phase.
class UIActivityFund : public SalePage {
    std::vector<const TAB_ActivityDescribe*> phases;
    int64_t scrolledTo = 0;  // the phase whose list has been scrolled to its first claimable step

    FundKind kind() const {
        for (const FundKind& one : FUND_KINDS)
            if (one.difference == tab()->Difference) return one;
        return {};
    }

    // The season of 巅峰竞技 is unknown until that opens. The fund begins with it.
    int64_t seasonDay() const { return TopCompetitionCache->openday ? TopCompetitionCache->openday : reader->openday; }

    void uiInit() override {
        nodes["Button_buy"].onTap([this] { toRecharge(); });
        nodes["Button_des"].onTap([this] { g_openRuleText(reader->des); });
        nodes["Button_cost_add"].onTap([this] { toBuyCount(); });
        nodes["Button_go"].onTap([this] {
            if (const Fund fund(reader); !fund.steps.empty()) go(fund.steps.front());
        });
        nodes["Image_pull_bg"].onTap([&list = nodes["Panel_province_show"]] { list.setVisible(!list.visible()); });
        loopEffect(nodes["Panel_open_effect"], SHINE).setScale(.4f);
        on([](const activity::MSG_ACTIVITY_OPERATION_RESP& answer) { g_award(answer.award); });
        phases = openPhases(*reader);
        if (!phases.empty()) gmid = findActivity({phases.back()->Activityid, phases.back()->Photoid})->gmid;
    }

    void changePage(const TAB_ActivityDescribe& phase) {
        nodes["Panel_province_show"].setVisible(false);
        if (const ActivityPtr record = findActivity({phase.Activityid, phase.Photoid})) gmid = record->gmid;
        backendUpdate();
    }

    void drawUI() override {
        const Fund fund(reader);
        drawPhases();
        drawPurchase(fund);
        drawProgress(fund);
        Node& list = nodes["ListView_reward"];
        list.fill(fund.steps,
                  [this, fund](Node& cell, const Rule&, int index) { drawStep(cell, fund, size_t(index)); });
        if (std::exchange(scrolledTo, gmid) == gmid) return;
        const auto first =
            std::find_if(fund.steps.begin(), fund.steps.end(), [&](const Rule& step) { return fund.waits(step); });
        list.after(
            0, [&list, row = first == fund.steps.end() ? 0 : int(first - fund.steps.begin())] { list.showRow(row); });
    }

    void drawPhases() {
        nodes["Panel_list_select"].setVisible(phases.size() > 1);
        nodes["Text_phase"].setText(tab()->s_Name);
        nodes["Image_pull_bg"].setDot(ActivityCache->allAcFundPush(activityid, reader->picture), -5, -5);
        nodes["ListView_province_show"].fill(phases, [this](Node& cell, const TAB_ActivityDescribe* phase) {
            cell["Text_phase_name"].setText(phase->s_Name);
            cell["Image_gou"].setVisible(phase->id == tab()->id);
            cell.setDot(ActivityCache->AcFundPush(phase->Activityid, phase->Photoid), -5, -5);
            cell.onTap([this, phase] { changePage(*phase); });
        });
    }

    void drawPurchase(const Fund& fund) {
        const bool bought = fund.bought();
        const int64_t picture = kind().picture;
        nodes["Image_big_bg"].setPicture({"res/images/UIActivityFund/activityfund_bg_", picture, ".png"});
        nodes["Image_buy_fund"].setPicture(
            {"res/icon/UIActivityFund/activityfund_", bought ? "get_" : "no_get_", picture, ".png"});
        nodes["Image_buy_lock"].setVisible(!bought);
        nodes["Image_fund_bg"].setGrey(!bought);
        nodes["Panel_open_effect"].setVisible(bought);
        nodes["Button_buy"].setVisible(!bought);
        nodes["Text_buy"].setText(g_getStrById(3041 /*购买%s*/, {g_str_i188n(reader->activityname)}));
        nodes["Text_tips"].setText(g_str_i188n(fund.purchase.describe));
        nodes["Panel_no_honor"].setVisible(!bought);
        nodes["Text_num"].setText(reader->parameters.empty() ? 0 : reader->parameters[0]);
        drawHonor(bought ? 0 : firstOf(fund.purchase.award).configid);
    }

    // The title that comes with the purchase, if this item grants one.
    void drawHonor(int64_t item) {
        constexpr int64_t BY_ITEM = 3;
        const auto titles = g_tabSrc<TAB_RoleTitle>(
            [item](const TAB_RoleTitle& title) { return title.u_Rule[0] == BY_ITEM && title.u_Rule[1] == item; });
        const bool granted = g_tab<TAB_Item>(item)->ItemType == IT_TITLE && !titles.empty();
        nodes["Panel_honor"].setVisible(granted);
        if (!granted) return;
        nodes["Image_honor"].setPicture({"res/icon/Honor/honor_", titles[0]->TitlesIcon, ".png"});
        g_showItemTips(nodes["Image_honor"], item);
        nodes["Text_2"].setText(g_getStrById(3040 /*有效期：%s天*/, {titles[0]->Effective}));
    }

    void drawProgress(const Fund& fund) {
        constexpr int64_t LAST_PHASE = 4, USUAL_DAY = 10;
        const bool coins = kind().difference == COIN_FUND;
        if (kind().label) nodes["Text_now"].setText(g_getStrById(kind().label));
        nodes["Text_process_num"].setText(fund.progress());
        nodes["Image_process_bg"].setVisible(!coins);
        nodes["Panel_coin_add"].setVisible(coins);
        nodes["Panel_time"].setVisible(coins);
        if (!coins) return;
        const int64_t day = seasonDay();
        nodes["Text_cost_coin"].setText(captioned(g_getStrById(3068 /*赛季积分*/), fund.progress()));
        nodes["Button_cost_add"].setVisible(fund.missingPoints() > 0 && day > 0 &&
                                            day >= conditionOf(fund.points, coinFund::SOLD_FROM));
        const int64_t daysLeft = g_tab<TAB_StageSeason>(LAST_PHASE)->FinishTime - (day ? day : USUAL_DAY);
        countdown(nodes["Text_time"], g_getAppointTimestamp(59, 59, 23) + daysLeft * DAY,
                  {.text = 3079 /*距离刷新：%s*/});
    }

    void drawStep(Node& cell, const Fund& fund, size_t index) {
        const Rule& step = fund.steps[index];
        const bool done = step.rewardstatus >= Fund::BOTH_TAKEN;
        drawTrack(cell, fund, index);
        drawLine(cell["ListView_good"], step.award, step.rewardstatus >= Fund::FREE_TAKEN, false);
        drawLine(cell["ListView_goods"], step.cost, done, !fund.bought());
        cell["Image_got"].setVisible(done);
        cell["Text_get"].setText(
            g_getStrById(step.rewardstatus == Fund::FREE_TAKEN ? 3077 /*继续领取*/ : 126 /*领取*/));
        Node& button = *cell.role("claim");
        button.name = Words{"Button_get_", index + 1}.text;  // the guide looks for this name
        button.setVisible(!done).setBright(reached(step)).setDot(fund.waits(step), -5, -5);
        button.onTap([this, step] { getReward(step); });
    }

    // Draws this row's piece of the track. Between two dots the track is lit when the first of them is reached.
    static void drawTrack(Node& cell, const Fund& fund, size_t index) {
        const Rule& step = fund.steps[index];
        const auto drawPiece = [](Node& piece, bool there, bool lit) {
            piece.setOpacity(there ? 1 : 0)["LoadingBar_active"].setVisible(lit);
        };
        drawPiece(cell["Image_active_above"], index > 0, index > 0 && reached(fund.steps[index - 1]));
        drawPiece(cell["Image_active_below"], index + 1 < fund.steps.size(), reached(step));
        cell["Text_score"].setText(conditionOf(step));
        cell["Image_be"].setVisible(reached(step));
        cell["Image_dot"].setGrey(!reached(step));
    }

    static void drawLine(Node& list, const std::vector<activity::ActivityReward>& line, bool taken, bool locked) {
        showRewards(list, awardsOf(line), [=](Node& cell, const item::Award&, int) {
            cell["Image_have"].setVisible(taken);
            cell["Image_locked"].setVisible(locked);
        });
    }

    void getReward(const Rule& step) {
        const bool bought = Fund(reader).bought();
        if (!reached(step)) {
            if (kind().shortToast) g_showTipsById(kind().shortToast);
        } else if (step.rewardstatus != Fund::FREE_TAKEN) {
            claim(step, 1, false);
        } else if (bought) {
            operate(step);
        } else {
            toRecharge();
            g_showTipsById(3069 /*请先购买%s*/, {g_str_i188n(reader->activityname)});
        }
    }

    void updateItem(const activity::MSG_ACTIVITY_ONREWARD_RESP& answer) override {
        drawUI();
        const Fund fund(reader);
        const auto answered = [&](const Rule& step) { return step.index == answer.index; };
        if (std::none_of(fund.steps.begin(), fund.steps.end(), answered)) return;
        // The answer to a quick second claim comes while the advert is open.
        if (fund.bought() || RechargeCache->g_isBuyActivityFunc || g_manager->find("UIActivityFundReward"))
            return g_award(answer.award);
        g_openDlgWithName("UIActivityFundReward", DlgManager::_window,
                          {{"gmid", gmid},
                           {"award", std::make_shared<std::vector<item::Award>>(answer.award)},
                           {"goFunc", Fn(bound([this] { toRecharge(); }))}});
    }

    void toRecharge() {
        if (g_manager->find("UIGuildTask") || g_manager->find("UIWeakGuide")) return;
        g_openDlgWithName("UIActivityFundBuy", DlgManager::_window, {{"gmid", gmid}, {"imgIndex", kind().picture}});
    }

    void toBuyCount() {
        const Fund fund(reader);
        const int64_t missing = fund.missingPoints(), price = missing * conditionOf(fund.points, coinFund::PRICE);
        confirm(g_getStrById(3075 /*是否花费%s%s购买%s点积分？*/,
                             {conditionOf(fund.points, coinFund::CURRENCY), price, missing}),
                [this, points = fund.points, missing] { operate(points, {missing}); }, {.rich = true});
    }
};
SCREEN(UIActivityFund)
