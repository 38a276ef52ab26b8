#include "app/campaign/idle_widgets.h"

#include "cache/ChapterCache.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "tables/hero.h"
#include "tables/local_data.h"

Words itemPicture(int64_t number) { return {"res/icon/Item/item_", number, ".png"}; }

void drawIncome(Node& layout, int64_t stage, const char* texts) {
    int slot = 0;
    for (const int64_t currency : IDLE_CURRENCIES) {
        layout[{"Image_icon_", ++slot}].setPicture(itemPicture(currency));
        layout[{texts, slot}].setText(rateText(incomeOf(stage, currency)));
    }
}

void drawIdleTime(Node& layout, const char* label, int64_t seconds) {
    seconds = std::max<int64_t>(seconds, 0);
    if (!marlo()) return void(layout[label].setText(g_getLeaveTimeH(seconds)));
    for (const auto& [unit, value] : {std::pair("hour", seconds / 3600), {"minutes", seconds / 60 % 60}}) {
        layout[{"BitmapFontLabel_", unit, "_1"}].setText(value / 10);
        layout[{"BitmapFontLabel_", unit, "_2"}].setText(value % 10);
    }
}

void showPreview(Node& list, List items) {
    list.fill(std::vector<int64_t>(items.begin(), items.end()), [](Node& cell, int64_t item) {
        showIcon(cell, itemIcon(item));
        g_showItemTips(cell, item);
    });
}

void showInHandbook(const TAB_Item& heroItem, DlgManager::Layer layer) {
    openHandbook(getHeroBaseInfo(heroItem.HeroID, heroItem.Star)->id, layer);
}
