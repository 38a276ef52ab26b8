#include "app/activity/recharge/store.h"
#include "cache/RechargeCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/offer.h"
#include "tables/player.h"

void drawVipProgress(Node& page) {
    const auto part = [&page](const char* role) -> Node& { return *page.role(role); };
    const int64_t rows = int64_t(g_tabSrc<TAB_VipPrivilege>().size()), next = std::min(g_player.vipLv + 1, rows);
    const TAB_VipPrivilege& goal = *g_tab<TAB_VipPrivilege>(std::min(g_player.vipLv + 2, rows));
    const int64_t missing = goal.VipExp - g_player.vipexp;
    part("level").setText(g_player.vipLv);
    part("next").setText(g_getStrById(507 /*贵族%s*/, {next}));
    part("missing").setText(missing);
    part("headline").setText(goal.s_title);
    part("bar").setPercent(std::min(100., percentOf(g_player.vipexp, goal.VipExp)));
    part("numbers").setText(progressText(g_player.vipexp, goal.VipExp));
    part("sentence").setVisible(missing >= 0);
    part("promise").setVisible(missing >= 0);
}

void drawPackages(Node& page) {
    drawVipProgress(page);
    std::vector<RechargeProduct> packages = RechargeCache->getShopList();
    std::stable_sort(packages.begin(), packages.end(),
                     [](const auto& one, const auto& other) { return priceOf(one.price) < priceOf(other.price); });
    page["ListView_charge"].fill(std::move(packages), [](Node& cell, const RechargeProduct& package) {
        const Offer offer = offerOf(package);
        cell["Image_sack"].setPicture({"res/icon/UIRecharge/recharge_", package.icon, ".png"});
        cell["Text_buy"].setText(package.diamond);
        cell["BitmapFontLabel_num"].setText(package.diamond);
        cell["Image_plates"].setVisible(package.isdouble == 1);
        cell["Image_foot"].setVisible(package.isdouble == 1 && !package.describe.empty());
        cell["Text_first"].setText(package.describe);
        drawOffer(cell["Button_race"], cell["Text_race"], offer);
        if (!marlo()) cell.onTap([offer] { buy(offer); });
    });
}
