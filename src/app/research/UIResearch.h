#pragma once
#include "kit/camp_strip.h"
#include "kit/host_screen.h"
#include "kit/material_picker.h"
#include "kit/returns_popup.h"

// The research lab as its pages and popups see it.
class Lab : public HostScreen {
public:
    virtual CampStrip& campStrip() = 0;
    virtual void listHeroes() = 0;                                  // of the open page, anew
    virtual void sendEff(const std::vector<int64_t>& heroids) = 0;  // resolves them, after its animation
};

// The page that raises heroes of four and five stars.
class RisePage {
public:
    virtual ~RisePage() = default;
    virtual void list(int64_t jumpTo = 0, int64_t star = 0) = 0;  // anew, with the first rise or that hero's chosen
    virtual void draw() = 0;
    virtual void take(SlotPicks) = 0;
};
std::unique_ptr<RisePage> risePage(Lab&);

// The page that turns heroes back into goods.
class ResolvePage {
public:
    virtual ~ResolvePage() = default;
    virtual void list() = 0;  // anew, with none chosen
    virtual void draw() = 0;
    virtual void sendEff(const std::vector<int64_t>& heroids) = 0;
};
std::unique_ptr<ResolvePage> resolvePage(Lab&);

Awards returnsOf(const std::vector<int64_t>& heroids);  // for resolving them
