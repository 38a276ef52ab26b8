// The battle pass: missions bring points, and the server grants the rewards of each level by itself. A level's `cost`
// holds its premium rewards: it is no price.
#include "app/activity/gifts/offer_page.h"
#include "cache/activity_rules.h"
#include "kit/amount.h"
#include "kit/celebrate.h"
#include "kit/icon.h"
#include "kit/tabs.h"

namespace {
constexpr int64_t POINTS_A_LEVEL = 1000, LAST_LEVEL = 40;
constexpr int POPUP_Z = 9999;
enum Missions : int64_t { Daily = 1, Weekly, Seasonal };

bool isLevel(const Rule& rule) {
    return rule.ruletype == RULE_1040 && !conditionOf(rule, battlePass::GROUP) &&
           !conditionOf(rule, battlePass::HIDDEN);
}

bool isMilestone(const Rule& level) { return level.cost.size() == 2; }
int64_t levelOf(const Rule& level) { return conditionOf(level) / POINTS_A_LEVEL; }

std::vector<Rule> missionsOf(const ActivityRecord& pass, int64_t group) {
    const auto belongs = [group](const Rule& rule) {
        if (group != Seasonal) return conditionOf(rule, battlePass::GROUP) == group;
        return !conditionOf(rule, battlePass::GROUP) && rule.ruletype != RULE_1040 && rule.ruletype != RULE_1035;
    };
    return sortedRules(rulesWhere(pass, belongs),
                       [](const Rule& rule) { return std::pair(!claimable(rule), rule.rewardstatus); });
}

Rule unlockRuleOf(const ActivityRecord& pass) {
    const auto rules = rulesWhere(
        pass, [](const Rule& rule) { return rule.ruletype == RULE_1035 && !conditionOf(rule, battlePass::GROUP); });
    return rules.empty() ? Rule() : rules.back();
}

int64_t weekEnd(int64_t start) {
    const Date first = g_FormatUnixTime2Date(start);
    const int64_t weeks = std::clamp<int64_t>(daysBetween(start, g_server_time) / 7 + 1, 0, 10000);
    return g_getAppointTimestamp(0, 0, int(weeks * 7 * 24), first.day, first.month, first.year);
}

// `family` has the plain medal as picture 1, the golden one as 2.
void drawMedal(Node& medal, const char* family, Node& label, int64_t level, bool unlocked) {
    constexpr Color BLUE{190, 228, 255}, GOLD{255, 226, 122};
    medal.setPicture({"res/icon/UIActivity/", family, unlocked ? 2 : 1, ".png"});
    label.setText(level).setColor(unlocked ? GOLD : BLUE);
}

// The levels with their rewards, and the missions in three groups.
class UIActivityWar : public SalePage {
    enum Page { Rewards = 1, Tasks };
    Tabs pages{nodes["Panel_pages"], [this](int64_t page) { drawPage(page); }};
    Tabs groups{nodes["Panel_groups"], [this](int64_t group) { drawMissions(group); }};
    Node& levelList = nodes["ListView_reward"];
    std::vector<Rule> levels;
    int64_t points = 0;
    bool unlocked = false;
    bool scrolled = false;            // since the levels were drawn: the panel then follows the visible rows
    const Rule* milestone = nullptr;  // the one of `levels` that the panel shows
    bool premiumTeased = false;       // the panel has already shown one premium reward without a lock
    std::optional<std::vector<item::Award>> grant;

    void uiInit() override {
        nodes["Button_tips"].onTap([this] { showRules(66 /*次元战令*/); });
        nodes["Button_unlock"].onTap([this] {
            g_openDlgWithName("UIActivityWarBuy", DlgManager::_window, {{"gmid", gmid}}, POPUP_Z);
        });
        levelList.onMoved([this] { scrolled = true; });
        on([this](const activity::MSG_ACTIVITY_ONREWARD_RESP& answer) {
            if (answer.gmid != 0) return;
            if (!grant) grant.emplace();
            grant->insert(grant->end(), answer.award.begin(), answer.award.end());
        });
    }

