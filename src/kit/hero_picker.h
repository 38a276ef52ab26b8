#pragma once
#include "cache/materials.h"
#include "frame/ui_base.h"

// Options for `mayTake`.
struct Taking {
    bool askCore = true;       // asks again before a core hero is taken
    bool everyLineup = false;  // he must leave all line-ups, not only the defending ones
    bool lockedToo = false;    // allows locked heroes: for one that is changed, not used up
    TextId leftToast = 0;      // shown when he has left his line-ups
};

// Call this before a hero is used up. It refuses a hero that is locked or held by an exchange. For a core hero, or one
// in a line-up, it asks the player first. Then it calls `take`, perhaps seconds later: a screen passes bound(…).
void mayTake(const hero::Hero&, Fn take, Taking = {});
bool isGuarded(const hero::Hero&);  // locked or in a line-up: his icon has a padlock

// The icon of the material that a slot needs, grey until something is picked. `raised` is the hero that the material is
// for. If the slot needs the same hero, the icon shows him in the skin `skinid`.
std::unique_ptr<Node> materialIcon(const Material&, int64_t raised, bool picked, int64_t skinid = 0);

// Base class for popups in which the player ticks heroes, or items that can replace them. In onInit call `offer` or
// `offerItems`, and then HeroPicker::onInit. Roles of the layout: "candidates" (a list whose cell has "icon", "name"
// and "add"), "counter" and "ok". Copy res/ccs/UIMyHeroUp.xml.
class HeroPicker : public UIBase {
protected:
    size_t limit = 1;
    bool movesTick = true;  // with a limit of 1, a tap on another hero moves the tick; false: it is refused
    bool padlocks = true;
    bool lineupMarks = false;  // marks heroes in line-ups
    Taking taking;
    Picks picked;
    Picks elsewhere;  // picked for other slots: shown as ticked, and can't be picked
    Fn findMore;      // called by an extra last cell; without it, or in review mode, there is none

    void offerItems(const Material&, int64_t raised = 0);  // one cell for each unit; set the members above first
    void offer(const std::vector<HeroPtr>&);               // in this order
    const Picks& offered() const { return _offered; }
    virtual bool accepts(const Picked&) { return true; }  // if it refuses, it tells the player why
    virtual void done() = 0;                              // called by OK, after the popup has closed

    void onInit() override;
    void drawUI() override;

private:
    Picks _offered;
    void drawCell(Node& cell, const Picked&);
    void tapped(const Picked&);
    void tick(const Picked&);
};
