#pragma once
#include "cache/goal.h"
#include "frame/ui_base.h"
#include "kit/tabs.h"

enum PassPack : int64_t { PURGATORY_PASS = 5, CLIMB_PASS = 7 };  // the recharge types that sell the passes
inline Words passPicture(const Words& number) { return {"res/icon/UITowerPur/towerpur_", number, ".png"}; }

// Rewards for reaching targets in a tower: a tab for all players, and one for those with the tower's pass. The tabs are
// hidden if the player neither has the pass when the popup opens nor can buy it.
class TargetPopup : public UIBase {
protected:
    enum Tab : int64_t { Free = 1, Pass };

    struct Look {
        RuleId rule = 0;
        int64_t pack = 0;
        int freeBanner = 0, passBanner = 0, unlocked = 0;  // numbers of passPicture
    };

    explicit TargetPopup(Look look) : _look(look) {}

    void onInit() override;
    void drawUI() override;

    virtual std::vector<Goal> goals(Tab) const = 0;  // in the order in which they are listed
    virtual std::string progress() const = 0;
    virtual bool hasPass() const = 0;
    virtual bool mayOpenPass() const = 0;  // tells the player why not
    virtual bool hasClaimable(Tab) const = 0;
    virtual bool dotsRows() const { return false; }
    virtual void claim(Tab, const Goal&) = 0;
    virtual void pay() const = 0;

private:
    const Look _look;
    Tabs _tabs{nodes, [this](int64_t) { drawUI(); }, [this](int64_t tab) { return tab == Free || mayOpenPass(); }};
    void updateItem(Node& row, Tab, const Goal&);
};
