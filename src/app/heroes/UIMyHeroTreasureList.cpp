#include "app/heroes/treasure_schemes.h"
#include "frame/frame.h"
#include "kit/gear.h"
#include "tables/treasure.h"

namespace {
// Picks the treasure for slot `position` of the hero `heroid`, or of the scheme `scheme` if that is given. `tredata` is
// the treasure in that slot now; with it, `position` and `heroid` can be left out.
class UIMyHeroTreasureList : public UIBase {
    const ItemPtr current = _args["tredata"].to<item::Item>();
    const int64_t position = _args["position"].toInt(g_tab<TAB_Treasure>(current->configid)->Position);
    const int64_t heroid = _args["heroid"].toInt(current->heroid);
    const int64_t schemeId = _args["scheme"].to<treasure::Scheme>()->configid;  // 0 for a hero

    void onInit() override {
        TreasureCache->setSchemeAvailability();
        drawOn<item::MSG_ITEM_CREATE_RESP, item::MSG_ITEM_UPDATE_RESP, item::MSG_ITEM_DELETE_RESP>();
        drawUI();
    }

    void drawUI() override {
        Items choices = itemsWhere([this](const ItemPtr& item) {
            return rowOf(item).ButtonType == BT_TREASURE && g_tab<TAB_Treasure>(item->configid)->Position == position &&
                   item->id != current->id && (schemeId || item->heroid == 0);
        });
        sortItems(choices, [](const ItemPtr& item) {
            const auto row = g_tab<TAB_Treasure>(item->configid);
            return ItemOrder{-row->Grade, -row->Star, -row->Type};
        });
        const auto draw = [this](Node& row, const ItemPtr& item) { updateItem(row, item); };
        nodes["Image_no_list"].setVisible(choices.empty());
        nodes["Panel_now_equip"].setVisible(current->id && !choices.empty()).fill(Items{current}, draw);
        nodes["ListView_equip"].setVisible(!choices.empty()).fill(choices, draw);
    }

    void updateItem(Node& row, const ItemPtr& item) {
        showGear(row["Panel_treasure_item"], item, {{"uiFrom", "no"}});
        g_setBaoWuName(row["Text_name"], item->configid);
        const treasure::Scheme* const holder = TreasureCache->schemeOf(item->id);
        row["Text_project"].setText(holder ? g_getStrById(2824 /*方案：%s*/, {holder->name}) : "");

        const bool inPlace = schemeId ? item == current : item->heroid != 0;
        row["Image_light"].setVisible(inPlace);
        row["Button_off"].setVisible(inPlace).onTap([this, item] { takeOff(*item); });
        row["Button_dress"].setVisible(!inPlace).onTap([this, item] { putOn(*item); });
        if (schemeId) row["Text_dress"].setText(g_getStrById(580 /*装入方案*/));

        const List base = g_tab<TAB_Treasure>(item->configid)->u_BaseAtt;
        const Attributes rolled = rolledAttributes(*item);
        drawAttributes(row["ListView_base"].setTouchable(false), {{base[0], base[1]}});
        drawAttributes(row["ListView_random"].setTouchable(false).setVisible(!rolled.empty()), rolled);
        row["Text_nodata"].setVisible(rolled.empty());
    }

    void takeOff(const item::Item& item) {
        close();
        if (schemeId)
            saveSlot(0);
        else
            send(hero::MSG_HERO_DETTACH_TREASURE_REQ{.heroid = item.heroid, .index = position});
    }

    void putOn(const item::Item& item) {
        close();
        if (schemeId)
            saveSlot(item.id);
        else
            send(hero::MSG_HERO_ATTACH_TREASURE_REQ{.heroid = heroid, .itemid = item.id, .index = position});
    }

    void saveSlot(int64_t itemid) const {
        const treasure::Scheme* const scheme = TreasureCache->scheme(schemeId);
        if (!scheme || position < 1 || position > TreasureState::SLOTS) return;
        TreasureSet set = scheme->itemid;
        set[size_t(position - 1)] = itemid;
        Releases releases;
        if (const treasure::Scheme* holder = TreasureCache->schemeOf(itemid))
            releases.push_back({holder->configid, itemid});
        askToSaveScheme(*scheme, set, releases);
    }
};
}  // namespace
SAMPLE(UIMyHeroTreasureList, {{"position", 1}, {"heroid", 1}})
SCREEN(UIMyHeroTreasureList)
