#include "app/treasures/treasure_tabs.h"
#include "cache/ItemCache.h"
#include "cache/bag.h"
#include "cache/treasures.h"
#include "kit/gear.h"
#include "kit/selection.h"

// Picks three treasures of the same kind for a synthesis. It writes them into the opener's list `selectTre`, and runs
// `callBack` when it closes.
class UITreasureMixChoose : public UIBase {
    static constexpr size_t NEEDED = 3;
    const std::shared_ptr<Items> selectTre = _args["selectTre"].to<Items>();
    const Value callBack = _args["callBack"];
    Selection selection{NEEDED, [](int64_t id) { return likeness(id); }};
    int kind = 0;  // 0: all

    static ItemOrder orderOf(const ItemPtr& treasure) {
        const auto row = g_tab<TAB_Treasure>(orEmpty(treasure.get()).configid);
        return {row->Type, row->Grade, row->Star, row->Position};
    }

    static int64_t likeness(int64_t id) {
        int64_t digits = 0;
        for (const int64_t part : orderOf(ItemCache->getItemInfo(id))) digits = digits * 1000 + part;
        return digits;
    }

    Items candidates() const {
        Items all = itemsWhere([this](const ItemPtr& item) {
            const auto row = g_tab<TAB_Treasure>(item->configid);
            return !item->heroid && !row->u_Synthesis.pairs().empty() && (!kind || row->Type == kind);
        });
        sortItems(all, orderOf);
        return all;
    }

    void onInit() override {
        for (const ItemPtr& chosen : *selectTre) selection.toggle(chosen->id);
        nodes["Button_sure"].onTap([this] { closeUI(); });
        drawUI();
    }

    void drawUI() override {
        std::vector<std::string> captions{g_getStrById(984 /*全部*/)};
        for (int64_t each = 1; each <= TREASURE_KINDS; each++)
            captions.push_back(suitName(each) + g_getStrById(2776 /*套装*/));
        drawTreasureTabs(nodes, captions, kind, [this](int index) {
            kind = index;
            drawUI();
        });
        const Items listed = candidates();
        nodes["Image_no_list"].setVisible(listed.empty());
        nodes["Text_tips"].setText(g_getStrById(349 /*已选择：%s/%s*/, {selectTre->size(), NEEDED}));
        nodes["ListView_commodity"].fill(listed, [this](Node& cell, const ItemPtr& treasure) {
            showGear(cell["Panel_item"], treasure, {{"uiFrom", "no"}});
            cell["CheckBox_1"].setChecked(selection.has(treasure->id)).onChecked([this, treasure](bool) {
                toggle(treasure->id);
            });
            cell.onTap([this, treasure] { toggle(treasure->id); });
        });
    }

    void toggle(int64_t id) {
        const Selection::Result result = selection.toggle(id);
        if (result == Selection::Result::OtherKind) g_showTipsById(2649 /*请选择同类型、同星级的宝…*/);
        if (result == Selection::Result::Full) g_showTipsById(2648 /*最多放入三件宝具*/);
        *selectTre = itemsById(selection.ids());
        drawUI();
    }

    void closeUI() override {
        callBack.call();
        close();
    }
};
SCREEN(UITreasureMixChoose)
