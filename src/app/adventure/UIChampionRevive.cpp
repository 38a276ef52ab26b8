#include "app/adventure/hero_cells.h"
#include "app/adventure/invasion.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "kit/popups.h"

// Spends a life crystal on the heroes of the invasion.
class UIChampionRevive : public UIBase {
    void onInit() override {
        nodes["Button_help"].onTap([] { g_openRule(44 /*复活水晶*/); });
        nodes["Button_sure"].onTap([this] { sure(); });
        updateData();
    }

    void updateData() {
        showHeld(nodes["Text_need_money"], LIFE_CRYSTAL);
        submit(planewar::MSG_PLANEWAR_HIREHEROLIST_REQ{},
               [this] { drawInvaders(nodes["ListView_goods"], invadersByStar(), openHeroDetails); });
    }

    void sure() {
        if (!holdsOr(Short::Offer, {{LIFE_CRYSTAL, 1}})) return;
        const std::vector<HeroPtr>& heroes = PlanewarCache->heroData;
        const bool needed =
            std::any_of(heroes.begin(), heroes.end(), [](const HeroPtr& hero) { return isWounded(*hero); });
        confirm(g_getStrById(needed ? 1876 /*确定使用吗？*/ : 1698 /*没有受伤的英雄，确定要使…*/), [this] {
            submit(planewar::MSG_PLANEWAR_USEITEM_REQ{.configid = LIFE_CRYSTAL, .num = 1}, [this] { updateData(); },
                   {.toast = 1119 /*使用成功*/});
        });
    }
};
SCREEN(UIChampionRevive)
