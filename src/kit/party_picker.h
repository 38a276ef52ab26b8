#pragma once
#include "cache/owned.h"
#include "frame/ui_base.h"
#include "kit/camp_strip.h"

// Base class for popups in which the player chooses up to five different heroes, for a fight in which places don't
// matter. Copy the layout res/ccs/UIMazeLine.xml.
class PartyPicker : public UIBase {
protected:
    static constexpr size_t PLACES = 5;

    virtual void done(const std::vector<int64_t>& heroids) = 0;  // at least one; the popup is still open
    virtual void filledAtOnce() {}                               // "Button_line" has placed the strongest heroes

    void onInit() override;
    void drawUI() override;
    void beginWith(const std::vector<int64_t>& heroids);  // skips heroes that the player no longer has

private:
    std::vector<HeroPtr> _slots = std::vector<HeroPtr>(PLACES), _roster;
    CampStrip _camps{nodes["Panel_camps"], [this](int64_t) { listCamp(); }};

    void listCamp();
    TextId place(const HeroPtr&);  // the toast that says why not, or 0
    void choose(HeroPtr);
    void placeStrongest();
    void accept();
};
