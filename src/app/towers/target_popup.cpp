#include "app/towers/target_popup.h"

#include "cache/RechargeCache.h"
#include "frame/frame.h"
#include "kit/goals.h"
#include "kit/popups.h"
#include "kit/rewards.h"

void TargetPopup::onInit() {
    nodes["Button_details"].onTap([this] { g_openRule(_look.rule); });
    nodes["Button_unlock"].onTap([this] { pay(); });
    nodes["Image_go_bg"]["Button_go"].onTap([this] { close(); });
    nodes["Image_advert"].setPicture(passPicture(_look.freeBanner));
    nodes["Image_adv"].setPicture(passPicture(_look.passBanner));
    nodes.role("tabs")->setVisible(hasPass() || !RechargeCache->packsOf(_look.pack).empty());
    for (const Tab tab : {Free, Pass})
        addReddot(_tabs.button(tab), [this, tab] { return hasClaimable(tab); }, {.dx = -8, .dy = -8});
    _tabs.select(Free);
}

void TargetPopup::drawUI() {
    const Tab tab = Tab(_tabs.page());
    nodes["Panel_exp"].setVisible(tab == Free);
    nodes["Panel_king"].setVisible(tab == Pass);
    nodes["Text_star_num"].setText(progress());
    nodes["Button_unlock"].setVisible(!hasPass());
    if (hasPass()) nodes["Image_unlock"].setPicture(passPicture(_look.unlocked));
    nodes[tab == Free ? "ListView_2" : "ListView_king"].fill(
        goals(tab), [this, tab](Node& row, const Goal& goal) { updateItem(row, tab, goal); });
    showReddot();
}

void TargetPopup::updateItem(Node& row, Tab tab, const Goal& goal) {
    const bool locked = tab == Pass && !hasPass();
    drawGoal(
        row, goal, [this, tab](const Goal& reached) { claim(tab, reached); }, [this](const Goal&) { close(); });
    showRewards(row["ListView_item"], goal.rewards,
                [locked](Node& cell, const item::Award&, int) { cell["Image_knit"].setVisible(locked); });
    row["Button_get"].setDot(dotsRows(), -10, -6);
    row["Panel_state"].setVisible(!locked);
    row["Image_lock"].setVisible(locked);
}
