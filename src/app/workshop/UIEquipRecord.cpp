#include "cache/bag.h"
#include "frame/frame.h"
#include "kit/rewards.h"

namespace {
std::string timeText(int64_t time) {
    const Date at = g_FormatUnixTime2Date(time);
    char text[80];
    std::snprintf(text, sizeof text, "%d-%02d-%02d %02d:%02d %02d", at.year, at.month, at.day, at.hour, at.minute,
                  at.second);
    return text;
}

// The equipment that the player has composed, the latest first.
class UIEquipRecord : public UIBase {
    void onInit() override {
        submit(item::MSG_ITEM_COMPOSE_LOG_REQ{}, [this](const item::MSG_ITEM_COMPOSE_LOG_RESP& answer) {
            std::vector<item::ComposeLog> log = answer.log;
            std::stable_sort(log.begin(), log.end(), g_sort_table_max(&item::ComposeLog::create_time));
            nodes["Image_no_list"].setVisible(log.empty());
            nodes["ListView_equip_show"].fill(log, drawEntry);
        });
    }
    static void drawEntry(Node& cell, const item::ComposeLog& entry) {
        cell["Text_times"].setText(timeText(entry.create_time));
        cell["Text_cost_num"].setText(g_getBigNumString(goldOf(entry.cost)));
        showRewards(cell["ListView_composite"], awardsOf(entry.compose));
    }
};
}  // namespace
SCREEN(UIEquipRecord)
