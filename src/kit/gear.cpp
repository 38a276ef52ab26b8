#include "kit/gear.h"

#include "frame/frame.h"
#include "kit/icon.h"
#include "tables/treasure.h"

std::unique_ptr<Node> gearIcon(const item::Item& gear) {
    auto icon = itemIcon(gear.configid);
    if (gear.refinelv > 0)
        icon->add(widgetFrom("res/ccs/RefineMark.csb", "Text_refine"), 20).setText({"+", gear.refinelv});
    return icon;
}

void showGear(Node& slot, const ItemPtr& gear, const Value& more) {
    showIcon(slot, gearIcon(*gear));
    g_showItemTips(slot, more.with("configid", gear->configid).with("data", gear));
}

Attributes runeAttributes(const item::Item& rune) {
    Attributes all;
    for (const item::Prop& prop : rune.prop) all.push_back({prop.id, prop.value});
    return all;
}

Attributes rolledAttributes(const item::Item& treasure) {
    Attributes all;
    for (const item::Prop& prop : treasure.prop)
        if (prop.id) all.push_back({g_tab<TAB_TreasureRandomAtt>(prop.id)->AttType, prop.value});
    return all;
}
