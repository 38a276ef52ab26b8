#include "cache/UserDataCache.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "kit/amount.h"
#include "kit/celebrate.h"
#include "kit/items.h"
#include "platform/device/files.h"
#include "platform/random.h"
#include "proto/item.h"
#include "tables/attribute.h"
#include "tables/drop.h"
#include "tables/task.h"

namespace {
constexpr const char* KEY = "sevenDay";
constexpr int64_t DAYS = 7;

std::string today() {
    const Date date = g_FormatUnixTime2Date(deviceTime());
    char text[40];
    snprintf(text, sizeof text, "%04d/%02d/%02d", date.year, date.month, date.day);
    return text;
}

// The player's progress, read from the record {day, week, date} on the device.
struct SignProgress {
    int64_t week = 1, claimed = 0;
    bool signedToday = false;

    SignProgress() {
        const Value record = GameUserDefault::getLocalData(KEY);
        week = std::clamp<int64_t>(record["week"].toInt(1), 1, 1'000'000);
        claimed = std::clamp<int64_t>(record["day"].toInt(), 0, DAYS);
        signedToday = record["date"].toText() == today();
        if (!signedToday && claimed == DAYS) {
            week++;
            claimed = 0;
        }
    }

    int64_t currentDay() const { return signedToday ? claimed : claimed + 1; }
};

// After the table's last week comes its first again.
const TAB_SevenDays& rowOfDay(int64_t week, int64_t day) {
    int64_t weeks = 1;
    for (const TAB_SevenDays& row : g_tabSrc<TAB_SevenDays>()) weeks = std::max<int64_t>(weeks, row.Weeks);
    for (const TAB_SevenDays& row : g_tabSrc<TAB_SevenDays>())
        if (row.Weeks == (week - 1) % weeks + 1 && --day == 0) return row;
    return *g_tab<TAB_SevenDays>(-1);
}

struct SignReward {
    enum Kind { Big, Item };  // any other is a technology
    int64_t id, kind, count;
    bool isDrop;
    explicit SignReward(const List& cell) : id(cell[0]), kind(cell[1]), count(cell[2]), isDrop(cell.size() == 1) {}
    bool isTechnology() const { return !isDrop && kind != Big && kind != Item; }
};

int64_t offlineCell(const char* table, int64_t id, const char* column) {  // columns of the offline mode's tables
    return g_tab(table, id, column).value_or(List());
}

std::string bigPicture(int64_t number) {  // "" without a file: the icon then shows the item's own picture
    const std::string path = Words{"res/icon/itemBig/item_big_", number, ".png"}.text;
    return g_getdecode(path).empty() ? "" : path;
}

int64_t itemOf(const SignReward& reward) {  // for a drop: its first item
    const std::vector<const TAB_Drop*> drops = reward.isDrop ? dropRows(reward.id) : std::vector<const TAB_Drop*>();
    return !reward.isDrop ? reward.id : drops.empty() ? 0 : int64_t(drops[0]->DropItemID);
}

std::unique_ptr<Node> iconOf(const TAB_SevenDays& row) {
    const SignReward reward(row.u_Reward);
    if (reward.isDrop) return itemIcon(itemOf(reward), {.picture = bigPicture(row.icon)});
    if (reward.isTechnology()) return itemIcon(reward.id);
    return itemIcon(reward.id,
                    {.count = reward.count, .picture = reward.kind == SignReward::Big ? bigPicture(reward.id) : ""});
}

void drawTechnology(Node& panel, const SignReward& reward) {
    const auto technology = g_tab<TAB_Technology>(reward.id);
    const int64_t attribute = technology->u_Att.pairs().empty() ? 0 : technology->u_Att.pairs()[0].id;
    const int64_t value = attribute ? technology->u_Att.pairs()[0].count : 0;
    const int64_t type = offlineCell("TAB_Item", reward.id, "Type");
    char percent[32];
    snprintf(percent, sizeof percent, "%c%g%%", offlineCell("TAB_Attribute", attribute, "PlusMinus") ? '-' : '+',
             double(value) / 100);
    panel["Text_count"].setText(timesText(reward.count));
    panel["Text_attribute"].setText({g_tab<TAB_Attribute>(attribute)->s_Describe, percent});
    panel["Image_level"].setPicture({"type_", type, "_", int64_t(technology->Level), ".png"});
    panel["Image_type"].setPicture({"common_", 60 + type, ".png"});
}

void grant(const SignReward& reward) {
    std::vector<UserDataState::Gain> gains;
    if (reward.isDrop)
        for (const auto [id, count] : g_getRandomDropReward(reward.id, randomNumber)) gains.push_back({id, count});
    else if (reward.id)
        gains.push_back({reward.id, reward.count});
    std::vector<item::Award> shown;
    for (const auto [configid, itemNum] : gains) shown.push_back({.configid = configid, .count = itemNum});
    if (!UserDataCache->isLoaded()) UserDataCache->initData();
    UserDataCache->updateItemInfos(gains);
    g_award(shown);
}

// The sign-in of the offline mode, once for each date of the device. Its rewards go to the profile on the device.
// Only UIGuideDebug opens it.
class UISevenDays : public UIBase {
    std::string drawnOn;

    void onInit() override {
        nodes["Button_Sure"].onTap([this] { signIn(); });
        delayFunc([this] { celebrate(_root); });
        _root.every(1, [this] {
            if (drawnOn != today()) drawUI();
        });
        drawUI();
    }

    void drawUI() override {
        const SignProgress progress;
        drawnOn = today();
        for (int64_t day = 1; day <= DAYS; day++) {
            Node& panel = nodes[{"Panel_day_", day}];
            panel["Image_now"].setVisible(day == progress.currentDay());
            if (day == DAYS) continue;
            panel["Image_get"].setVisible(day <= progress.claimed);
            drawReward(panel, rowOfDay(progress.week, day));
        }
        nodes["Panel_sparks"].setOpacity(progress.currentDay() == DAYS && progress.claimed < DAYS);
        nodes["Button_Sure"].setBright(!progress.signedToday).setTouchable(!progress.signedToday);
        nodes["Text_Sure"].setText(progress.signedToday ? "已签到" : g_getStrById(130 /*签到*/));
    }

    static void drawReward(Node& panel, const TAB_SevenDays& row) {
        const SignReward reward(row.u_Reward);
        Node& slot = panel["Panel_item"].show(iconOf(row));
        if (!reward.isTechnology()) g_showItemTips(slot, itemOf(reward));
        Node& technology = panel["Panel_technology"].setVisible(reward.isTechnology());
        if (reward.isTechnology()) drawTechnology(technology, reward);
    }

    void signIn() {
        const SignProgress progress;
        if (progress.signedToday) return;
        const int64_t day = progress.currentDay();
        GameUserDefault::saveLocalData(KEY, {{"day", day}, {"week", progress.week}, {"date", today()}});
        drawUI();
        grant(SignReward(rowOfDay(progress.week, day).u_Reward));
        if (UIBase* title = g_manager->find("UIMainHomeTitle")) title->showReddot();
    }
};
}  // namespace
SCREEN(UISevenDays)
