// The pages that list an activity's rules: races, recharge steps, level gifts and their like.
#include "app/activity/ActBase.h"
#include "cache/RechargeCache.h"
#include "kit/amount.h"
#include "kit/popups.h"
#include "proto/ranking.h"

namespace {
// A list of goals: open ones first, then claimed ones, both sorted by `index`.
class GoalPage : public ActBase {
public:
    struct Look {
        int64_t banner = 0;   // its picture
        RuleId rules = 0;     // behind the help button
        int64_t ranking = 0;  // the ranking of a race; 0: no race
    };

    explicit GoalPage(Look look) : look(look) {}

protected:
    virtual RuleId rulesId() const { return look.rules; }  // 0: no help button

    virtual std::vector<Goal> goals() {
        std::vector<Goal> all = goalsOf(reader->rule);
        if (!look.ranking)  // show the full progress, also beyond the goal
            for (Goal& goal : all)
                goal.progress =
                    g_getStrById(1108 /*(%s/%s)*/, {g_getBigNumString(goal.have), g_getBigNumString(goal.need)});
        std::sort(all.begin(), all.end(), g_sort_table_min(&Goal::claimed, &Goal::key));
        return all;
    }

    virtual void drawTime(Node& label) { countdown(label, reader->endtime, {.text = 1405 /*剩余时间：%s*/}); }
    virtual void drawRow(Node&, const Goal&) {}
    virtual Claim goTo() { return goToGoal(); }

    void uiInit() override {
        nodes["Image_activity_show"].setPicture(bannerPath(look.banner));
        nodes["Button_tips"].onTap([this] { showRules(rulesId()); });
    }

    void drawUI() override {
        nodes["Text_title"].setText(reader->activityname);
        nodes["Text_des"].setText(splitText(reader->des, "|")[0]);
        nodes["Button_tips"].setVisible(rulesId());
        drawTime(nodes["Text_residuals"]);
        drawGoals(*this, goals(), claimGoal(), goTo(), [this](Node& row, const Goal& goal) { drawRow(row, goal); });
    }

    const Look look;
};

// Claimable steps first, claimed ones last.
class RallyPage : public GoalPage {
    using GoalPage::GoalPage;
    std::vector<Goal> goals() override { return byState(GoalPage::goals()); }
};

// These goals advance with time alone, so there is no button that leads to them.
class SignPage : public GoalPage {
    using GoalPage::GoalPage;

    void drawRow(Node& row, const Goal& goal) override {
        row["Button_go"].setVisible(false);
        row["Button_get"].setVisible(!goal.claimed);
        if (!goal.reached()) row["Button_get"].onTap(nullptr);
    }
};

// A page without a countdown.
class DaysPage : public GoalPage {
    using GoalPage::GoalPage;
    RuleId rulesId() const override { return reader->picture == 1 ? 48 /*累计充值*/ : 49 /*充值奖励*/; }
    void drawTime(Node&) override { nodes["Panel_residuals"].setVisible(false); }
};

// A row that is claimed keeps its place while the page is open.
class RechargePage : public GoalPage {
    std::map<int64_t, size_t> places;

    RuleId rulesId() const override {
        return activityid == activities::DailyRecharge ? 49 /*充值奖励*/ : 48 /*累计充值*/;
    }

    void drawTime(Node& label) override {
        if (activityid == activities::DailyRecharge)
            label.setText(g_getStrById(1679 /*每日0点刷新*/));
        else
            GoalPage::drawTime(label);
    }

protected:
    std::vector<Goal> goals() override {
        std::vector<Goal> all = GoalPage::goals();
        for (const Goal& goal : all) places.emplace(goal.key, places.size());
        std::sort(all.begin(), all.end(), [this](auto& a, auto& b) { return places[a.key] < places[b.key]; });
        return all;
    }

public:
    using GoalPage::GoalPage;
};

// Some of its rules are settings of the page, not goals.
class PrivilegePage : public RechargePage {
    using RechargePage::RechargePage;

    void uiInit() override {
        GoalPage::uiInit();
        nodes["Button_tips"].onTap([this] { showRules(49 /*充值奖励*/, true); });
    }

    std::vector<Goal> goals() override {
        std::vector<Goal> shown;
        for (const Goal& goal : RechargePage::goals())
            if (const int64_t type = reader->ruleAt(goal.key)->ruletype; type != VIP_4012 && type != SETTING_9015)
                shown.push_back(goal);
        return shown;
    }
};

// Level gifts, of which the whole server has only so many. Below them stands an advert for the quick-battle privilege.
class LevelPage : public GoalPage {
    using GoalPage::GoalPage;
    int64_t giftsLeft(const Goal& goal) const { return copiesLeft(orEmpty(reader->ruleAt(goal.key))); }

    std::vector<Goal> goals() override {
        std::vector<Goal> all = GoalPage::goals();
        for (Goal& goal : all) {
            goal.text += progressNote(goal.have, goal.need);
            goal.progress = g_getStrById(1700 /*剩余数量：%s*/, {giftsLeft(goal)});
        }
        return all;
    }

    void drawRow(Node& row, const Goal& goal) override {
        if (goal.claimed || giftsLeft(goal)) return;
        row["Button_go"].setVisible(false);
        row["Button_get"].setVisible(true).setGrey(true).onTap(nullptr);
    }

