#pragma once
#include "cache/owned.h"
#include "frame/ui_base.h"
#include "kit/camp_strip.h"

// A popup in which up to five heroes of different kinds are chosen for a fight without places.
// res/ccs/UIMazeLine.xml is a layout to copy.
class PartyPicker : public UIBase {
protected:
    static constexpr size_t PLACES = 5;

    virtual void done(const std::vector<int64_t>& heroids) = 0;  // at least one; the popup is still open
    virtual void filledAtOnce() {}                               // "Button_line" has placed the strongest

    void onInit() override;
    void drawUI() override;
    void beginWith(const std::vector<int64_t>& heroids);  // those whom the player still has

private:
    std::vector<HeroPtr> _slots = std::vector<HeroPtr>(PLACES), _roster;
    CampStrip _camps{nodes["Panel_camps"], [this](int64_t) { listCamp(); }};

    void listCamp();
    TextId place(const HeroPtr&);  // why not, or 0
    void choose(HeroPtr);
    void placeStrongest();
    void accept();
};
