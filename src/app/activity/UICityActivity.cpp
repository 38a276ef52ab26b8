#include "app/activity/ActBase.h"
#include "app/activity/bar_entries.h"
#include "app/activity/reminders.h"
#include "cache/CompetitionCache.h"
#include "cache/player.h"
#include "kit/effect.h"
#include "platform/paint/color.h"
#include "proto/dimensional.h"
#include "tables/island.h"
#include "tables/source.h"

// The bar over the city: activities along the top, offers down the right edge, and below them the entries that come
// and go with time. It hides while another place is open.
class UICityActivity : public UIBase, public CityActivityBar {
    static constexpr size_t PER_LINE = 5;
    static constexpr float GAP = 10;
    static constexpr int FOLDING = 1;
    struct Cell {
        Node* node;
        const TAB_ActivityDescribe* tabDesp;
        Point initPos;
        bool top;
        std::string clickargs;  // the name of its button, which tells its marker
    };
    std::vector<Cell> cells;
    std::vector<int64_t> reminders;        // those that the timed entries show
    std::vector<int64_t> endtimes;         // at which the dimensional boss is still to be asked for
    int64_t checked = 0;                   // the second of the last look at the clocks
    std::pair<int64_t, int64_t> drawnFor;  // level and VIP level

    void onInit() override {
        nodes["Button_retract_in"].onTap([this] { zoomChargeArea(false); });
        nodes["Button_retract_out"].onTap([this] { zoomChargeArea(true); });
        planBossRequests();
        drawUI();
    }
    void drawUI() override {
        drawnFor = {g_player.lv, g_player.vipLv};
        drawEventsAct();
        initTimeAct();
    }
    void update() override {
        if (!_root.setVisible(!isCovered()).visible()) return;
        if (!g_manager->find("UICity")) g_openDlgWithName("UICity", DlgManager::_view);
        if (drawnFor != std::pair(g_player.lv, g_player.vipLv)) drawUI();
        if (std::exchange(checked, g_server_time) == g_server_time) return;
        if (!g_IsInGuide() && liveReminders(contestStates()) != reminders) initTimeAct();
        requestBoss();
        if (refActEndtime() || CompetitionCache->getActAllHeroOutView()) drawEventsAct();
    }
    bool isCovered() const {
        const auto& layers = g_manager->root.children;
        return std::any_of(g_manager->screens.begin(), g_manager->screens.end(), [&](UIBase* screen) {
            const Node* const layer = screen->root().parent;
            return (layer == layers[DlgManager::_view].get() || layer == layers[DlgManager::_ui].get()) &&
                   screen != this && screen->name() != "UICity" && screen->name() != "UIHookExp" &&
                   !dynamic_cast<ActivityPage*>(screen) && !dynamic_cast<ActivityCategory*>(screen);
        });
    }

