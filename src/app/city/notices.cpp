#include "app/city/notices.h"

#include "cache/ActivityCache.h"
#include "cache/TopCompetitionCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/popups.h"
#include "kit/stand.h"
#include "platform/clips/clip_model.h"
#include "tables/activity.h"

void addChampFinalRedpak(Node& city) {
    constexpr int64_t RED_BAG = 54;
    Node& panel = city["Panel_redbag_effect"];
    const bool shown = TopCompetitionCache->final.hasOpenPacket();
    panel.clear();
    panel.onTap([] { g_openDlgWithName("UISupremeRedBag"); }).setTouchable(shown);
    if (!shown) return;
    loopEffect(panel, RED_BAG).setScale(.6f);
    panel.add(std::make_unique<Node>(Node::Kind::Image)).setPicture("look/supreme-packet").setSize(60, 80);
}

static void openActivity(int64_t activityid) {
    if (const auto row = ActivityState::getActivityDesp(activityid, 1))
        g_openDlgWithName(row->s_activity, DlgManager::_ui, {{"outside", activityid}}, ABOVE_ALL);
}

void wireActivityPanels(Node& city) {
    // An art pack has one figure for all three panels. Without it each has another drawn figure.
    const bool drawn = !ClipModel::own(ClipKind::Anim, "445081");
    constexpr const char* FIGURES[] = {"445081", "144041", "345091"};
    const Fn taps[] = {[] { openActivity(700); }, [] { openActivity(701); },
                       [] { g_openDlgWithName("UIActivityOpenTitle", DlgManager::_window, {}, ABOVE_ALL); }};
    for (size_t i = 0; i < std::size(taps); i++)
        standBody(city[{"Panel_activity_", i + 1}]["Panel_activity_show"].onTap(taps[i]), FIGURES[drawn ? i : 0], .12f);
    drawActivityPanels(city);
}

void drawActivityPanels(Node& city) {
    // A table may have a level of its own for each panel. Then the higher one counts, that or the page's.
    const auto isOpen = [](int64_t activityid, int64_t gate) {
        return g_player.lv >= std::max(ActivityState::getActivityDesp(activityid, 1)->LvOpen,
                                       g_tab<TAB_ActivityDescribe>(gate)->LvOpen);
    };
    city["Panel_activity_1"].setVisible(isOpen(700, 3));
    city["Panel_activity_2"].setVisible(isOpen(701, 2));
}
