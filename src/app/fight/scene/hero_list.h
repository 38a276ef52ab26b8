#pragma once
#include "kit/camp_strip.h"
#include "kit/fight_mode.h"

// The heroes that can be placed, under the buttons of their camps. A press of more than a second opens the details.
class HeroList {
public:
    HeroList(Node& layout, const FightMode&, const Draft&);

    std::function<void(const hero::Hero&)> onTap;

    int64_t selectRace() const { return _camps.camp(); }
    void drawHeros();          // sorts them again
    void updateAllHeroItem();  // redraws only the marks: no cell moves under the finger
    Node* cellOf(int64_t configid);

private:
    Node& _list;
    const FightMode& _mode;
    const Draft& _draft;
    std::vector<HeroPtr> _listed;
    CampStrip _camps;
    bool _held = false;  // a long press has opened the details: its release must not place the hero

    void drawCell(Node&, const HeroPtr&);
    void drawMarks(Node& cell, const hero::Hero&) const;
};
