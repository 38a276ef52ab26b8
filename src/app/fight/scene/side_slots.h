#pragma once
#include "kit/fight_mode.h"

// What surrounds the grid while a line-up is edited: formation, artifact, supporter and the reinforcement's pedestal.
// The hero on that pedestal is drawn by the GridView.
class SideSlots {
public:
    SideSlots(FightScene&, const FightMode&);

    void draw();
    void hideButtons();                    // leaves only what takes part in the battle
    void makeWayFor(const BattlePlayer&);  // call it after the battle has drawn its own artifacts and reinforcements
    void clear();                          // call it before the battle is drawn

private:
    FightScene& _scene;
    Node& _layout;
    const FightMode& _mode;
    const Point _pedestals[2];
    std::string _artifact = "?", _pedestal;  // as drawn last; unchanged ones keep their animation

    void openPopup(const char* screen, const Value& args) const;
    void drawFormation();
    void initWeapon();
    void initHearten();
    void initReliefer();
};
