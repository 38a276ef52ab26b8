#include "app/tasks/task_lists.h"
#include "cache/ArenaCache.h"
#include "cache/MissionCache.h"
#include "cache/player.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "kit/dates.h"
#include "kit/goals.h"
#include "kit/items.h"
#include "kit/jump.h"
#include "kit/layer.h"
#include "kit/popups.h"
#include "kit/share.h"
#include "kit/tabs.h"
#include "tables/task.h"

// Daily tasks, achievements, advanced achievements and the week's calendar. Opens on `selectPage`; the first three
// pages are numbered as their mission types.
class UIDaily : public UIBase {
    static constexpr int64_t CALENDAR = 4, LATER_PAGES_LEVEL = 55;
    const int64_t selectPage = pageIn(_args);
    int64_t group = 0;  // of the advanced achievements; 0: all
    Tabs tabs{nodes, [this](int64_t page) { changeType(page); }, [](int64_t page) { return mayOpen(page); }};

    void onInit() override {
        nodes["Button_daily_4"].setVisible(!g_is_ios_check);
        tabs.select(selectPage);
        addReddot(nodes["Button_daily_1"], [] { return MissionCache->reddotDaily(); }, {.dx = -3, .dy = -3});
        addReddot(nodes["Button_daily_2"], [] { return MissionCache->reddotAchievement(); }, {.dx = -3, .dy = -3});
        addReddot(nodes["Button_daily_3"], [] { return MissionCache->reddotAdvAchievement(); }, {.dx = -3, .dy = -3});
        drawTabs();

        on([this](const mission::MSG_MISSION_GET_LIST_RESP& answer) { listChanged(answer.datatype); });
        on([this](const mission::MSG_MISSION_UPDATE_RESP& push) { listChanged(push.mission.datatype); });
        on([this](const player::MSG_PLAYER_UPDATE_RESP&) {  // it brings the points and the claimed boxes
            if (tabs.page() == DailyMission) drawUI();
        });
    }

    void openedAgain(DlgManager::Layer, const Value& args, int) override { tabs.select(pageIn(args)); }

    static int64_t pageIn(const Value& args) { return std::clamp<int64_t>(args["selectPage"].toInt(1), 1, CALENDAR); }

    static bool isLocked(int64_t page) { return page >= AdvancedMission && g_player.lv < LATER_PAGES_LEVEL; }

    static bool mayOpen(int64_t page) {
        if (isLocked(page)) g_showTipsById(1621 /*%s级开启*/, {LATER_PAGES_LEVEL});
        return !isLocked(page);
    }

    void changeType(int64_t page) {
        if (page == AchievementMission) g_checkWeakGuideOver(name());
        group = 0;
        drawUI();
    }

    void listChanged(int64_t datatype) {
        if (datatype != tabs.page() || datatype == CALENDAR) return;
        group = 0;
        drawUI();
    }

    void drawUI() override {
        for (const char* room : {"Panel_upper_bar", "Panel_lower_bar"})  // above popups, this page covers the main bars
            nodes[room].setVisible(layerOf(*this) <= DlgManager::_ui);
        drawTabs();
        nodes["Panel_daily"].setVisible(tabs.page() == DailyMission);
        nodes["Panel_achievement"].setVisible(tabs.page() == AchievementMission);
        nodes["Panel_break"].setVisible(tabs.page() == AdvancedMission);
        nodes["Panel_activity"].setVisible(tabs.page() == CALENDAR);
        if (tabs.page() == DailyMission) setDailyList();
        if (tabs.page() == AchievementMission) setAchievementList();
        if (tabs.page() == AdvancedMission) {
            setAdvAchievementTitleList();
            updateBreakList();
        }
        if (tabs.page() == CALENDAR) drawWeekPanel();
    }

    void drawTabs() {
        for (int64_t page = 1; page <= CALENDAR; page++) {
            const bool shown = page == tabs.page();
            Node& tab = tabs.button(page).setGrey(isLocked(page) && !shown);
            tab["Text_daily"].setColor(shown ? Color{113, 49, 11} : Color{242, 226, 176});
            if (marlo()) tab["Text_daily"].setStyle(shown ? "tab daily.tab.low" : "tab daily.tab.high");
        }
        lockReddot(nodes["Button_daily_3"], isLocked(AdvancedMission));
    }

    void sunmit(MissionType type, const Goal& goal) {
        if (type != AdvancedMission && g_manager->find("UIWeakGuide")) g_closeWeekGuide();
        submit(mission::MSG_MISSION_GET_REWARD_REQ{.configid = goal.key, .datatype = type},
               [this, type](const mission::MSG_MISSION_GET_REWARD_RESP& answer) {
                   g_award(answer.award);
                   listChanged(type);
               });
    }

    Claim claimAs(MissionType type) {
        return [this, type](const Goal& goal) { sunmit(type, goal); };
    }

    template <class Table>
    static Claim goTo() {
        return [](const Goal& goal) { goToPlace(g_tab<Table>(goal.key)->Jumpid); };
    }

