#include "app/activity/ActBase.h"
#include "app/activity/bar_entries.h"
#include "app/activity/reminders.h"
#include "cache/CompetitionCache.h"
#include "cache/HeartenCache.h"
#include "cache/companions.h"
#include "cache/player.h"
#include "kit/effect.h"
#include "kit/town_view.h"
#include "platform/paint/color.h"
#include "proto/recharge.h"
#include "tables/source.h"

// The bar over the city: activities along the top, offers down the right edge, and below these the timed entries, which
// are there only at certain hours or levels. Buttons for which there is no room above the roofs are visible only while
// the bar is unfolded. The bar hides while another page is open.
// After the player has entered the game, the buttons don't change until the server has sent all activities.
class UICityActivity : public UIBase, public CityActivityBar {
    static constexpr float GAP = 10, FOLD_WIDTH = 54;
    static constexpr int FOLDING = 1;

    struct Cell {
        Node* node = nullptr;
        BarEntry entry;
        bool top = false;
        size_t turn = 0;        // its index in its list
        std::string clickargs;  // the name of its button, for the marker of the red dot
        bool shown = true;
    };

    std::vector<Cell> cells;
    bool held = false;  // the buttons wait for the list of activities
    bool told = true;   // the server has sent all activities
    bool unfolded = false;
    Size fitted;                           // the screen size for which the cells were arranged
    std::vector<int64_t> reminders;        // the reminders in the timed entries
    int64_t checked = 0;                   // server time of the last check; there is one a second
    std::pair<int64_t, int64_t> drawnFor;  // the player's level and VIP level

    void onInit() override {
        nodes["Button_retract_in"].onTap([this] { zoomChargeArea(false); });
        nodes["Button_retract_out"].onTap([this] { zoomChargeArea(true); });
        const auto hidden = [](const Cell& one) {
            return !one.shown && !untilSeen(one.entry) && waits(one.entry, {.args = question(one.entry)});
        };
        addReddot(nodes["Button_retract_out"],
                  [this, hidden] { return std::any_of(cells.begin(), cells.end(), hidden); }, {.dx = -8, .dy = -4});
        on([this](const recharge::MSG_RECHARGE_BARGAINGIFT_RESP&) { drawEventsAct(); });
        drawUI();
    }

    void drawUI() override {
        drawnFor = {g_player.lv, g_player.vipLv};
        drawEventsAct();
        initTimeAct();
    }

    void update() override {
        if (!_root.setVisible(!isCovered()).visible()) return;
        if (held && !ActivityCache->isBeingTold()) drawUI();
        if (const bool now = !ActivityCache->isBeingTold(); !std::exchange(told, now) && now)
            ActivityCache->openFirstActivity();  // the activities weren't known when the town opened
        ActivityCache->openNextPopup();
        if (!g_manager->find("UICity")) g_openDlgWithName("UICity", DlgManager::_view);
        if (drawnFor != std::pair(g_player.lv, g_player.vipLv)) drawUI();
        if (const Size now = _root.size(); now.width != fitted.width || now.height != fitted.height) arrange();
        if (std::exchange(checked, g_server_time) == g_server_time) return;
        if (!g_IsInGuide() && liveReminders(contestStates()) != reminders) initTimeAct();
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
        held = ActivityCache->isBeingTold();
        if (held) return;
        const BarEntries entries = formatEventsAct();
        std::vector<BarEntry> all = entries.top, drawn;
        all.insert(all.end(), entries.right.begin(), entries.right.end());
        for (const Cell& cell : cells) drawn.push_back(cell.entry);
        if (all != drawn) {
            cells.clear();
            drawList(nodes["ListView_activity"], entries.top);
            drawList(nodes["ListView_recharge"], entries.right);
            arrange();
        }
        for (const Cell& cell : cells) {
            const ActivityPtr& record = cell.entry.record;
            (*cell.node)["Text_activity_name"].setText(record ? record->activityname : cell.entry.row->s_Name);
        }
        refActEndtime();
    }

    void drawList(Node& list, const std::vector<BarEntry>& entries) {
        list.clear();
        for (size_t i = 0; i < entries.size(); i++) addButton(list, entries[i], i);
    }

