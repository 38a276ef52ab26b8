#include "app/adventure/hero_cells.h"
#include "frame/frame.h"
#include "proto/planewar.h"

// All heroes of the invasion, own and hired, with their health.
class UIChampionSpriteBag : public UIBase {
    void onInit() override {
        submit(planewar::MSG_PLANEWAR_HIREHEROLIST_REQ{},
               [this] { drawInvaders(nodes["ListView_hero"], invadersByStar(), lookAtHero); });
    }
};
SCREEN(UIChampionSpriteBag)
