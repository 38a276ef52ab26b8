#include "frame/frame.h"
#include "kit/hero_widgets.h"
#include "kit/items.h"
#include "kit/returns_popup.h"
#include "kit/rich_text.h"
#include "tables/hero.h"

namespace {
// Resets `heroData` to level 1 and returns what its levels have cost. The popup appears with the server's preview.
class UIMyHeroRebirth : public ReturnsPopup {
    const HeroPtr hero = _args["heroData"].to<hero::Hero>();
    const int64_t level = hero->lv;
    const Cost price = priceAt(level);

    static Cost priceAt(int64_t level) {
        for (const TAB_HeroReborn& row : g_tabSrc<TAB_HeroReborn>())
            if (level >= row.u_Level[0] && level <= row.u_Level[1] && row.u_Cost.size() > 1)
                return {{row.u_Cost[0], row.u_Cost[1]}};
        return {};
    }

    item::Award itself() const { return {.configid = hero->configid, .count = 1, .star = hero->star, .lv = 1}; }

    void onInit() override {
        on([this](const hero::MSG_HERO_RESET_PREVIEW_RESP& preview) {
            // The preview shown so far may have been a late answer about another hero.
            if (_root.visible()) drawPreview(preview);
        });
        submit(hero::MSG_HERO_RESET_PREVIEW_REQ{.heroid = hero->id},
               [this](const hero::MSG_HERO_RESET_PREVIEW_RESP& preview) { drawPreview(preview); }, {.hide = true});
    }

    void drawUI() override {
        if (hero->lv != level) close();  // the hero has been reset, but the answer was lost
    }

    void drawPreview(const hero::MSG_HERO_RESET_PREVIEW_RESP& preview) {
        Awards returns{itself()};
        for (size_t i = 0; i < std::min(preview.itemid.size(), preview.itemnum.size()); i++)
            returns.push_back({.configid = preview.itemid[i], .count = preview.itemnum[i]});
        const auto item = g_tab<TAB_Item>(hero->configid);
        std::string_view colour = g_tab<TAB_Color>(item->Quality)->s_Color;
        if (!colour.empty() && colour[0] == '#') colour.remove_prefix(1);
        showReturns(
            g_getStrById(1614 /*将%s%s*/, {colour, item->s_Name, g_getStrById(1623 /*变回初始状态，并返还培养…*/)}),
            returns);
        drawCost(nodes["Panel_cost"], price, 1, CostLook::Price);

        const bool usedUp = preview.maxcount > 0 && preview.count >= preview.maxcount;
        const Words left{std::max<int64_t>(preview.maxcount - preview.count, 0), "/", preview.maxcount};
        setRich(nodes["Text_remain"].setVisible(preview.maxcount > 0),
                g_getStrById(usedUp ? 1624 /*今日可重生：%s*/ : 1616 /*今日可重生：%s*/, {left}));
        nodes["Button_rebirth"].setGrey(usedUp);
        show();
    }

    void giveUp() override {
        if (price.empty() || !holdsOr(Short::Offer, price)) return;
        submit(hero::MSG_HERO_RESET_REQ{.heroid = hero->id}, [this](const hero::MSG_HERO_RESET_RESP& answer) {
            Awards rewards{itself()};
            rewards.insert(rewards.end(), answer.award.begin(), answer.award.end());
            close();
            g_award(rewards);
        });
    }
};
}  // namespace
SAMPLE(UIMyHeroRebirth, {{"heroData", sampleHero()}})
SCREEN(UIMyHeroRebirth)