    void drawTime(Node& label) override {
        if (reader->activitytype == 1)
            label.setText(g_getStrById(1405 /*剩余时间：%s*/, {g_getStrById(1920 /*永久*/)}));
        else
            GoalPage::drawTime(label);
    }

    void drawUI() override {
        GoalPage::drawUI();
        const bool active = hasQuickBattles();
        nodes["Panel_privilege"].setVisible(true);
        nodes["Button_4_0"].setGrey(!active);
        nodes["Text_fastfight_click"].setText(g_getStrById(active ? 690 /*已激活*/ : 1378 /*未激活*/));
        for (const char* button : {"Button_4", "Button_4_0"}) nodes[button].onTap([this] { openPrivileges(); });
    }

    static bool hasQuickBattles() {
        constexpr int64_t QUICK_BATTLE = 2;
        for (const GiftPack& pack : RechargeCache->giftlist)
            for (const TAB_ActivityChargegift& row : g_tabSrc<TAB_ActivityChargegift>())
                if (row.privilegeType == QUICK_BATTLE && row.giftid == pack.giftid)
                    return pack.buycount > 0 && pack.buycount >= pack.buymax;
        return false;
    }

    void openPrivileges() {
        const Value args{{"selectPage", 4}, {"aviewbase", aviewbase}};
        g_closeActivityView();
        g_openDlgWithName("UIRechargeTitle", DlgManager::_ui, args, ABOVE_ALL);
    }
};

// Players gather points and are ranked by them.
class RacePage : public GoalPage {
    using GoalPage::GoalPage;
    static constexpr int64_t GOLD_RACE = 14, RISK_RACE = 19, RANKING_GATE = 24;
    using Ranking = ranking::MSG_RANKING_INFO_RESP;
    std::shared_ptr<Ranking> rankreader = std::make_shared<Ranking>();

    void uiInit() override {
        GoalPage::uiInit();
        nodes["Panel_race"].setVisible(true);
        nodes["Button_rank"].setVisible(!g_is_ios_check || look.ranking != RISK_RACE).onTap([this] {
            if (g_checkFuncOpen(RANKING_GATE))
                g_openDlgWithName("UIActivityTitleGoldRank", DlgManager::_window, {{"rankType", look.ranking}});
        });
        nodes["Button_rewards"].onTap([this] {
            g_openDlgWithName("UIActivityTitleGoldReward", DlgManager::_window,
                              {{"rank", std::make_shared<std::vector<Rule>>(reader->rank)}, {"reader", rankreader}});
        });
        on([this](const Ranking& answer) { *rankreader = answer; });
    }

    void backendUpdate() override {
        GoalPage::backendUpdate();
        send(ranking::MSG_RANKING_INFO_REQ{.rank = look.ranking});  // the player's points may have changed
    }

    void drawTime(Node& label) override {
        countdown(label, reader->endtime, {.text = 1405 /*剩余时间：%s*/, .over = 1841 /*活动已结束*/});
    }

    Claim goTo() override {
        return look.ranking == GOLD_RACE ? Claim([](const Goal&) { g_openDlgWithName("UIGold"); }) : goToGoal();
    }
};
}  // namespace

SCREEN_AS(RallyPage, "UIActivityTitleRally", {.banner = 1, .rules = 43 /*活动说明*/})
LAYOUT(UIActivityTitleSign, "UIActivityTitleRally")
SCREEN_AS(SignPage, "UIActivityTitleSign", {.banner = 6, .rules = 43 /*活动说明*/})
LAYOUT(UIActivityTitleHaoCum, "UIActivityTitleRally")
SCREEN_AS(DaysPage, "UIActivityTitleHaoCum", {.banner = 5})
LAYOUT(UIActivityTitleCumRecharge, "UIActivityTitleRally")
SCREEN_AS(RechargePage, "UIActivityTitleCumRecharge", {.banner = 12})
LAYOUT(UIActivityTitlePrivilege, "UIActivityTitleRally")
SCREEN_AS(PrivilegePage, "UIActivityTitlePrivilege", {.banner = 32})
LAYOUT(UIActivityTitleLv, "UIActivityTitleRally")
SCREEN_AS(LevelPage, "UIActivityTitleLv", {.banner = 20})
LAYOUT(UIActivityTitleGold, "UIActivityTitleRally")
SCREEN_AS(RacePage, "UIActivityTitleGold", {.banner = 3, .ranking = 14})
LAYOUT(UIActivityTitleExp, "UIActivityTitleRally")
SCREEN_AS(RacePage, "UIActivityTitleExp", {.banner = 4, .ranking = 17})
LAYOUT(UIActivityTitleSpeed, "UIActivityTitleRally")
SCREEN_AS(RacePage, "UIActivityTitleSpeed", {.banner = 2, .ranking = 18})
LAYOUT(UIActivityTitleRisk, "UIActivityTitleRally")
SCREEN_AS(RacePage, "UIActivityTitleRisk", {.banner = 2, .ranking = 19})
LAYOUT(UIActivityTitleMaze, "UIActivityTitleRally")
SCREEN_AS(RacePage, "UIActivityTitleMaze", {.banner = 2, .ranking = 20})
