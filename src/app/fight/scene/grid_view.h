#pragma once
#include "kit/fight_mode.h"

// Both grids before a battle: marks on the ground, figures, and the dragging of the player's own figures.
class GridView {
public:
    GridView(FightScene&, const FightMode&);

    std::function<void(int slot)> onTap;
    std::function<void(int slot, int target)> onDrop;  // on another point of the formation

    void drawOwn();  // redraws only the slots whose hero has changed
    void drawFoes(const Foes&);
    void playAid(int slot);  // the effects of the hero's aid project
    void clear();            // for a battle: empties the panels, puts them back in place and makes them ignore touches
    void hideMarks();

private:
    const FightScene& _scene;
    Node& _layout;
    const FightMode& _mode;
    const Draft& _draft;
    std::array<Point, PLACES + 1> _homes;  // by place; 0 is the own bench
    Point _otherBench;
    std::array<int64_t, 10> _shown{};  // ids of the drawn heroes, by slot
    int _held = -1;                    // the slot under the finger
    bool _dragged = false;

    Node& panelOf(int place) const;
    Node& markOf(int place) const { return _layout[{"Image_hero_line_", place}]; }
    void putHome(int place);
    void touchHeroPanels(int slot, const Touch&);
    std::optional<int> slotUnder(int dragged) const;
};
