#pragma once
#include "kit/fight_mode.h"

// What a line-up has beside its grid, while it is edited: formation, artifact, supporter and the reinforcement's
// pedestal. Whoever stands on that belongs to the GridView.
class SideSlots {
public:
    SideSlots(FightScene&, const FightMode&);

    void draw();
    void hideButtons();                    // leaves only what will fight
    void makeWayFor(const BattlePlayer&);  // which has just put its own artifacts, supporters and reinforcements there
    void clear();                          // before it does

private:
    FightScene& _scene;
    Node& _layout;
    const FightMode& _mode;
    const Point _pedestals[2];
    std::string _artifact = "?", _pedestal;  // as drawn last: what has not changed goes on moving

    void openPopup(const char* screen, const Value& args) const;
    void drawFormation();
    void initWeapon();
    void initHearten();
    void initReliefer();
};
