#include "app/guild/guild_widgets.h"
#include "kit/popups.h"

using namespace factionwar;

// The pairings of the current war, the own guild's apart.
class UIGuildWarList : public UIBase {
    static constexpr RuleId RULE = 26 /*公会战对阵*/;

    void onInit() override {
        nodes["Button_tips"].onTap([] { g_openRule(RULE); });
        on([this](const MSG_FACTIONWAR_GETFIGHTLIST_RESP& answer) { drawList(answer.fightlist); });
        submit(MSG_FACTIONWAR_GETFIGHTLIST_REQ{});
    }

    template <class T>
    static T ofSide(const std::vector<T>& both, size_t side) {
        return side < both.size() ? both[side] : T();
    }

    void drawList(std::vector<Pairing> pairings) {
        const auto own = std::find_if(pairings.begin(), pairings.end(), [](const Pairing& one) {
            return std::count(one.factionid.begin(), one.factionid.end(), myGuild().id);
        });
        Node& ownRow = nodes["Panel_myguild_show"].setVisible(own != pairings.end());
        if (ownRow.visible()) {
            drawPairing(ownRow, *own);
            pairings.erase(own);
        }
        nodes["Image_no_list"].setVisible(pairings.empty());
        nodes["ListView_other_fight"].fill(std::move(pairings), &drawPairing);
    }

    static void drawPairing(Node& row, const Pairing& pairing) {
        if (row.children.empty()) row.add(widgetFrom("res/ccs/GuildWarPairing.csb", "Panel_pairing"));
        static constexpr const char* LABELS[2][3] = {
            {"Text_guild_name", "Text_sever", "Text_sever_rank"},
            {"Text_otherguild_name", "Text_sever_other", "Text_othersever_rank"}};
        const bool paired = pairing.factionid.size() >= 2;
        bool over = false;
        for (size_t side = 0; side < 2; side++) {
            const auto& [name, server, rank] = LABELS[side];
            const bool present = paired || side == 0, won = paired && pairing.winid == pairing.factionid[side];
            row[name].setText(ofSide(pairing.factionname, side)).setVisible(present);
            row[server].setText(ofSide(pairing.servertitle, side)).setVisible(present);
            row[rank].setText(g_getStrById(1165 /*第%s名*/, {ofSide(pairing.rank, side)})).setVisible(present);
            row[{"Image_win_", side + 1}].setVisible(won);
            over |= won;
        }
        row["Text_over"].setVisible(over);
        row["Text_no_player"].setVisible(!paired);
    }
};
SCREEN(UIGuildWarList)
KIND(UIGuildWarList, OfGuild)
