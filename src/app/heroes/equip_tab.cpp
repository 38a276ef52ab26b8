#include "app/heroes/hero_tab.h"
#include "cache/CardCache.h"
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/hero_growth.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/icon.h"
#include "kit/openers.h"
#include "kit/slots.h"
#include "platform/widgets/stage.h"
#include "proto/totem.h"
#include "tables/collection.h"
#include "tables/global_value.h"

namespace {
// What the hero wears: four pieces of equipment, two runes and a card.
class EquipTab : public HeroTab {
    SlotRow pieces{panel, "Panel_equip_", 4, [this](int64_t slot, Slot::State state) { touchEquip(slot, state); }};
    SlotRow runes{panel, "Panel_equip_sp_", 2, [this](int64_t slot, Slot::State state) { touchRune(slot, state); }};
    int64_t equipIndex = 0, runeIndex = 0;  // the slots last tapped for this hero: effects play there
    bool isFrist = true;                    // the effect that points to an empty rune slot has not played yet
    double oneKeyAt = -1;                   // when the one key was last tapped, or has put something on

public:
    explicit EquipTab(HeroScreen& screen) : HeroTab(screen, "Panel_equip") {
        panel["Button_equip_up"].onTap([this] { onekeyEquip(); });
        panel["Panel_card"].onTap([this] { showCard(); });
        panel["Panel_equip_else"].onTap([] { g_showTipsById(3019 /*该栏位尚未开放*/); });
        screen.root()["Button_soul"].onTap([this] { openFor("UIEquipSoul", DlgManager::_ui); });
        screen.on([this](const hero::MSG_HERO_ATTACH_EQUIPMENT_RESP&) { equipAction(); });
        screen.on([this](const hero::MSG_HERO_DETTACH_EQUIPMENT_RESP&) { equipAction(); });
        screen.on([this](const hero::MSG_HERO_ATTACH_RUNE_RESP&) {
            this->screen.drawUI();
            runes.played(runeIndex);
        });
        screen.drawOn<hero::MSG_HERO_DETTACH_RUNE_RESP, item::MSG_ITEM_REFINE_RESP, hero::MSG_HERO_OPEN_SOUL_RESP,
                      hero::MSG_HERO_UPLEVEL_SOUL_RESP, hero::MSG_HERO_RESET_SOUL_RESP, totem::MSG_TOTEM_ATTACHE_RESP,
                      totem::MSG_TOTEM_DETTACH_RESP, totem::MSG_TOTEM_RESOLVE_RESP, totem::MSG_TOTEM_LEVEL_RESP,
                      totem::MSG_TOTEM_GRADE_RESP>();
    }

private:
    int64_t worn(int64_t slot) const { return inSlot(hero->equip_hole, slot); }
    bool wearsNothing() const { return !worn(1) && !worn(2) && !worn(3) && !worn(4); }

    bool oneKeyWears() const {  // otherwise the button takes all pieces off
        for (int64_t slot = 1; slot <= 4; slot++)
            if (HeroCache->reddotEquipPart(hero->id, slot)) return true;
        return wearsNothing();
    }

    void heroChanged() override {
        isFrist = true;
        equipIndex = runeIndex = 0;
    }

    void opened() override {
        g_checkWeakGuideOver("UIMyHero", "Button_equip");
        g_checkLearnTaskEnd("UIMyHero", "Button_equip");
    }

    void draw() override {
        for (int64_t slot = 1; slot <= 4; slot++) drawPiece(slot);
        drawRunes();
        drawCard();
        const bool wears = oneKeyWears();
        Node& button = panel["Button_equip_up"];
        panel["Text_equip_up"].setText(g_getStrById(wears ? 24 /*一键穿戴*/ : 321 /*一键卸下*/));
        if (wears)
            screen.addReddot(button, [id = hero->id] { return HeroCache->reddotHeroOneKeyEquip(id); },
                             {.dx = -8, .dy = -6});
        else
            screen.remReddot(button);
    }

    void drawPiece(int64_t slot) {
        const int64_t soul = shownSoulLevel(*hero, slot);
        auto icon = worn(slot) ? itemIcon(worn(slot), {.soulLv = soul > 0 ? soul : -1}) : nullptr;
        if (icon && marlo())
            (*icon)["Image_bg"].setPicture(
                {"res/icon/HeroQuality/quality_equip_", g_tab<TAB_Item>(worn(slot))->Quality, ".png"});
        pieces.draw(slot, Slot::holding(std::move(icon)));
        screen.addReddot(pieces[slot], [id = hero->id, slot] { return HeroCache->reddotEquipPart(id, slot); },
                         {.dx = -6, .dy = -6});
    }

