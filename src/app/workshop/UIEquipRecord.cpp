#include "cache/bag.h"
#include "frame/frame.h"
#include "kit/dates.h"
#include "kit/rewards.h"

namespace {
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
        cell["Text_times"].setText(momentText(entry.create_time));
        cell["Text_cost_num"].setText(g_getBigNumString(goldOf(entry.cost)));
        showRewards(cell["ListView_composite"], awardsOf(entry.compose));
    }
};
}  // namespace
SCREEN(UIEquipRecord)
