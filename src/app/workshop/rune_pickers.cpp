#include "app/workshop/UIEquip.h"
#include "cache/ItemCache.h"
#include "frame/frame.h"
#include "kit/gear.h"
#include "kit/selection.h"
#include "tables/global_value.h"

namespace {
constexpr int64_t REFINABLE = 5;  // the quality; lower ones are composed

// A popup in which runes are ticked. Only "Button_get" hands the choice back.
class RunePicker : public UIBase {
protected:
    Selection choice;

    explicit RunePicker(size_t limit)
        : choice(limit, [](int64_t id) { return orEmpty(ItemCache->getItemInfo(id).get()).configid; }) {}
    virtual void done(const Items& chosen) = 0;

    void offer(const Items& runes, const Items& ticked, const Value& details = {}) {
        for (const ItemPtr& rune : runes)
            for (const ItemPtr& one : ticked)
                if (one->id == rune->id) choice.toggle(rune->id);
        nodes["Image_no_list"].setVisible(runes.empty());
        _list.fill(runes, [this, details](Node& cell, const ItemPtr& rune) {
            showGear(cell["Panel_item"], rune, details);
            cell["Text_rune_name"].setText(rowOf(rune).s_Name);
            drawAttributes(cell["ListView_att"], runeAttributes(*rune), true);
            cell["CheckBox_rune"].setChecked(choice.has(rune->id));
            const Fn tick = [this, id = rune->id] { toggle(id); };
            cell.onTap(tick);
            cell["Image_select_rune_bg"].onTap(tick);
        });
        nodes["Button_get"].onTap([this] {
            done(itemsById(choice.ids()));
            close();
        });
        drawUI();
    }

private:
    Node& _list = nodes["ListView_goods"];

    void toggle(int64_t id) {
        const Selection::Result result = choice.toggle(id);
        if (result == Selection::Result::OtherKind) return g_showTipsById(363 /*请选择相同的印记*/);
        if (result == Selection::Result::Full) return g_showTipsById(272 /*已选满*/);
        for (int i = 0; i < _list.cells(); i++) _list.redraw(i);
        drawUI();
    }
};

// Up to five unworn runes of one kind, to be composed. Opened with those that the workshop holds.
class UIEquipRuneSelect : public RunePicker {
    static constexpr size_t MOST = 5;

public:
    UIEquipRuneSelect() : RunePicker(MOST) {}

private:
    void onInit() override {
        Items runes;
        for (const ItemPtr& rune : unworn(BT_RUNE))
            if (rowOf(rune).Quality < REFINABLE) runes.push_back(rune);
        sortItems(runes, [](const ItemPtr& rune) {
            return ItemOrder{rowOf(rune).Quality, rowOf(rune).Star, rune->configid};
        });
        offer(runes, *_args.to<Items>());
    }

    void drawUI() override {
        nodes["Text_47"].setText({g_getStrById(105 /*已选择：*/), choice.ids().size(), "/", MOST});
    }

    void done(const Items& chosen) override {
        if (Workshop* workshop = findWorkshop()) workshop->DrawRunes(chosen);
    }
};

// The one rune to refine, worn or not. `selectPage` is the one that UIEquipRune holds.
class UIEquipRuneList : public RunePicker {
public:
    UIEquipRuneList() : RunePicker(1) {}

private:
    void onInit() override {
        Items runes = itemsWhere([refined = globalValue(REFINED_RUNE)](const ItemPtr& item) {
            return rowOf(item).ButtonType == BT_RUNE && rowOf(item).Quality == REFINABLE && item->configid != refined;
        });
        sortItems(runes, bestRuneFirst);
        offer(runes, {_args["selectPage"].to<item::Item>()}, {{"showownner", true}});
    }

    void done(const Items& chosen) override {
        const ScreenRef refinery = g_manager->find("UIEquipRune");
        refinery->setData(chosen.empty() ? Value() : Value{{"rune", chosen.front()}}.offered());
    }
};
}  // namespace
SCREEN(UIEquipRuneSelect)
SCREEN(UIEquipRuneList)
