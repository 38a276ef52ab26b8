#pragma once
#include <set>

#include "app/all_hero/all_hero.h"
#include "kit/host_screen.h"

// The hub's list of tiers, the highest at the top, with their boxes and seats and the player's walking figure.
class TierLadder {
public:
    TierLadder(HostScreen&, Fn fight);
    void draw();  // boxes and head-counts
    void drawStatus();

    void stepBack(bool isUp);
    void scrollToFigure(double seconds = 0);
    void jump();  // to the tier of the score, if the figure stands elsewhere

private:
    HostScreen& _hub;
    CompetitionState& _state = *CompetitionCache;
    std::map<int64_t, Node*> _rows;  // by tier
    int64_t _standing = 0;           // the tier on which the figure is shown
    std::set<int64_t> _claiming;     // tiers whose box is being claimed: the answer hasn't come yet
    bool _jumping = false;

    void addRow(const TAB_NationalArena&, const Fn& fight);
    void drawBox(Node& row, const TAB_NationalArena&) const;
    bool canClaim(const TAB_NationalArena&) const;
    void openBox(const TAB_NationalArena&);
    void markRow(int64_t tier);
    void walk();
    void land();
    Node& floor() const { return (*_rows.at(_standing))["Panel_your_effect"]; }
};

// The panel above the list: the player's tier, and his score on a bar with six markers.
void drawTierPanel(Node& hub);
double tierBarPercent(int64_t score);
