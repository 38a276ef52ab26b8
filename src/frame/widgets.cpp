#include "frame/widgets.h"

#include "frame/dlg_manager.h"
#include "frame/edition.h"
#include "frame/ui_base.h"
#include "platform/paint/color.h"
#include "tables/common.h"
#include "tables/player.h"

Color g_getColor(int64_t index) { return hexColor(g_tab<TAB_Color>(index)->s_Color).value_or(Color()); }

void g_setStar(Node& row, int64_t stars) { row.setPicture(stars > 0 ? Words{"look/stars-", stars} : Words("")); }

void g_setPlayerIcon(Node& image, int64_t headId, int64_t frameId, int64_t level) {
    const std::string_view head = g_tab<TAB_RoleHead>(headId)->s_HeadIcon;
    image.setPicture({marlo() ? "res/icon/HeadCircle/headcircle_" : "res/icon/HeroHead/herohead_", head, ".png"});
    Node& around = image.show(widgetFrom("res/ccs/PlayerIcon.csb")).setFill();
    const auto frame = g_tab<TAB_RoleHeadFrame>(frameId);
    around["headBg"]
        .setVisible(bool(frame))
        .setPicture({"res/icon/HeadFrame/headframe_", frame->HeadFrameIcon, ".png"});
    around["lvlabel"].setVisible(level > 0).setText(level);
}

void g_loadRankImage(Node& image, int64_t place) {
    image.setVisible(place >= 1 && place <= 3).setPicture({"res/images/rank_", place, ".png"});
}

void g_setBaoWuName(Node& label, int64_t configid) {
    const auto treasure = g_tab<TAB_Item>(configid);
    label.setText(treasure->s_Name).setColor(g_getColor(treasure->Quality + 1));
}

std::string_view g_Modelid(int64_t modelid) { return g_tab<TAB_RoleModel>(modelid)->s_Modelid; }

const char* itemPopup(int64_t configid) {
    switch (g_tab<TAB_Item>(configid)->ButtonType) {
        case BT_EQUIP:
            return "UITipsEquip";
        case BT_RUNE:
            return "UITipsRunes";
        case BT_TREASURE:
            return "UITipsTreasure";
        default:
            return "UITipsItem";
    }
}

void g_showItemTips(Node& widget, const Value& item) {
    const Value record = item.is(Value::Kind::Int) ? Value({{"configid", item}}) : item.offered();
    widget.onTap([record] {
        const char* const popup = itemPopup(record["configid"].toInt());
        if (g_manager->find("UITipsItem") && popup == std::string_view("UITipsItem"))
            g_openDlgWithNameMore(popup, DlgManager::_border, record).moreUIType = SECOND_DETAILS;
        else
            g_openDlgWithName(popup, DlgManager::_border, record);
    });
}
