#pragma once
#include "cache/activity.h"
#include "frame/ui_base.h"
#include "kit/tabs.h"

struct TAB_VipPrivilege;

// The four pages of the recharge store, UIRechargeTitle. Each draws into its own panel of the store's layout.

// The progress to the next VIP level. It stands above the packages, and above the list of VIP levels.
void drawVipProgress(Node& page);
void drawPackages(Node& page);
void drawPrivileges(Node& page);

// The VIP levels with their privileges and gifts.
class VipPage {
public:
    explicit VipPage(UIBase& store);
    void selectOwnLevel();
    void draw();

private:
    UIBase& _store;
    Node& _page;
    int64_t _level = 0;  // the selected one

    void drawLevels();
    void drawLines();
    void drawDailyGift();
    void drawWeeklyGift(const TAB_VipPrivilege&);
    void claimDailyGift();
    void buyWeeklyGift(const TAB_VipPrivilege&);
    void goToMonthCard();
};

// The packs of the gift activity in two groups, each with a bundle and a free gift.
class GiftPage {
public:
    static constexpr int64_t ACTIVITY = 1026;
    static const ActivityRecord& record();  // an empty one while the activity is unknown
    static bool hasFreeGift();

    explicit GiftPage(Node& page);
    void draw();

private:
    Node& _page;
    Tabs _groups;

    void drawFreeGift();
    void drawBundle(const std::vector<Rule>& singles, const Rule& bundle);
};
