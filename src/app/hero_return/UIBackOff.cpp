#include "app/hero_return/UIBackOff.h"

#include "app/hero_return/back_pages.h"
#include "frame/frame.h"
#include "kit/popups.h"
#include "kit/tabs.h"

namespace {
// The building in which heroes of high star are returned, converted or fall back. Opened with `selectPage`, or without.
class UIBackOff : public HostScreen, public ReturnBuilding {
    const int64_t firstPage = within(_args["selectPage"].toInt(1), 1, 3);
    Node* const panels[3] = {&nodes["Panel_hero_return"], &nodes["Panel_cont_conver"],
                             &nodes["Panel_space_time_return"]};
    ReturnPage returning{*this, *panels[0], nodes["Panel_return_effect"]};
    ConversionPage conversion{*this, *panels[1]};
    FallbackPage fallback{*this, *panels[2]};
    Tabs tabs{nodes, [this](int64_t page) { changeType(page); }};
    std::array<int64_t, 3> shownPayment{};

    void setReturnHero(HeroPtr hero) override { returning.setReturnHero(std::move(hero)); }
    void selectCostHero(std::vector<HeroPtr> heroes) override { conversion.selectCostHero(std::move(heroes)); }
    void setSpace(HeroPtr hero) override { fallback.setSpace(std::move(hero)); }

    void onInit() override {
        nodes["Button_details"].onTap([] { g_openRule(29 /*英雄归还*/); });
        nodes["Button_details_1"].onTap([] { g_openRule(30 /*英雄转换*/); });
        nodes["Button_details_2"].onTap([] { g_openRule(31 /*英雄退阶*/); });
        tabs.select(firstPage);
    }

    void changeType(int64_t page) {
        nodes["Image_big_bg"].setPicture({"res/images/UIBackOff/backoff_bg_", page, ".png"});
        nodes["Panel_return_effect"].setVisible(page == 1);
        for (int64_t one = 1; one <= 3; one++) panels[one - 1]->setVisible(one == page);
        returning.setReturnHero(nullptr);
        conversion.changeRace(ALL_CAMPS);
        fallback.setSpace(nullptr);
    }

    // Redraws when a balance or the number of free runs has changed.
    void update() override {
        const std::array<int64_t, 3> payment{heldOf(returning.currency()), heldOf(conversion.currency()),
                                             returning.freeRuns() + fallback.freeRuns()};
        if (std::exchange(shownPayment, payment) != payment) drawUI();
        lightGate();
    }

    // As many stars shine in the moon gate as the chosen hero has.
    void lightGate() {
        const HeroPtr& hero = tabs.page() == 1   ? returning.hero()
                              : tabs.page() == 2 ? conversion.hero()
                                                 : fallback.hero();
        for (int64_t star = 1; star <= 9; star++)
            nodes[{"Image_gate_star_", star}].setVisible(hero && hero->star >= star);
        nodes["Image_gate_beam"].setVisible(hero && tabs.page() != 2);
    }

    void drawUI() override {
        returning.draw();
        conversion.draw();
        fallback.draw();
    }
};
}  // namespace
SCREEN(UIBackOff)
