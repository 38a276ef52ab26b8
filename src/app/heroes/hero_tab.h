#pragma once
#include "kit/host_screen.h"
#include "kit/material_picker.h"

// UIMyHero as its tabs see it.
class HeroScreen : public HostScreen {
public:
    enum Page : int64_t { Culture = 1, Equip, Star, Gift, Treasure };
    HeroPtr hero;  // the one that is shown, live

    virtual Page page() const = 0;
    virtual bool offers(Page) const = 0;  // the hero has that tab
    virtual void show(Page) = 0;          // or the first one, where it has not
    virtual bool starGateRefuses() = 0;   // and has told the player how many high heroes are missing
    // Pages through the heroes that are left, and leaves a tab that has gone.
    virtual void starRaised(const HeroPtr&) = 0;
};

// One tab of UIMyHero; its widgets lie in one panel of that layout.
class HeroTab {
public:
    HeroTab(HeroScreen& screen, const char* panelName) : screen(screen), panel(screen.root()[panelName]) {}
    virtual ~HeroTab() = default;

    virtual void draw() = 0;         // only while it is open
    virtual void opened() {}         // after its first drawing each time
    virtual void heroChanged() {}    // forgets what it kept of the last one
    virtual void take(SlotPicks) {}  // from the material picker

    HeroScreen& screen;
    Node& panel;

protected:
    const HeroPtr& hero = screen.hero;
    void openFor(const char* name, DlgManager::Layer layer = DlgManager::_window) {  // a screen about this hero
        g_openDlgWithName(name, layer, {{"heroData", hero}});
    }
};

std::unique_ptr<HeroTab> cultureTab(HeroScreen&), equipTab(HeroScreen&), starTab(HeroScreen&), giftTab(HeroScreen&),
    treasureTab(HeroScreen&);