    void drawRunes() {
        const auto row = g_tab<TAB_Hero>(hero->configid);
        for (int64_t slot = 1; slot <= 2; slot++) {
            const List need = row->u_Rune[size_t(slot) - 1];  // {type, level, star}
            const int64_t level = need[1], star = need[2];
            const ItemPtr rune = ItemCache->getItemInfo(inSlot(hero->rune_hole, slot));
            screen.addReddot(runes[slot], [id = hero->id, slot] { return HeroCache->reddotHeroRunePart(id, slot); },
                             {.dx = -6, .dy = -6});
            if (!need.size() || (hero->star < star && !getElevateStarInfo(row->StarID, star))) {
                runes.draw(slot, {Slot::Gone});
            } else if (hero->lv < level || hero->star < star) {
                runes.draw(slot, Slot::closed(star ? g_getStrById(23 /*%s星开启*/, {star})
                                                   : g_getStrById(7 /*%s级开启*/, {level})));
            } else {
                runes.draw(slot, Slot::holding(rune ? itemIcon(rune->configid) : nullptr));
                if (!rune && std::exchange(isFrist, false)) runes.played(slot, 41, "animation_1");
            }
        }
        panel["Panel_runes"].setVisible(runes[1].visible() || runes[2].visible());
    }

    static bool cardsAreOpen() { return g_player.levelid >= globalValue(CARD_STAGE); }

    void drawCard() {
        const bool shown = !g_is_ios_check && hero->star >= globalValue(CARD_STAR) &&
                           (cardsAreOpen() || g_player.levelid >= globalValue(CARD_PREVIEW_STAGE));
        panel["Panel_cards"].setVisible(shown);
        if (!shown) return;
        Node& slot = panel["Panel_card"];
        slot["Image_card_mask"].setVisible(!cardsAreOpen());
        slot["Image_card_add"].setVisible(cardsAreOpen() && !hero->totemid);
        slot["Image_level_bg"].setVisible(hero->totemid);
        slot["Panel_item"].clear();
        screen.addReddot(slot, [id = hero->id] { return HeroCache->checkTotemReddot(id); }, {.dx = -6, .dy = -6});
        if (!hero->totemid) return;
        showIcon(slot["Panel_item"], itemIcon(g_tab<TAB_Totem>(hero->totemid)->Icon));
        slot["Text_level"].setText(levelText(CardCache->getCard(hero->totemid).lv));
    }

    void touchEquip(int64_t slot, Slot::State state) {
        equipIndex = slot;
        if (state == Slot::Empty) return choosePiece(hero, slot);
        const ItemPtr piece = ItemCache->getItemInfoByConfigid(worn(slot));
        openWornPiece(worn(slot), hero, slot, piece ? piece->score : 0);
    }

    void touchRune(int64_t slot, Slot::State state) {
        if (state == Slot::Closed) return;
        runeIndex = slot;
        if (state == Slot::Empty)
            return void(
                g_openDlgWithName("UIMyHeroRune", DlgManager::_window, {{"runeIndex", slot}, {"heroData", hero}}));
        const ItemPtr rune = ItemCache->getItemInfo(inSlot(hero->rune_hole, slot));
        if (!rune) return g_showTipsById(161 /*暂未开放*/);
        openWornRune(rune, hero, slot);
    }

    void showCard() {
        if (!cardsAreOpen())
            return g_showTipsById(3243 /*拥有%s星英雄且通关%s关后开…*/,
                                  {globalValue(CARD_STAR), globalValue(CARD_STAGE)});
        if (!hero->totemid) return openFor("UICardSelect", DlgManager::_ui);
        g_openDlgWithName(
            "UICardRaise", DlgManager::_ui,
            {{"heroData", hero}, {"data", std::make_shared<totem::Totem>(CardCache->getCard(hero->totemid))}});
    }

    void onekeyEquip() {
        constexpr double PAUSE = .75;  // seconds in which a further tap doesn't take the pieces off again
        const double now = g_manager->stage->now();
        const bool tapsOn = now - std::exchange(oneKeyAt, now) < PAUSE;
        const int64_t* const best = ItemCache->free().equipScore;
        if (g_manager->find("UIGuildTask") && *std::max_element(best + 1, best + 5) < 0)
            return g_checkLearnTaskEnd("UIMyHero", "Button_equip_up");
        if (oneKeyWears())
            screen.submit(hero::MSG_HERO_AUTO_ATTACH_EQUIPMENT_REQ{.heroid = hero->id},
                          [this, dressed = hero->id] { onekeyEquipAction(dressed); });
        else if (!tapsOn && !g_manager->isHastyTap())
            screen.submit(hero::MSG_HERO_AUTO_DETTACH_EQUIPMENT_REQ{.heroid = hero->id}, [this] { screen.drawUI(); });
    }

    void onekeyEquipAction(int64_t dressed) {
        screen.drawUI();
        g_checkWeakGuideOver("UIMyHero", "Button_equip_up");
        g_checkLearnTaskEnd("UIMyHero", "Button_equip_up");
        if (dressed != hero->id) return;
        oneKeyAt = g_manager->stage->now();
        for (int64_t slot = 1; slot <= 4; slot++)
            if (worn(slot)) pieces.played(slot);
        if (wearsNothing()) g_openTips("没有可以穿戴的装备");
    }

    void equipAction() {
        screen.drawUI();
        g_checkLearnTaskEnd("UIMyHero");
        if (!equipIndex || g_manager->find("UIEquipSoul")) return;
        pieces.played(equipIndex);
        if (wearsNothing()) g_showTipsById(1103 /*当前没有穿戴装备*/);
    }
};
}  // namespace

std::unique_ptr<HeroTab> equipTab(HeroScreen& screen) { return std::make_unique<EquipTab>(screen); }