    void update() override {
        if (scrolled) followScrolling();
        if (!grant || g_manager->find("UIReward") || g_manager->find("UIActivityWarUp")) return;
        const auto award = std::make_shared<std::vector<item::Award>>(*std::exchange(grant, std::nullopt));
        if (levels.empty()) return;
        g_openDlgWithName("UIActivityWarUp", DlgManager::_window,
                          {{"award", award}, {"level", points / POINTS_A_LEVEL}, {"unlocked", unlocked}}, POPUP_Z);
    }

    void drawUI() override {
        milestone = nullptr;
        levels = rulesWhere(*reader, isLevel);
        points = levels.empty() ? 0 : levels.front().progress;
        for (const Rule& level : levels)
            if (reached(level)) points = level.progress;
        unlocked = reached(unlockRuleOf(*reader));
        drawHeading();
        pages.select(std::max<int64_t>(Rewards, pages.page()));
        drawDots();
    }

    void drawHeading() {
        const int64_t within = points % POINTS_A_LEVEL;
        nodes["Text_risk_medal_num"].setText(g_getStrById(1264 /*%s/%s*/, {within, POINTS_A_LEVEL}));
        nodes["LoadingBar_medal_value"].setPercent(100. * double(within) / POINTS_A_LEVEL);
        nodes["Text_activity_time"].setText(datesText());
        nodes["Button_unlock"].setVisible(!unlocked);
        nodes["Image_buy_lock"].setVisible(!unlocked);
        drawMedal(nodes["Image_medal"], "activity_war_lv_", nodes["BitmapFontLabel_medal_lv"], points / POINTS_A_LEVEL,
                  unlocked);
    }

    void drawDots() {
        bool any = false;
        for (const int64_t group : {Daily, Weekly, Seasonal}) {
            const bool waits = anyClaimable(goalsOf(missionsOf(*reader, group)));
            groups.button(group).setDot(waits, -10, -10);
            any |= waits;
        }
        pages.button(Tasks).setDot(any, -5, -7);
    }

    void drawPage(int64_t page) {
        nodes["Panel_reward_show"].setVisible(page == Rewards);
        nodes["Panel_mission"].setVisible(page == Tasks);
        if (page == Rewards)
            drawLevels();
        else
            groups.select(std::max<int64_t>(Daily, groups.page()));
    }

    // --- rewards ---
    void drawLevels() {
        levelList.fill(levels, [this](Node& row, const Rule& level) { drawLevel(row, level); });
        const auto next = std::find_if_not(levels.begin(), levels.end(), claimed);
        if (!levels.empty()) levelList.showRow(int(std::min(next, levels.end() - 1) - levels.begin()));

        size_t base = 0;
        for (size_t i = 0; i < levels.size(); i++)
            if (isMilestone(levels[i]) && claimed(levels[i])) base = i;
        milestone = nullptr;
        premiumTeased = scrolled = false;
        drawMilestone(base);
    }

    void drawLevel(Node& row, const Rule& level) const {
        const bool beyond = levelOf(level) > LAST_LEVEL;
        row[beyond ? "Panel_nomel" : "Panel_max"].setVisible(false);
        Node& panel = row[beyond ? "Panel_max" : "Panel_nomel"].setVisible(true);
        panel["Text_lv"].setText(beyond ? Words{LAST_LEVEL, "+"} : Words(levelOf(level)));
        drawRewards(panel, level);
    }

    void drawRewards(Node& panel, const Rule& level, bool teases = false) const {
        const bool received = claimed(level), premiumReceived = received && unlocked;
        showRewards(panel["ListView_nomel_reward"], awardsOf(level.award), [=](Node& cell, const item::Award&, int) {
            cell["Image_get"].setVisible(received);
            cell["Image_lock"].setVisible(!received);
        });
        showRewards(panel["ListView_high_reward"], awardsOf(level.cost), [=](Node& cell, const item::Award&, int i) {
            cell["Image_get"].setVisible(premiumReceived);
            cell["Image_lock"].setVisible(!received && !(teases && i == 0));
        });
    }

