#pragma once
#include "cache/materials.h"
#include "frame/ui_base.h"

// What is asked before a hero is given up.
struct Taking {
    bool askCore = true;       // whether a core hero is really meant
    bool everyLineup = false;  // it must leave all line-ups, not only those that others can attack
    bool lockedToo = false;    // for a hero that is changed and not consumed
    TextId leftToast = 0;      // tells that it has left its places
};
// Refuses a hero that is locked or held by an exchange, asks for a core hero, has a placed one unloaded, and then runs
// `take`, which may be later: a screen passes bound(…).
void mayTake(const hero::Hero&, Fn take, Taking = {});
bool isGuarded(const hero::Hero&);  // locked or placed: its icon wears the padlock

// The icon of what a slot asks for, grey while nothing is picked. `skinid` dresses the hero that it names.
std::unique_ptr<Node> materialIcon(const Material&, int64_t raised, bool picked, int64_t skinid = 0);

// A popup in which heroes and substitutes are ticked. Its onInit says what is offered and then calls this one's.
// Roles of the layout: "candidates" (a list whose cell has "icon", "name" and "add"), "counter" and "ok";
// res/ccs/UIMyHeroUp.xml is one to copy.
class HeroPicker : public UIBase {
protected:
    size_t limit = 1;
    bool movesTick = true;  // with a limit of 1; else a full slot is refused
    bool padlocks = true;
    bool lineupMarks = false;  // on heroes that are placed
    Taking taking;
    Picks picked;
    Picks elsewhere;  // shown as ticked, and not to be had
    Fn findMore;      // what the last cell does; there is none without it, nor in review mode

    void offerItems(const Material&, int64_t raised = 0);  // a cell for each unit; set the members above first
    void offer(const std::vector<HeroPtr>&);               // in this order
    const Picks& offered() const { return _offered; }
    virtual bool accepts(const Picked&) { return true; }  // a rule of its own, which says why not
    virtual void done() = 0;                              // with OK; the popup has closed

    void onInit() override;
    void drawUI() override;

private:
    Picks _offered;
    void drawCell(Node& cell, const Picked&);
    void tapped(const Picked&);
    void tick(const Picked&);
};
