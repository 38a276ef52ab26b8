#include "cache/InstanceCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/effect.h"
#include "kit/follow.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/rewards.h"
#include "tables/player.h"

using namespace instance;

static std::string pictureOf(int64_t number) {
    return Words{"res/icon/UIAdventureDaily/ui_adventuredaily_", number, ".png"}.text;
}

// The daily instances, a page for each type. The first page is `_type`, or the one argument that a jump gives.
class UIAdventureDaily : public UIBase {
    const int64_t firstType = _args["_type"].toInt(_args[0].toInt(1));
    int64_t type = 0;  // 0 while no page is open

    Attempts attempts() const { return InstanceCache->attempts(type); }
    int64_t cleared() const { return orEmpty(InstanceCache->getDataByType(type)).difficulty; }

    void onInit() override {
        nodes["Button_tips"].onTap([] { g_openRule(5 /*日常副本*/); });
        nodes["Button_onesweep"].onTap([this] { sweepAll(); });
        drawOn<MSG_INSTANCE_GETINFO_RESP, MSG_INSTANCE_CHALLENGE_RESP, MSG_INSTANCE_AUTOCHALLENGE_RESP>();
        if (!showPage(firstType)) drawUI();
        followGates(nodes["ListView_40"], [this] { drawTabs(); });
    }

    void onExit() override { g_closeDlgWithName("UIWeakGuide"); }

    bool showPage(int64_t wanted) {
        if (const int64_t level = instanceOpenLevel(wanted); g_player.lv < level) {
            g_showTipsById(7 /*%s级开启*/, {level});
            return false;
        }
        g_checkWeakGuideOver(name());
        type = wanted;
        drawUI();
        const double steps = double(within(cleared() - 1, 0, 1000)), rows = double(instancesOf(type).size());
        nodes["ListView_copies"].scrollTo(rows > 0 ? std::min(steps * 185 / rows, 100.) : 0);
        return true;
    }

    void drawUI() override {
        drawTabs();
        const auto rows = instancesOf(type);
        const Attempts today = attempts();
        nodes["Panel_counter"].setVisible(!rows.empty());
        nodes["Text_residuals"].setText(today.left ? Words{g_getStrById(744 /*剩余次数：*/), today.left}
                                                   : Words{g_getStrById(745 /*可购买次数：*/), today.buyable});
        nodes["Button_onesweep"].setBright(cleared() > 0 && today.left + today.buyable > 0);
        if (!rows.empty()) {
            nodes["Image_copies"].setPicture(pictureOf(rows[0]->Icon));
            nodes["Text_title"].setText(rows[0]->s_TypeName);
        }
        nodes["ListView_copies"].fill(rows, [this, rows](Node& cell, const TAB_Instance* row, int index) {
            drawRow(cell, *row, index + 1);
            cell["Image_forward"].setVisible(isRecommended(rows, size_t(index)));
        });
    }

    void drawTabs() {
        nodes["ListView_40"].fill(g_tabSrc<TAB_Instance>([](const TAB_Instance& row) { return row.Difficulty == 1; }),
                                  [this](Node& tab, const TAB_Instance* first) { drawTab(tab, *first); });
    }

    void drawTab(Node& tab, const TAB_Instance& first) {
        const int64_t own = first.Type;
        const bool locked = g_player.lv < instanceOpenLevel(own);
        Node& button = *tab.role("tab");
        button.name = Words{"Button_crossing_", own}.text;
        button.onTap([this, own] { showPage(own); });
        tab["Text_type"].setText(first.s_TypeName);
        tab["Image_type"].setPicture(pictureOf(first.TitleIcon)).setGrey(locked);
        tab["Text_noopen"].setVisible(locked).setText(g_getStrById(7 /*%s级开启*/, {instanceOpenLevel(own)}));
        tab["Image_select"].setVisible(own == type);
        tab["Panel_select_effect"].clear();
        if (own == type) loopEffect(tab["Panel_select_effect"], SELECTED_GLOW);
        const float inset = marlo() ? -35 : -16;
        addReddot(button, [own] { return InstanceCache->reddotAdvDailyIns(own); }, {.dx = inset, .dy = inset});
        lockReddot(button, locked);
    }

