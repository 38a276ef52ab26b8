#pragma once
#include "app/fight/scene/grid_view.h"
#include "app/fight/scene/hero_list.h"
#include "app/fight/scene/side_slots.h"

// All that edits the scene's draft before a battle: the grid, the hero list, the slots beside the grid, and the tabs or
// teams.
class EditingView {
public:
    // `drawScene` is called after each change, and calls `draw`.
    EditingView(FightScene&, const FightMode&, Fn drawScene);

    GridView grid;
    HeroList list;
    SideSlots slots;

    void draw();

private:
    FightScene& _scene;
    const FightMode& _mode;
    Draft& _draft;
    const Fn _drawScene;

    void touchHeroFunc(const hero::Hero&);
    void oneKeyLineup();
    void drawPages();
};
