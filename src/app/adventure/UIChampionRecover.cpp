#include "app/adventure/hero_cells.h"
#include "app/adventure/invasion.h"
#include "frame/frame.h"

// The healing pool or the resurrection at the location that is its one argument.
class UIChampionRecover : public UIBase {
    const int64_t location = _args[0].toInt();
    const bool pool = cellAt(location).gtype != invasion::gt_resurrection;

    void onInit() override {
        nodes["Text_title"].setText(g_getStrById(pool ? 943 /*治疗泉*/ : 944 /*复活祭坛*/));
        nodes["Text_des"].setText(
            g_getStrById(pool ? 945 /*受伤的英雄恢复生命，对倒…*/ : 946 /*倒下的英雄重新站起来，受…*/));
        nodes["Image_recover"].setPicture({"res/icon/UIChampion/champion_recover_", pool ? 2 : 1, ".png"});
        nodes["Button_sure"].setVisible(cellAt(location).status == invasion::gs_select).onTap([this] { sure(); });
        submit(planewar::MSG_PLANEWAR_HIREHEROLIST_REQ{},
               [this] { drawInvaders(nodes["ListView_hero"], PlanewarCache->heroData); });
    }

    void sure() {
        const auto gains = [this](const HeroPtr& hero) { return isWounded(*hero) && (!pool || healthOf(*hero) > 0); };
        const auto take = [this] { submit(planewar::MSG_PLANEWAR_SELETE_REQ{.selectpos = location}, {.hide = true}); };
        if (std::any_of(PlanewarCache->heroData.begin(), PlanewarCache->heroData.end(), gains)) return take();
        confirm(g_getStrById(1698 /*没有受伤的英雄，确定要使…*/), take);
    }
};
SAMPLE(UIChampionRecover, Value::list({sampleLocation(invasion::gt_pool)}))
SCREEN(UIChampionRecover)
