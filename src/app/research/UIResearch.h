#pragma once
#include "kit/camp_strip.h"
#include "kit/host_screen.h"
#include "kit/material_picker.h"
#include "kit/returns_popup.h"

// What the pages and popups of the research lab call in UIResearch.
class Lab : public HostScreen {
public:
    virtual CampStrip& campStrip() = 0;
    virtual void listHeroes() = 0;                                  // lists the heroes of the open page again
    virtual void sendEff(const std::vector<int64_t>& heroids) = 0;  // plays the animation, then resolves the heroes
};

// The page that raises heroes of four and five stars.
class RisePage {
public:
    virtual ~RisePage() = default;
    // Lists all rises again. Chooses the rise of the hero `jumpTo` to `star`, or the first one.
    virtual void list(int64_t jumpTo = 0, int64_t star = 0) = 0;
    virtual void draw() = 0;
    virtual void take(SlotPicks) = 0;
};

std::unique_ptr<RisePage> risePage(Lab&);

// The page that turns heroes back into goods.
class ResolvePage {
public:
    virtual ~ResolvePage() = default;
    virtual void list() = 0;  // lists the heroes again, with none chosen
    virtual void draw() = 0;
    virtual void sendEff(const std::vector<int64_t>& heroids) = 0;
};

std::unique_ptr<ResolvePage> resolvePage(Lab&);

Awards returnsOf(const std::vector<int64_t>& heroids);  // what resolving the heroes gives
