#include "app/activity/recharge/store.h"
#include "cache/ActivityCache.h"
#include "cache/RechargeCache.h"
#include "cache/phone_reports.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/popups.h"
#include "kit/recharge_entry.h"

// The recharge store: diamond packages, VIP levels, gift packs and privileges. Opened with `selectPage`, a StoreTab,
// and by the page of a category with its `aviewbase`: going back opens that category again.
class UIRechargeTitle : public UIBase {
    const int64_t firstPage = within(_args["selectPage"].toInt(int64_t(StoreTab::Privileges)), 1, 4);
    const Value aviewbase = _args["aviewbase"];
    VipPage vipPage{*this};
    GiftPage giftPage{nodes["Panel_page_daily"]};
    Tabs tabs{nodes["Panel_tabs"], [this](int64_t) { showPage(); }};

    StoreTab page() const { return StoreTab(tabs.page()); }
    static void askForList() { send(recharge::MSG_RECHARGE_GETRECHARGELIST_REQ{}); }

    void onInit() override {
        marloCoins(*this);
        g_sdk_uploadDatasByServer("click_store");
        addReddot(nodes["Button_shop"], [] { return RechargeCache->reddotPrivilegeGift(); }, {.dx = -8, .dy = -8});
        if (!g_is_ios_check) addTabDots();
        loopEffect(nodes["Panel_light_effect"], 120).setScale(.6f);

        drawOn<recharge::MSG_RECHARGE_GETRECHARGELIST_RESP, recharge::MSG_RECHARGE_VIPGIFT_RESP,
               recharge::MSG_RECHARGE_GETVIPGIFT_RESP, activity::MSG_ACTIVITY_GETDATA_RESP,
               activity::MSG_ACTIVITY_ONREWARD_RESP, player::MSG_PLAYER_UPDATE_RESP>();
        on([](const activity::MSG_ACTIVITY_NOTICECNANGE_RESP& notice) {
            for (const activity::ActivityBaseInfo& changed : notice.changelist)
                if (changed.activityid == GiftPage::ACTIVITY) askForList();
        });
        on([this](const recharge::MSG_RECHARGE_BUY_RESP&) { showPage(); });
        askForList();
        tabs.select(firstPage);
    }

    void addTabDots() {
        addReddot(nodes["Button_daily"], [] { return GiftPage::hasFreeGift(); }, {.dx = -8, .dy = -8});
        addReddot(nodes["Button_vip"], [] { return ActivityCache->vipDayReddot(); },
                  {.pushType = RedDot::Daily, .dx = -8, .dy = -8});
    }

    void midnightRefresh() override { addTabDots(); }

    void openedAgain(DlgManager::Layer, const Value& args, int) override {  // from the prompt about missing diamonds
        tabs.select(within(args["selectPage"].toInt(int64_t(StoreTab::Packages)), 1, 4));
    }

    void showPage() {
        if (page() == StoreTab::Privileges) setReddotLive(nodes["Button_shop"]);
        drawUI();
        if (page() == StoreTab::Vip) vipPage.selectOwnLevel();
    }

    void drawUI() override {
        Node& packages = nodes["Panel_page_charge"].setVisible(page() == StoreTab::Packages);
        Node& privileges = nodes["Panel_page_shop"].setVisible(page() == StoreTab::Privileges);
        if (packages.visible()) drawPackages(packages);
        if (nodes["Panel_page_vip"].setVisible(page() == StoreTab::Vip).visible()) vipPage.draw();
        if (nodes["Panel_page_daily"].setVisible(page() == StoreTab::Gifts).visible()) giftPage.draw();
        if (privileges.visible()) drawPrivileges(privileges);
        showReddot();
    }

    void closeUI() override {
        close();
        if (const std::string category = aviewbase["__cname"].toText(); !category.empty())
            g_openDlgWithName(category, DlgManager::_ui,
                              {{"outside", aviewbase["__outside"]}, {"gmid", aviewbase["__gmid"]}}, ABOVE_ALL);
    }
};
SAMPLE(UIRechargeTitle, {{"selectPage", 1}})
SCREEN(UIRechargeTitle)
