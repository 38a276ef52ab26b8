#include "app/heroes/hero_tab.h"
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "kit/openers.h"
#include "kit/popups.h"
#include "kit/slots.h"
#include "proto/treasure.h"
#include "tables/treasure.h"

namespace {
// The hero's four treasures around the picture of their suit, and the ways to more of them.
class TreasureTab : public HeroTab {
    SlotRow slots{panel, "Panel_treasure_", 4, [this](int64_t slot, Slot::State) { changeTreasure(slot); }};
    std::optional<std::array<int64_t, 4>> holes;  // as last drawn for this hero: effects play only for changes
    bool drawnBefore = false;

public:
    explicit TreasureTab(HeroScreen& screen) : HeroTab(screen, "Panel_treasure") {
        panel["Button_rule"].onTap([] { g_openRule(73 /*宝具说明*/); });
        panel["Button_tre_list"].onTap([] { g_openDlgWithName("UITreasureList"); });
        panel["Button_tre_get"].onTap([] { g_openDlgWithName("UITreasureFete"); });
        panel["Button_tre_shop"].onTap([] { g_openDlgWithName("UITreasureShop"); });
        panel["Image_tre_suit"].onTap([this] { openFor("UIMyHeroTreasureSuit"); });
        panel["Button_tre_preview"].onTap([this] { openTreasureAdd(); });
        screen.drawOn<hero::MSG_HERO_ATTACH_TREASURE_RESP, hero::MSG_HERO_DETTACH_TREASURE_RESP,
                      hero::MSG_HERO_AUTO_ATTACH_TREASURE_RESP, treasure::MSG_TREASURE_EXCHANGE_RESP>();
    }

private:
    ItemPtr worn(int64_t slot) const { return ItemCache->getItemInfo(inSlot(hero->treasure_hole, slot)); }
    int64_t kindIn(int64_t slot) const { return worn(slot) ? g_tab<TAB_Treasure>(worn(slot)->configid)->Type : 0; }
    bool wearsAny() const { return worn(1) || worn(2) || worn(3) || worn(4); }

    int64_t fullSuit() const {  // the kind of the complete suit, or 0
        return kindIn(1) == kindIn(2) && kindIn(2) == kindIn(3) && kindIn(3) == kindIn(4) ? kindIn(1) : 0;
    }

    void heroChanged() override {
        holes.reset();
        drawnBefore = false;
    }

    void opened() override {
        g_checkWeakGuideOver("UIMyHero", "Button_treasure");
        g_checkLearnTaskEnd("UIMyHero", "Button_treasure");
        if (std::exchange(drawnBefore, true)) celebrateSuit();
    }

    void draw() override {
        const int64_t suit = fullSuit();
        std::array<int64_t, 4> now{};
        for (int64_t slot = 1; slot <= 4; slot++) {
            const ItemPtr item = worn(slot);
            slots.draw(slot, Slot::holding(item ? itemIcon(item->configid, {.uiFrom = true}) : nullptr));
            if (item)
                g_showItemTips(slots[slot], {{"configid", item->configid}, {"netData", item}, {"uiFrom", "UIMyHero"}});
            now[size_t(slot) - 1] = item ? item->id : 0;
            if (item && holes && (*holes)[size_t(slot) - 1] != item->id) slots.played(slot);
            screen.addReddot(slots[slot],
                             [id = hero->id, index = slot] { return HeroCache->reddotTreasurePostion(id, index); },
                             {.dx = -6, .dy = -6});
            panel[{"Panel_part_", slot}].setVisible(item && !suit);
            if (item)
                panel[{"Image_part_", slot}].setPicture(
                    {"res/icon/Treasure/treasure_", kindIn(slot), "_", slot, ".png"});
        }
        if (holes && *holes != now) celebrateSuit();
        holes = now;
        panel["Image_suit_bg"].setVisible(wearsAny());
        panel["Text_no_treasure"].setVisible(!wearsAny());
        for (const auto& [image, picture] :
             {std::pair{"Image_big_tre_bg", ""}, {"Image_suit_light", "suit_"}, {"Image_suit_light_bg", "suit_bg_"}})
            panel[image].setVisible(suit).setPicture({"res/icon/Treasure/treasure_", picture, suit, ".png"});
    }

    void celebrateSuit() {
        if (!fullSuit()) return;
        panel["Panel_suit_effect"].clear();
        playEffect(panel["Panel_suit_effect"], 41, "animation_1");
    }

    void changeTreasure(int64_t slot) {
        g_openDlgWithName("UIMyHeroTreasureList", DlgManager::_window, {{"position", slot}, {"heroid", hero->id}});
    }

    void openTreasureAdd() {
        if (!wearsAny()) return g_showTipsById(2793 /*尚未穿戴宝具*/);
        openTreasureBonus(hero);
    }
};
}  // namespace

std::unique_ptr<HeroTab> treasureTab(HeroScreen& screen) { return std::make_unique<TreasureTab>(screen); }