    void addButton(Node& list, const BarEntry& entry, size_t turn) {
        const TAB_ActivityDescribe& row = *entry.row;
        const bool top = list.name == "ListView_activity";
        Node& cell = list.add(nodes["Panel_activity"].clone()).setVisible(true);
        Node& button = *cell.role("button");
        cell.name = Words{"Panel_activity_", row.Activityid}.text;
        button.name = Words{"Panel_activity_", turn + 1}.text;
        cells.push_back({&cell, entry, top, turn, button.name});

        if (entry.entrance) cell["Text_activity_name"].setColor(hexColor(row.s_ColorId).value_or(Color{}));
        button.setPicture(activityIcon(row.Buttonid)).onTap([entry, top] { openBarEntry(entry, top); });
        cell.onTap([&button, entry, top] {  // a tap on the caption
            PushManager::tapped(button);
            openBarEntry(entry, top);
        });
        if (row.Effectid > 0) loopEffect(cell["Panel_effect_black"], row.Effectid);
        if (row.Activityid == activities::FirstRecharge && row.Photoid == 1)
            button.every(2, [&button, turn = size_t(0)]() mutable {
                static constexpr int PICTURES[] = {48, 49, 19};
                button.setPicture(activityIcon(PICTURES[turn++ % std::size(PICTURES)]));
            });
        addDot(button, entry);
    }

    static bool untilSeen(const BarEntry& entry) {
        constexpr int64_t RECHARGE_GIFTS = 12;  // a `Photoid` of the packs
        const int64_t kind = entry.row->Activityid;
        return entry.record && (kind == activities::FirstRecharge || kind == activities::DailyRecharge ||
                                kind == activities::AwakeningTrial ||
                                (kind == activities::Packs && entry.row->Photoid == RECHARGE_GIFTS));
    }

    static Value question(const BarEntry& entry) {
        return entry.record && !untilSeen(entry) ? Value{{"gmid", entry.record->gmid}} : Value{{"outside", entry.key}};
    }

    static bool waits(const BarEntry& entry, const RedDot& dot) {
        return entry.func ? entry.func() : ActivityCache->reddotEachActRewards(dot);
    }

    void addDot(Node& button, const BarEntry& entry) {
        constexpr int64_t DAILY_SPECIALS = 3;  // a `Photoid` of the offers; their dot reads the marker of the tap
        const bool onceALogin = entry.row->Activityid == activities::Offers && entry.row->Photoid == DAILY_SPECIALS;
        addReddot(button, [entry](const RedDot& dot) { return waits(entry, dot); },
                  {.pushType = untilSeen(entry) || onceALogin ? RedDot::Daily : RedDot::Plain,
                   .dx = -10,
                   .dy = -10,
                   .args = question(entry)});
    }

    bool refActEndtime() {  // true: a countdown has ended, and its button may have to go
        bool over = false;
        for (const Cell& cell : cells) {
            if (!cell.top) continue;
            Node& label = (*cell.node)["Text_activity_times"];
            const int64_t end = getActExitTimes(*cell.entry.row);
            over |= end <= 0 && !label.text().empty();
            label.setText(end <= 0              ? ""
                          : end > g_server_time ? g_getTimeLoadString(end).first
                                                : g_getStrById(1097 /*已结束*/));
        }
        return over;
    }

    std::string getButtonByActui(std::string_view screen) const override {
        for (const Cell& cell : cells)
            if (cell.entry.row->s_activity == screen) return cell.clickargs;
        return "";
    }

    void zoomChargeArea(bool unfold) override {
        unfolded = unfold;
        arrange(true);
    }

