#include "cache/CardCache.h"
#include "cache/HeroCache.h"
#include "cache/PlayerCache.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/cards.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "kit/jump.h"
#include "kit/tabs.h"

using namespace totem;

namespace {
// The cards that `heroData` can wear, and those that the player has yet to find.
class UICardSelect : public UIBase {
    enum Page { Owned = 1, Missing };
    const HeroPtr hero = _args["heroData"].to<hero::Hero>();
    Node& list = nodes["ListView_list_no_have"];
    const std::string noneOwned = nodes["Text_no_list_des"].text();
    Tabs tabs{nodes, [this](int64_t) {
                  list.scrollTo(0);
                  drawUI();
              }};

    void onInit() override {
        nodes["Button_go"].onTap([] { goToPlace(source::Expedition); });
        onAny([this](const MSG_TOTEM_LIST_RESP&) { drawUI(); });
        on([this](const MSG_TOTEM_ATTACHE_RESP&) { close(); });
        on([this](const MSG_TOTEM_DETTACH_RESP&) { close(); });
        send(MSG_TOTEM_LIST_REQ{});
        tabs.select(Owned);
    }

    void drawUI() override {
        const bool owned = tabs.page() == Owned;
        auto types = g_tabSrc<TAB_Totem>([owned](const TAB_Totem& row) { return CardCache->owns(row.id) == owned; });
        nodes["Image_no_list"].setVisible(types.empty());
        nodes["Text_no_list_des"].setText(owned ? noneOwned : g_getStrById(3241 /*已经集齐了全部卡片*/));
        list.fill(std::move(types), [this, owned](Node& cell, const TAB_Totem* type) { drawCell(cell, *type, owned); });
    }

    void drawCell(Node& cell, const TAB_Totem& type, bool owned) {
        const TotemCard card = CardCache->getCard(type.id);
        const HeroPtr wearer = HeroCache->getHeroInfo(card.heroid);
        showIcon(cell["Panel_card_item"].onTap([card] { openCardDetails(card); }), cardIcon(card));
        cell["Text_name"].setText(type.s_Name);
        cell["Text_name_1"].setText(g_getStrById(3105 /*卡片*/));
        cell["Text_name_2"].setText(type.s_Des).setVisible(!owned);
        cell["Image_level_bg"].setVisible(owned)["Text_level"].setText(levelText(card.lv));
        Node &worn = cell["Panel_hero"], &free = cell["Panel_no_hero"];
        worn.setVisible(owned && card.heroid)["Button_dress"].setVisible(card.heroid != hero->id);
        free.setVisible(owned && !card.heroid);
        for (Node* panel : {&worn, &free}) (*panel)["Button_dress"].onTap([this, card] { wear(card); });
        if (cell["Panel_hero_item"].setVisible(bool(wearer)).visible())
            showIcon(cell["Panel_hero_item"], heroIcon(*wearer));
    }

    void wear(const TotemCard& card) {
        if (isPending<MSG_TOTEM_ATTACHE_REQ>()) return;
        if (hero->totemid) send(MSG_TOTEM_DETTACH_REQ{.configid = hero->totemid, .heroid = hero->id});
        if (card.heroid) send(MSG_TOTEM_DETTACH_REQ{.configid = card.configid, .heroid = card.heroid});
        submit(MSG_TOTEM_ATTACHE_REQ{.configid = card.configid, .heroid = hero->id},
               [action = PlayerCache->oneAction()] {});
    }
};
}  // namespace
SAMPLE(UICardSelect, {{"heroData", sampleHero()}})
SCREEN(UICardSelect)