    // --- activities and offers ---
    void drawEventsAct() override {
        const BarEntries entries = formatEventsAct();
        Node &row = nodes["ListView_activity"], &column = nodes["ListView_recharge"];
        row.clear(), column.clear(), cells.clear();
        const Arrangement& size = nodes["Panel_activity"].arrangement();
        for (size_t i = 0; i < entries.top.size(); i++)
            addButton(row, entries.top[i], i,
                      {float(PER_LINE - 1 - i % PER_LINE) * (size.width + GAP), -float(i / PER_LINE) * size.height});
        for (size_t i = 0; i < entries.right.size(); i++)
            addButton(column, entries.right[i], i, {0, -float(i) * size.height});
        if (entries.tabnum > 0) {
            nodes["Button_retract_out"].setVisible(false);
            const Size fold = nodes["Panel_retract"].size();
            const float cellsWide = float(std::min(entries.top.size(), PER_LINE)) * (size.width + GAP);
            nodes["Button_retract_in"].setVisible(true).setPosition(fold.width / 2 - cellsWide, fold.height / 2);
        }
        refActEndtime();
    }
    void addButton(Node& list, const BarEntry& entry, size_t place, Point at) {
        const TAB_ActivityDescribe& row = *entry.row;
        const bool top = list.name == "ListView_activity";
        Node& cell = list.add(nodes["Panel_activity"].clone()).setVisible(true).setPosition(at);
        Node& button = *cell.role("button");
        cell.name = Words{"Panel_activity_", row.Activityid}.text;
        button.name = Words{"Panel_activity_", place + 1}.text;
        cells.push_back({&cell, &row, at, top, button.name});

        Node& caption = cell["Text_activity_name"].setText(entry.record ? entry.record->activityname : row.s_Name);
        if (entry.entrance) caption.setColor(hexColor(row.s_ColorId).value_or(Color{}));
        button.setPicture(activityIcon(row.Buttonid)).onTap([entry, top] { openBarEntry(entry, top); });
        if (row.Effectid > 0) loopEffect(cell["Panel_effect_black"], row.Effectid);
        if (row.Activityid == 1011 && row.Photoid == 1)
            button.every(2, [&button, turn = size_t(0)]() mutable {
                static constexpr int PICTURES[] = {48, 49, 19};
                button.setPicture(activityIcon(PICTURES[turn++ % std::size(PICTURES)]));
            });
        addDot(button, entry);
    }
    void addDot(Node& button, const BarEntry& entry) {
        const int64_t kind = entry.row->Activityid;
        const bool untilSeen = entry.record && (kind == 1011 || kind == 1012 || kind == 6001 ||
                                                (kind == 1025 && entry.row->Photoid == 12));
        const bool onceALogin = kind == 1026 && entry.row->Photoid == 3;  // its rule reads the marker of the tap
        const bool single = entry.record && !untilSeen;
        addReddot(
            button,
            [func = entry.func](const RedDot& dot) { return func ? func() : ActivityCache->reddotEachActRewards(dot); },
            {.pushType = untilSeen || onceALogin ? RedDot::Daily : RedDot::Plain,
             .dx = -10,
             .dy = -10,
             .args = single ? Value{{"gmid", entry.record->gmid}} : Value{{"outside", entry.key}}});
    }
    bool refActEndtime() {  // true: a time has run out, and its button may have to go
        bool over = false;
        for (const Cell& cell : cells) {
            if (!cell.top) continue;
            Node& label = (*cell.node)["Text_activity_times"];
            const int64_t end = getActExitTimes(*cell.tabDesp);
            over |= end <= 0 && !label.text().empty();
            if (end > 0) label.setText(g_getTimeLoadString(end).first);
        }
        return over;
    }
    std::string getButtonByActui(std::string_view screen) const override {
        for (const Cell& cell : cells)
            if (cell.tabDesp->s_activity == screen) return cell.clickargs;
        return "";
    }
    // Folded, only the first offer stays.
    void zoomChargeArea(bool unfold) override {
        constexpr double SLIDE = .15;
        nodes["Button_retract_in"].setVisible(unfold), nodes["Button_retract_out"].setVisible(!unfold);
        const float away = nodes["ListView_activity"].size().width;
        for (const Cell& cell : cells) {
            const bool shown = unfold || (!cell.top && cell.initPos.y == 0);
            const Point to = unfold ? cell.initPos : cell.top ? Point{away, cell.initPos.y} : Point{};
            cell.node->stop(FOLDING);
            cell.node->run(together({moveTo(to, SLIDE), fadeTo(shown, SLIDE)}), FOLDING);
            cell.node->role("button")->setTouchable(shown);
            (*cell.node)["Panel_effect_black"].setVisible(shown);
        }
    }

    // --- timed entries ---
    void initTimeAct() {
        constexpr int64_t TIMED = 5, FIRST_COMPANION = 101;
        Node& list = nodes["ListView_sys"];
        list.clear();
        reminders = liveReminders(contestStates());
        for (const TAB_OpenShow& row : g_tabSrc<TAB_OpenShow>()) {
            if (row.Type != TIMED) continue;
            const bool support = row.s_UiName == "UISupportImport", tips = row.s_UiName == "UICityTips";
            if (support && (g_player.lv < row.u_OpenParms[0] || ask("HeartenCache.owns", FIRST_COMPANION).toBool()))
                continue;
            if (tips && reminders.empty()) continue;
            const Node& pattern = nodes["Panel_limit"];
            const float y = float(list.children.size()) * pattern.arrangement().height;
            Node& cell = list.add(pattern.clone()).setVisible(true).setPosition(0, y);
            cell.name = row.s_Icon;
            cell["Text_limit_name"].setText(row.s_Name);
            Node& button = cell["Button_limit"].setPicture({"res/icon/UIActivity/", row.s_Icon, ".png"});
            button.onTap(tips ? Fn([&button] { showArena(button); }) : Fn([&row] { btnLimitsTouch(row); }));
            if (support) addReddot(button, "HeartenCache.redddotSupImportMain", {.dx = -10, .dy = -10});
        }
    }
    static void btnLimitsTouch(const TAB_OpenShow& row) {
        if (const int64_t level = row.u_OpenParms[0]; level > g_player.lv) return g_showTipsById(7, {level});
        g_openDlgWithName(row.s_UiName);
    }
    static void showArena(const Node& button) {
        const std::vector<int64_t> live = liveReminders(contestStates());
        if (!live.empty())
            g_openDlgWithName(
                "UICityTips", DlgManager::_window,
                {{"active", Value::list({live.begin(), live.end()})}, {"pos", {{"y", double(button.centre().y)}}}});
    }

    // The dimensional boss comes and goes on three days of the week.
    void planBossRequests() {
        const auto boss = g_tab<TAB_Island>(3);
        const int weekday = g_FormatUnixTime2Date(g_server_time).weekday;
        endtimes.clear();
        if (!g_is_ios_check && g_player.lv >= boss->OpenLv && g_player.svropenday >= boss->SeverTime &&
            weekday % 2 == 0)
            endtimes = {todayAt(22), todayAt(8)};
    }
    void midnightRefresh() override { planBossRequests(); }
    void requestBoss() {
        for (; !endtimes.empty() && g_server_time >= endtimes.back(); endtimes.pop_back())
            send(dimensional::MSG_DIMENSIONAL_OPEN_REQ{});
    }
};
SCREEN(UICityActivity)
KIND(UICityActivity, Always)