    void setDailyList() {
        nodes["ListView_list"].fill(dailyGoals(), [this](Node& row, const Goal& goal) {
            drawGoal(row, goal, claimAs(DailyMission), goTo<TAB_DailyMission>());
        });
        const std::vector<Goal> boxes = activityBoxes();
        BoxLook look{.preview = [](const Goal& box) { g_openRewardBox(box.rewards); }};
        for (const Goal& box : boxes) look.places.push_back(float(std::min<int64_t>(box.need, 100)));
        const auto open = [this](const Goal& box) {
            submit(mission::MSG_MISSION_DAY_ENLIVEN_REQ{.configid = box.key},
                   [this](const mission::MSG_MISSION_DAY_ENLIVEN_RESP& answer) {
                       g_award(answer.award);
                       listChanged(DailyMission);
                   });
        };
        drawBoxes(*this, boxes, open, look);
    }

    void setAchievementList() {
        nodes["ListView_achievement"].fill(achievementGoals(), [this](Node& row, const Goal& goal, int index) {
            drawGoal(row, goal, claimAs(AchievementMission), goTo<TAB_Achievement>());
            if (!g_tab<TAB_Achievement>(goal.key)->Jumpid) row["Button_go"].setVisible(false);  // reached by waiting
            row.role("claim")->name = Words{"Button_submit_", index + 1}.text;  // for the guide's finger
        });
    }

    void setAdvAchievementTitleList() {
        static constexpr TextId TITLES[] = {1312 /*全部*/, 1588 /*竞技*/, 1589 /*玩法*/, 1590 /*收集*/};
        std::vector<std::pair<int64_t, std::vector<Goal>>> groups;
        for (int64_t number = 0; number <= 3; number++)
            if (auto goals = advancedGoals(number); number == 0 || !goals.empty())
                groups.emplace_back(number, std::move(goals));
        nodes["ListView_title"].fill(std::move(groups), [this](Node& entry, const auto& numbered) {
            const auto& [number, goals] = numbered;
            const int64_t claimed = std::count_if(goals.begin(), goals.end(), [](auto& goal) { return goal.claimed; });
            entry["Text_title"].setText(g_getStrById(TITLES[number]));
            entry["Image_expbg"].setPicture({"ui_daily_", number + 1, ".png"});
            entry["Text_sp_pro"].setText({claimed, "/", goals.size()});
            entry["LoadingBar_sp_pro"].setPercent(percentOf(claimed, int64_t(goals.size())));
            entry["Image_choice"].setVisible(number == group);
            if (marlo()) entry["Image_choice_circle"].setVisible(number == group);
            entry.onTap([this, chosen = number] {
                group = chosen;
                drawUI();
                nodes["ListView_break"].scrollTo(0);
            });
        });
    }

    void updateBreakList() {
        nodes["ListView_break"].fill(advancedGoals(group), [this](Node& row, const Goal& goal) {
            const auto achievement = g_tab<TAB_AdvAchievement>(goal.key);
            drawGoal(row, goal, claimAs(AdvancedMission));
            row["Text_des"].setText(achievement->s_Des);
            Node& share = row["Image_share"].setVisible(goal.claimed);
            share.onTap([&share, words = g_getStrById(achievement->Share, {goal.text}), id = goal.key] {
                shareToChat(ShareText, Words{words, "|", id}.text, &share);
            });
        });
    }

    void drawWeekPanel() {
        const auto week = calendarWeek(ArenaCache->starTime);
        const int today = g_FormatUnixTime2Date(g_server_time).weekday;
        nodes["ListView_week"].fill(
            std::vector(week.begin(), week.end()), [=, this](Node& day, auto& entries, int index) {
                const bool isToday = index + 1 == today;
                const Color ink = isToday ? Color{175, 78, 0} : Color{110, 100, 88};
                day["Image_select"].setVisible(isToday);
                day["Text_one"].setColor(ink).setText(dayText(g_server_time + (index + 1 - today) * DAY));
                day["Text_two"].setColor(ink).setText(g_getStrById(1332 /*周一*/ + index));
                drawEntries(day["ListView_content"], entries, ink);
            });
    }

    // The more entries share a day, the narrower is the pattern that they are copied from.
    void drawEntries(Node& holder, const std::vector<int64_t>& entries, Color ink) {
        static const char* const patterns[] = {"southern", "union", "league", "alliance"};
        holder.clear();
        for (const int64_t id : entries) {
            const char* const pattern = patterns[std::min<size_t>(entries.size(), 4) - 1];
            Node& entry = holder.add(nodes["Panel_patterns"][{"Image_", pattern}].clone());
            entry.name = Words{"Image_entry_", id}.text;
            entry[{"Text_", pattern}].setText(g_tab<TAB_ActivityCalendar>(id)->s_AcName).setColor(ink);
            entry.onTap([id] { g_openDlgWithName("UIDailyDetails", DlgManager::_ui, {{"_type", id}}); });
        }
    }
};
SCREEN(UIDaily)
KIND(UIDaily, OfScene)
