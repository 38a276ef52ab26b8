#include "app/login/UILoginMain.h"
#include "app/login/server_groups.h"
#include "cache/LoginCache.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "tables/player.h"

// Chooses a server and enters it. If the account has a role there, the first tap shows that role.
class UILoginServer : public UIBase {
    struct Row {
        login::Server server;
        bool have, card;  // card: this row shows the role on the server
    };

    const std::vector<ServerGroup> groups = serverGroups();
    int shown = 0;       // group
    int64_t cardOf = 0;  // the server whose role is shown

    void onInit() override {
        nodes["Button_recommend"].onTap([this] { touchLeft(0); });
        drawUI();
    }

    void touchLeft(int group) {
        shown = group;
        cardOf = 0;
        drawUI();
    }

    void touchRight(const Row& row) {
        if (row.have && !row.card) {
            cardOf = row.server.id;
            return drawUI();
        }
        if (g_manager->isHastyTap()) return;  // the list has moved under the finger
        close();
        if (UILoginMain* login = g_manager->find<UILoginMain>("UILoginMain")) {
            login->changeServer(row.server.id);
            login->enterGame();
        }
    }

    void drawUI() override {
        nodes["Button_recommend"].setBright(shown != 0);
        nodes["ListView_some_server"].fill(
            std::vector<ServerGroup>(groups.begin() + 1, groups.end()),
            [this](Node& cell, const ServerGroup& group, int index) {
                cell["Button_some_server"].setText(group.name).setBright(shown != index + 1).onTap([this, index] {
                    touchLeft(index + 1);
                });
            });
        std::vector<Row> rows;
        int card = -1;
        for (const login::Server& server : groups[size_t(shown)].servers) {
            const bool have = LoginCache->serverIsHaveRole(server.id);
            rows.push_back({server, have, false});
            if (have && server.id == cardOf) {
                card = int(rows.size());
                rows.push_back({server, have, true});
            }
        }
        nodes["Text_none"].setVisible(rows.empty());
        nodes["ListView_all_server"].fill(rows, [this](Node& cell, const Row& row) { drawRow(cell, row); });
        nodes["ListView_all_server"].showRow(std::max(0, card - 4));  // the card then stands in the middle
    }

    void drawRow(Node& cell, const Row& row) {
        Node& line = cell["Panel_all_server_item"].setVisible(!row.card);
        Node& card = cell["Panel_player_select"].setVisible(row.card);
        (row.card ? card : line).onTap([this, row] { touchRight(row); });
        const int64_t icon = serverIcon(row.server);
        line["Text_name_fu"].setText(row.server.title);
        line["Text_name"].setText(row.server.name);
        line["Image_recommend"].setVisible(row.server.flag == 1 || row.server.flag == 2);
        line["Text_flag"].setText(row.server.flag == 1 ? "新服" : "推荐");
        line["Image_sign"].setVisible(icon > 0).setPicture({"ui_loginserver_", icon, ".png"});
        line["Image_have"].setVisible(row.have);
        if (!row.card) return;
        const login::Role& role = orEmpty(LoginCache->serverIsHaveRole(row.server.id));
        g_setPlayerIcon(card["Image_head"], g_tab<TAB_RoleHead>(role.configid) ? role.configid : 134051, 0);
        card["Text_role"].setText(role.name);
        card["Text_lv"].setText(levelText(role.lv));
    }
};
SCREEN(UILoginServer)
