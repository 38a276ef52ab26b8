#pragma once
#include "kit/fight_mode.h"

// The two grids before a battle: the marks on the ground, the figures on them, and the finger that moves the own ones.
class GridView {
public:
    GridView(FightScene&, const FightMode&);

    std::function<void(int slot)> onTap;
    std::function<void(int slot, int target)> onDrop;  // on another point of the formation

    void drawOwn();  // only where somebody else stands now
    void drawFoes(const Foes&);
    void playAid(int slot);  // a hero with a star of his aid project lights up
    void clear();            // for a battle: every panel is empty and at home, and takes no touch
    void hideMarks();

private:
    const FightScene& _scene;
    Node& _layout;
    const FightMode& _mode;
    const Draft& _draft;
    std::array<Point, PLACES + 1> _homes;  // by place; 0 is the own bench
    Point _otherBench;
    std::array<int64_t, 10> _shown{};  // by slot
    int _held = -1;                    // the slot under the finger
    bool _dragged = false;

    Node& panelOf(int place) const;
    Node& markOf(int place) const { return _layout[{"Image_hero_line_", place}]; }
    void putHome(int place);
    void touchHeroPanels(int slot, const Touch&);
    std::optional<int> slotUnder(int dragged) const;
};