    void arrange(bool slide = false) {
        fitted = _root.size();
        constexpr float LINE = 112;  // the captions need this much; the fourth line ends above the sign of 无限之塔
        const Size cell = {nodes["Panel_activity"].arrangement().width, LINE};
        const Node &row = nodes["ListView_activity"], &timed = nodes["ListView_sys"];
        const float room = row.size().width + fitted.width - TOWN_WIDTH;  // the layout has the width of a phone
        const auto fits = [&](float width) { return size_t(std::max(1.f, width / (cell.width + GAP))); };
        // The lines below the first are longer, because only the first one has the button that folds the bar.
        const size_t first = fits(room), further = std::max(first, fits(room + FOLD_WIDTH));
        const size_t free = size_t(linesAboveRoofs(fitted));
        const size_t lines = std::max<size_t>(1, free / 2);  // the other half is for the lanterns and the moon
        const size_t offers = std::max(free, timed.children.size() + 1) - timed.children.size();
        const size_t early = std::min(offers, nodes["ListView_recharge"].children.size());
        size_t widest = 0;
        bool folds = false;
        const size_t deepest = size_t(linesAboveSigns(fitted));
        for (Cell& one : cells) {
            // An offer that would cover the town's signs joins the activities.
            const size_t depth = one.turn + (one.turn >= early ? timed.children.size() : 0);
            const bool joins = !one.top && depth >= deepest;
            const size_t turn = joins ? row.children.size() + depth - deepest : one.turn;
            const size_t beyond = turn < first ? 0 : turn - first;
            const size_t line = turn < first ? 0 : 1 + beyond / further,
                         column = turn < first ? turn : beyond % further;
            const bool always = one.top ? line < lines : one.turn < offers, shown = unfolded || always;
            folds |= !always;
            Point to{0, -float(depth) * cell.height};
            if (one.top || joins) {
                if (line == 0 && shown) widest = std::max(widest, column + 1);
                to = {(one.top ? row.size().width : 0) - float(column + 1) * (cell.width + GAP),
                      -float(line) * cell.height};
            }
            if (!shown) to.y = 0;
            place(one, to, shown, slide);
        }
        for (size_t i = 0; i < timed.children.size(); i++)
            timed.children[i]->setPosition(0, -float(early + i) * cell.height);
        const Size fold = nodes["Panel_retract"].size();
        const Point beside{fold.width / 2 - float(widest) * (cell.width + GAP), fold.height / 2};
        nodes["Button_retract_in"].setVisible(folds && unfolded).setPosition(beside);
        nodes["Button_retract_out"].setVisible(folds && !unfolded).setPosition(beside);
        showReddot();
    }

    static void place(Cell& one, Point to, bool shown, bool slide) {
        constexpr double SLIDE = .15;
        one.shown = shown;
        one.node->stop(FOLDING);
        if (slide)
            one.node->run(together({moveTo(to, SLIDE), fadeTo(shown, SLIDE)}), FOLDING);
        else
            one.node->setPosition(to).setOpacity(shown);
        one.node->setTouchable(shown).role("button")->setTouchable(shown);
        (*one.node)["Panel_effect_black"].setVisible(shown);
    }

    // --- timed entries ---
    void initTimeAct() {
        if (held) return;  // the offers above them aren't known yet
        constexpr int64_t TIMED = 5;
        Node& list = nodes["ListView_sys"];
        list.clear();
        reminders = liveReminders(contestStates());
        for (const TAB_OpenShow& row : g_tabSrc<TAB_OpenShow>()) {
            if (row.Type != TIMED) continue;
            const bool support = row.s_UiName == "UISupportImport", tips = row.s_UiName == "UICityTips";
            if (support && (g_player.lv < row.u_OpenParms[0] || HeartenCache->owns(FIRST_COMPANION))) continue;
            if (tips && reminders.empty()) continue;
            Node& cell = list.add(nodes["Panel_limit"].clone()).setVisible(true);
            cell.name = row.s_Icon;
            cell["Text_limit_name"].setText(row.s_Name);
            Node& button = cell["Button_limit"].setPicture({"res/icon/UIActivity/", row.s_Icon, ".png"});
            button.onTap(tips ? Fn([&button] { showArena(button); }) : Fn([&row] { btnLimitsTouch(row); }));
            if (support) addReddot(button, [] { return HeartenCache->redddotSupImportMain(); }, {.dx = -10, .dy = -10});
        }
        arrange();
    }

    static void btnLimitsTouch(const TAB_OpenShow& row) {
        if (const int64_t level = row.u_OpenParms[0]; level > g_player.lv)
            return g_showTipsById(7 /*%s级开启*/, {level});
        g_openDlgWithName(row.s_UiName);
    }

    static void showArena(const Node& button) {
        const std::vector<int64_t> live = liveReminders(contestStates());
        if (!live.empty())
            g_openDlgWithName(
                "UICityTips", DlgManager::_window,
                {{"active", Value::list({live.begin(), live.end()})}, {"pos", {{"y", double(button.centre().y)}}}});
    }
};
SCREEN(UICityActivity)
KIND(UICityActivity, Always)
