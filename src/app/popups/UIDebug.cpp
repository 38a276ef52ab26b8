#include "cache/player.h"
#include "frame/frame.h"
#include "kit/icon.h"
#include "tables/device.h"
#include "tables/load.h"

// Grants items to testers, where the server lets them.
class UIDebug : public UIBase {
    void onInit() override {
        loadTabToKeyTab("Gm");
        nodes["Button_get_h"].onTap([this] {
            const auto id = g_wholeNumber(nodes["TextField_id"].text()),
                       count = g_wholeNumber(nodes["TextField_num"].text());
            if (!id || !count || nodes["TextField_id"].text().empty() || nodes["TextField_num"].text().empty())
                return g_openTips("id非法");
            send(item::MSG_ITEM_DEBUG_REQ{.configid = *id, .count = *count});
        });
        std::vector<const TAB_Gm*> rows;
        for (const TAB_Gm& row : g_tabSrc<TAB_Gm>()) rows.push_back(&row);
        nodes["ListView_gm"].fill(rows, [](Node& cell, const TAB_Gm* row) {
            const auto items = row->u_Item.pairs();
            cell["Button_get"].setText(row->s_Des).onTap([row] {
                for (const auto& [id, count] : row->u_Item.pairs())
                    send(item::MSG_ITEM_DEBUG_REQ{.configid = id, .count = count});
                g_gm_playerlv = g_player.lv;
            });
            Node& icon = cell["Panel_reward"].onTap(nullptr);
            icon.clear();
            if (!items.size()) return;
            icon.show(itemIcon(items[0].id, items[0].count)).setAnchor(.5f, .5f).setScale(.8f);
            g_showItemTips(icon, items[0].id);
        });
        onAny([](const player::MSG_PLAYER_DEBUG_JSON_RESP& answer) {
            g_openTips(answer.returncode ? "表填错了，更新失败" : "哎呦，更新对了哦");
        });
    }
};
SCREEN(UIDebug)