    // True for the next level to clear. If the player is too weak for it, true for the last level that he has cleared.
    bool isRecommended(const std::vector<const TAB_Instance*>& rows, size_t index) const {
        const auto isOpen = [&](size_t at) {
            return at < rows.size() && g_player.maxfightpower >= rows[at]->FightValueRecommend;
        };
        const int64_t ahead = rows[index]->Difficulty - cleared();
        return (ahead == 1 && isOpen(index)) || (ahead == 0 && !isOpen(index + 1));
    }

    void drawRow(Node& cell, const TAB_Instance& row, int64_t position) {
        cell["Text_difficulty"].setText(row.s_Name);
        cell["Image_difficulty"].setPicture({"common_", row.DifficultyIcon, ".png"});
        showRewards(cell["ListView_reward"], dropRewards(row.ResDrop));

        const bool open = g_player.maxfightpower >= row.FightValueRecommend, done = cleared() >= row.Difficulty;
        Node& fight = cell.role("challenge")->setVisible(open && !done).onTap([this, &row] { challenge(row); });
        fight.name = Words{"Button_challenge_", position}.text;
        Node& again =
            cell["Button_raiding"].setVisible(open && done).onTap([this, &row] { sweepOnce(row.Difficulty); });
        const Attempts today = attempts();
        for (Node* button : {&fight, &again}) {
            (*button)["Image_coin"].setVisible(!today.left);
            (*button)["Text_price"].setVisible(!today.left).setText(today.price());
        }
        const std::string need = g_getStrById(354 /*战力达到%s开启*/, {row.FightValueRecommend});
        cell["Button_notopen"].setVisible(!open).setBright(false).onTap([need] { g_openTips(need); });
        cell["Text_fight_open"].setVisible(!open).setText(need);
    }

    // These three checks tell the player why he can't.
    bool hasAttempt() const {
        if (attempts().left + attempts().buyable > 0) return true;
        for (const TAB_VipPrivilege& row : g_tabSrc<TAB_VipPrivilege>())
            if (g_getVipCount(BOUGHT_INSTANCES, row.Vip) > g_getVipCount(BOUGHT_INSTANCES, g_player.vipLv)) {
                g_showTipsById(1921 /*次数已用完，贵族%s可购买…*/, {row.Vip});
                return false;
            }
        g_showTipsById(539 /*今日挑战次数已用完*/);
        return false;
    }

    bool canPay(int64_t count) const {
        return holdsOr(Short::Offer, {{Attempts::CURRENCY, attempts().left > 0 ? 0 : attempts().price(count)}});
    }

    bool canSweep() const {
        if (cleared() <= 0) {
            g_showTipsById(1867 /*还没有可以扫荡的难度*/);
            return false;
        }
        return hasAttempt();
    }

    void challenge(const TAB_Instance& row) {
        if (!hasAttempt()) return;
        if (row.Difficulty > cleared() + 1) return g_showTipsById(386 /*现在不能挑战这一关*/);
        if (!canPay(1)) return;
        openScene({{"_type", row.FightGround},
                   {"line_type", MAIN_LINEUP},
                   {"instancetype", row.Type},
                   {"difficulty", row.Difficulty},
                   {"uifrom", name()},
                   {"uifromZOrder", int(DlgManager::_view)},
                   {"uifromParams", Value{{"_type", type}}}});
        delayFunc([this] { close(); });
    }

    void sweepOnce(int64_t difficulty) {
        if (canSweep() && canPay(1)) sweep({.instancetype = type, .difficulty = difficulty, .all = 0});
    }

    void sweepAll() {
        const Attempts today = attempts();
        if (!canSweep() || !canPay(today.buyable)) return;
        confirm(
            g_getStrById(351 /*免费挑战%s次，另有%s次需花…*/,
                         {today.left, today.buyable, Attempts::CURRENCY, today.price(today.buyable)}),
            [this, request = MSG_INSTANCE_AUTOCHALLENGE_REQ{.instancetype = type, .difficulty = cleared(), .all = 1}] {
                sweep(request);
            },
            {.rich = true});
    }

    void sweep(const MSG_INSTANCE_AUTOCHALLENGE_REQ& request) {
        submit(request,
               [this, request](const MSG_INSTANCE_AUTOCHALLENGE_RESP& answer) {
                   if (request.all) showPage(request.instancetype);
                   g_award(answer.award);
               },
               {.costs = true});
    }
};
SCREEN(UIAdventureDaily)
