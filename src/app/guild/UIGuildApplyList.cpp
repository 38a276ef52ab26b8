#include "app/guild/guild_widgets.h"
#include "kit/asked_rows.h"

using namespace faction;

// Players who want to join the guild. An officer accepts or refuses them.
class UIGuildApplyList : public UIBase {
    std::vector<int64_t> listed;
    AskedRows deciding;

    void onInit() override {
        nodes["Button_all_agree"].onTap([this] { decide(true, listed); });
        nodes["Button_all_refuse"].onTap([this] { decide(false, listed); });
        drawOn<MSG_FACTION_DONE_RESP, MSG_FACTION_DELETE_REQUEST_RESP, MSG_FACTION_REQUEST_LIST_RESP>();
        drawUI();
    }

    void drawUI() override {
        listed.clear();
        for (const Request& request : GuildCache->requests()) listed.push_back(request.id);
        nodes["Image_no_list"].setVisible(listed.empty());
        for (const char* button : {"Button_all_agree", "Button_all_refuse"}) nodes[button].setVisible(!listed.empty());
        nodes["ListView_all_hero"].fill(GuildCache->requests(),
                                        [this](Node& row, const Request& one) { drawRow(row, one); });
    }

    void drawRow(Node& row, const Request& request) {
        Node& head = row["Image_icon"].onTap([id = request.applyerid] { g_look_other_player(id); });
        g_setPlayerIcon(head, request.configid, request.headframe);
        row["Text_name"].setText(request.name);
        row["Text_lev"].setText(request.lv);
        row["Text_act_num"].setText(request.power);
        row["Button_agree"].onTap([this, id = request.id] { decide(true, {id}); });
        row["Button_refuse"].onTap([this, id = request.id] { decide(false, {id}); });
    }

    void decide(bool agree, const std::vector<int64_t>& wanted) {
        const std::vector<int64_t> ids = deciding.others(wanted);
        if (ids.empty()) return;
        const Fn decided = [this, ids] { deciding.drop(ids); };
        if (submit(MSG_FACTION_DONE_REQ{.agree = agree, .requestid = ids}, decided, {.undo = decided, .once = true}))
            deciding.add(ids);
    }
};
SCREEN(UIGuildApplyList)
KIND(UIGuildApplyList, OfGuild)