    // The first milestone from `base` on that isn't claimed yet, or the last of all.
    const Rule* nextMilestone(size_t base) const {
        const Rule* last = nullptr;
        for (size_t i = 0; i < levels.size(); i++) {
            if (!isMilestone(levels[i])) continue;
            last = &levels[i];
            if (i >= base && i > 0 && !claimed(*last)) break;
        }
        return last;
    }

    void drawMilestone(size_t base) {
        const Rule* const next = nextMilestone(base);
        Node& panel = nodes["Panel_my"].setVisible(next != nullptr);
        if (std::exchange(milestone, next) == next || !next) return;
        panel["Text_lv"].setText(levelOf(*next));
        drawRewards(panel, *next, unlocked && !claimed(*next) && !std::exchange(premiumTeased, true));
    }

    void followScrolling() {
        int lowest = levelList.cells() - 1;
        while (lowest > 0 && !levelList.cell(lowest)) lowest--;
        for (size_t i = size_t(std::max(0, lowest - 1)); i < levels.size(); i++)
            if (isMilestone(levels[i])) return drawMilestone(i);
    }

    // --- missions ---
    void drawMissions(int64_t group) {
        const int64_t end = group == Daily    ? nextMidnight()
                            : group == Weekly ? weekEnd(reader->starttime)
                                              : reader->endtime;
        countdown(nodes["Text_last_time"], end, {.ended = [this] { drawUI(); }});
        nodes["ListView_mission_reward"].fill(missionsOf(*reader, group),
                                              [this](Node& row, const Rule& mission) { drawMission(row, mission); });
    }

    void drawMission(Node& row, const Rule& mission) {
        const std::vector<std::string_view> texts = splitText(mission.describe, "|");
        const std::string progress = progressNote(mission.progress, conditionOf(mission));
        row["Text_mission"].setText(texts.front());
        row["Text_mission_des"].setText({texts.size() > 1 ? texts[1] : "", progress});
        const item::Award reward = firstAward(mission.award);
        showIcon(row["Panel_mission_item"], itemIcon(reward));
        g_showItemTips(row["Panel_mission_item"], reward.configid);
        drawGoal(row, goalOf(mission), claimGoal(), goToGoal());
    }
};

// Sells the premium rewards.
class UIActivityWarBuy : public SalePage {
    void uiInit() override {
        on([this](const activity::MSG_ACTIVITY_ONREWARD_RESP&) { close(); });
    }

    void drawUI() override {
        const Rule unlock = unlockRuleOf(*reader);
        showRewards(nodes["ListView_reward"], awardsOf(unlock.award));
        drawOffer(nodes["Button_buy"], nodes["Text_buy"], soldOnce(unlock, reached(unlock)));
    }
};

// Opened with the grant's `award`, the `level` and `unlocked`.
class UIActivityWarUp : public UIBase {
    void onInit() override {
        const bool unlocked = _args["unlocked"].toBool();
        celebrate(nodes);
        nodes["Image_lv_up"].setPicture("res/icon/UIActivity/activity_war_get_2.png");
        drawMedal(nodes["Image_cap"], "activity_war_up_", nodes["BitmapFontLabel_lv"], _args["level"].toInt(),
                  unlocked);
        nodes["Text_des_1"].setVisible(!unlocked);
        showRewards(nodes["ListView_goods"], rewardsOf(_args));
        nodes["Button_sure"].onTap([this] { close(); });
    }
};
}  // namespace

SCREEN(UIActivityWar)
SAMPLE(UIActivityWarBuy, {{"gmid", 102901}})
SCREEN(UIActivityWarBuy)
SAMPLE(UIActivityWarUp,
       {{"award", Value::list({{{"configid", SENIOR_SCROLL}, {"count", 2}}, {{"configid", DIAMONDS}, {"count", 50}}})},
        {"level", 5},
        {"unlocked", false}})
SCREEN(UIActivityWarUp)
