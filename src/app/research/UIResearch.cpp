#include "app/research/UIResearch.h"

#include "cache/player.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/tabs.h"

namespace {
// Raises and resolves heroes. Opened on the page `_type`, or with the rise of the hero `configid` to `star` chosen.
class UIResearch : public Lab, public TakesMaterial {
    enum : int64_t { Rise = 1, Resolve };
    static constexpr int64_t COINS[] = {HERO_EXP, HERO_ESSENCE, BREAK_STONE};  // the counters of the marlo edition
    const int64_t firstPage = within(_args["_type"].toInt(Rise), Rise, Resolve);
    int64_t jumpTo = _args["configid"].toInt();
    const int64_t jumpStar = _args["star"].toInt();
    CampStrip strip{nodes["Panel_camps"], [this](int64_t) { listHeroes(); }};
    Tabs tabs{nodes, [this](int64_t) { choosePage(); }};
    const std::unique_ptr<RisePage> rise = risePage(*this);
    const std::unique_ptr<ResolvePage> resolve = resolvePage(*this);

    CampStrip& campStrip() override { return strip; }
    void sendEff(const std::vector<int64_t>& heroids) override { resolve->sendEff(heroids); }
    void setStarUpNeedHeros(SlotPicks picks) override { rise->take(std::move(picks)); }

    void onInit() override {
        nodes["Button_question"].onTap([] { g_openRule(22 /*英雄合成*/); });
        nodes["Button_tips"].onTap([] { g_openRule(23 /*英雄分解*/); });
        nodes["Button_shop"].onTap([] { openMall(Mall::Heroes); });
        if (marlo()) {
            nodes["Panel_money"].setVisible(firstPage == Resolve);
            for (int i = 0; i < 3; i++)
                nodes[{"Button_coins_add_", i + 1}].onTap([i] { g_showItemNotEnough(COINS[i]); });
            on([this](const player::MSG_PLAYER_UPDATE_RESP&) { drawCoins(); });
        }
        tabs.select(g_is_ios_check && !jumpTo ? Resolve : firstPage);
    }

    // The player has looked up on one page where an item comes from, and goes to the other page.
    void openedAgain(DlgManager::Layer, const Value& args, int) override {
        const int64_t wanted = within(args["_type"].toInt(tabs.page()), Rise, Resolve);
        if (wanted != tabs.page()) tabs.select(wanted);
    }

    void closeUI() override { delayClose(); }

    void choosePage() {
        const bool rising = tabs.page() == Rise;
        nodes["Image_research_bg"].setPicture({"res/images/UIResearch/research_bg_", tabs.page(), ".png"});
        for (const char* name : {"Panel_compose", "ListView_hero_star", "Panel_compose_actions", "Button_question"})
            nodes[name].setVisible(rising);
        for (const char* name : {"Panel_sendback", "ListView_back_hero", "Panel_sendback_actions", "Button_tips"})
            nodes[name].setVisible(!rising);
        listHeroes();
    }

    void listHeroes() override {
        for (int64_t camp = 1; camp <= 6; camp++) remReddot(strip.button(camp)["Image_camp_mark"]);
        if (tabs.page() == Rise)
            rise->list(std::exchange(jumpTo, 0), jumpStar);
        else
            resolve->list();
        drawCoins();
    }

    void drawUI() override {
        if (tabs.page() == Rise)
            rise->draw();
        else
            resolve->draw();
        drawCoins();
    }

    void drawCoins() {
        for (int i = 0; i < 3 && marlo(); i++) showHeld(nodes[{"Text_coins_num_", i + 1}], COINS[i]);
    }
};
}  // namespace
SCREEN(UIResearch)
