#include "frame/widgets.h"

#include "frame/dlg_manager.h"
#include "frame/ui_base.h"
#include "platform/color.h"
#include "tables/common.h"

Color g_getColor(int64_t index) { return hexColor(g_tab<TAB_Color>(index)->s_Color).value_or(Color()); }

void g_showItemTips(Node& widget, const Value& item) {
    const Value record = item.is(Value::Kind::Int) ? Value({{"configid", item}}) : item;
    widget.onTap([record] {
        constexpr int64_t SECOND = 5792421;  // the details of what is named in other details
        const int64_t kind = g_tab<TAB_Item>(record["configid"].toInt())->ButtonType;
        const char* const popup = kind == 1   ? "UITipsEquip"
                                  : kind == 4 ? "UITipsRunes"
                                  : kind == 6 ? "UITipsTreasure"
                                              : "UITipsItem";
        if (g_manager->find("UITipsItem") && popup == std::string_view("UITipsItem"))
            g_openDlgWithNameMore(popup, DlgManager::_border, record).moreUIType = SECOND;
        else
            g_openDlgWithName(popup, DlgManager::_border, record);
    });
}
void g_addShowSkillInfoTouch(Node& widget, int64_t skillId) {
    widget.onTap([skillId] { g_openDlgWithName("UITipsSkill", DlgManager::_border, Value::list({skillId})); });
}
