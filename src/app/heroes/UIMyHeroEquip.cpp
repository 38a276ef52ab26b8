#include "cache/ItemCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/attributes.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "kit/openers.h"
#include "tables/attribute.h"
#include "tables/hero.h"

namespace {
// The free pieces for slot `equipIndex` of `heroData`, best first, below the one that it wears.
class UIMyHeroEquip : public UIBase {
    const int64_t slot = _args["equipIndex"].toInt();
    const HeroPtr hero = _args["heroData"].to<hero::Hero>();

    void onInit() override {
        _args.ignore("configid");  // `heroData` has it already
        nodes["Panel_now_equip"]["Button_putoff"].onTap(
            [this] { sendAndClose(hero::MSG_HERO_DETTACH_EQUIPMENT_REQ{.heroid = hero->id, .index = slot}); });
        drawOn<item::MSG_ITEM_CREATE_RESP, item::MSG_ITEM_UPDATE_RESP, item::MSG_ITEM_DELETE_RESP,
               hero::MSG_HERO_UPDATE_RESP>();
        drawUI();
    }

    void drawUI() override {
        const auto worn = g_tab<TAB_Item>(inSlot(hero->equip_hole, slot));
        nodes["Image_title"].setPicture({"res/icon/UITitle/title_", worn ? 15 : 19, ".png"});
        Node& current = nodes["Panel_now_equip"].setVisible(bool(worn));
        if (worn) drawPiece(current, *worn, {});
        const std::vector<ItemPtr> pieces = candidates();
        nodes["Image_no_list"].setVisible(pieces.empty());
        nodes["ListView_equip"]
            .setVisible(!pieces.empty())
            .fill(pieces, [this, worn](Node& cell, const ItemPtr& piece) {
                const TAB_Item& row = *g_tab<TAB_Item>(piece->configid);
                drawPiece(cell, row, piece->score);
                cell["Text_puton"].setText(g_getStrById(worn ? 136 /*更换*/ : 117 /*穿戴*/));
                cell["Button_puton"]
                    .setDot(!worn || std::pair(row.Quality, row.Star) > std::pair(worn->Quality, worn->Star), -6, -6)
                    .onTap([this, &row] {
                        sendAndClose(
                            hero::MSG_HERO_ATTACH_EQUIPMENT_REQ{.heroid = hero->id, .itemid = row.id, .index = slot});
                    });
            });
    }

    std::vector<ItemPtr> candidates() const {
        const int64_t type = g_tab<TAB_Hero>(hero->configid)->u_Equip[size_t(slot) - 1];
        std::vector<ItemPtr> pieces;
        for (const ItemPtr& item : ItemCache->itemInfo)
            if (item->heroid == 0 && g_tab<TAB_Item>(item->configid)->ItemType == type) pieces.push_back(item);
        const auto rank = [](const ItemPtr& piece) {
            return std::pair(piece->score, g_getEquipScore(piece->configid));
        };
        std::stable_sort(pieces.begin(), pieces.end(),
                         [&](const auto& one, const auto& other) { return rank(one) > rank(other); });
        return pieces;
    }

    // `score` is set for a piece in the bag, and empty for the worn one.
    void drawPiece(Node& cell, const TAB_Item& piece, std::optional<int64_t> score) {
        showIcon(cell["Panel_equip_item"], score ? itemIcon(piece.id, heldOf(piece.id)) : itemIcon(piece.id));
        cell["Text_equip_name"].setText(piece.s_Name).setColor(g_getColor(piece.Quality + 1));
        cell["Text_equip_lv"].setText({g_getStrById(20 /*等级：*/), 1});
        cell["Text_score"].setText({g_getStrById(118 /*装备评分：*/), g_getEquipScore(piece.id)});
        drawAttributes(cell["ListView_attrs"], attributesOf(piece.u_AttributeID.pairs()));
        cell["ListView_attrs"].setTouchable(false);
        cell.onTap([this, id = piece.id, score] { openWornPiece(id, hero, slot, score); });
    }

    template <class Request>
    void sendAndClose(const Request& request) {  // UIMyHero handles the answer
        send(request);
        close();
    }
};
}  // namespace
SAMPLE(UIMyHeroEquip, {{"equipIndex", 1}, {"heroData", sampleHero()}})
SCREEN(UIMyHeroEquip)
