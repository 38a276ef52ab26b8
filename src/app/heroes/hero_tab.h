#pragma once
#include "kit/host_screen.h"
#include "kit/material_picker.h"

// What the tabs of UIMyHero can ask of it.
class HeroScreen : public HostScreen {
public:
    enum Page : int64_t { Culture = 1, Equip, Star, Gift, Treasure };
    HeroPtr hero;  // the shown hero, kept up to date by HeroCache

    virtual bool offers(Page) const = 0;  // the hero has that tab
    virtual void show(Page) = 0;          // shows the first tab instead if the hero lacks this one
    // True if the next star needs more heroes of high star than the player has. A toast then says how many.
    virtual bool starGateRefuses() = 0;
    // After a hero has gained a star: updates the list of heroes, and leaves the tab if the hero has lost it.
    virtual void starRaised(const HeroPtr&) = 0;
};

// One tab of UIMyHero; its widgets lie in one panel of that layout.
class HeroTab {
public:
    HeroTab(HeroScreen& screen, const char* panelName) : screen(screen), panel(screen.root()[panelName]) {}
    virtual ~HeroTab() = default;

    virtual void draw() = 0;         // only while it is open
    virtual void opened() {}         // after each opening, when the tab has been drawn
    virtual void heroChanged() {}    // forgets what was kept about the previous hero
    virtual void take(SlotPicks) {}  // called by the material picker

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
