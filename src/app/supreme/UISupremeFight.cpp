#include "app/supreme/hub_pages.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "kit/popups.h"
#include "kit/tabs.h"
#include "proto/player.h"

using namespace topcompetition;

// The hub of the supreme competition. `selectPage` 2 opens the peak, which gives way to the finals once it is over.
class UISupremeFight : public HostScreen {
    enum Page { Tiers = 1, Peak };

    const Supreme& state = *TopCompetitionCache;
    TierPage tiers{*this, nodes["Panel_normal"]};
    PeakPage peak{*this, nodes["Panel_champion"]};
    Tabs tabs{nodes, [this](int64_t page) { enter(page); }};
    int64_t shownTime = 0;
    bool peakRuns = false;  // whether it was running at the last visit to its tab

    void onInit() override {
        for (const char* page : {"Panel_normal", "Panel_champion"})
            nodes[page]["Button_back"].onTap([this] { closeUI(); });
        nodes["Button_rule"].onTap(
            [this] { g_openRule(tabs.page() == Peak ? 82 /*巅峰阶段*/ : 80 /*巅峰竞技*/, DlgManager::_tips); });
        addReddot(nodes["Button_champion"], [this] {
            if (tabs.page() == Peak) return false;
            return state.isPast(Supreme::Peak) ? state.reddotChamFinalTab() : state.reddotChampFinalPre();
        });
        drawOn<MSG_TOPCOMPETITION_INFO_RESP, MSG_TOPCOMPETITION_GETRIVAL_RESP, MSG_TOPCOMPETITION_PRECHALLENGE_RESP,
               player::MSG_PLAYER_VIPCOUNT_RESP, player::MSG_PLAYER_VIPCOUNT_UPDATE_RESP>();
        seedLineup(SUPREME_LINEUP);
        if (!state.season) send(MSG_TOPCOMPETITION_INFO_REQ{});
        tabs.select(_args["selectPage"].toInt() == Peak ? Peak : Tiers);
    }

    void openedAgain(DlgManager::Layer, const Value& args, int) override {
        if (args["selectPage"].toInt() == Peak && tabs.page() != Peak) tabs.select(Peak);
    }

    void enter(int64_t page) {
        if (page == Peak && state.isPast(Supreme::Peak)) return openFinals();
        peakRuns = state.isIn(Supreme::Peak);
        if (page == Peak && peakRuns) {
            seedLineup(SUPREME_PEAK_LINEUP);
            send(MSG_TOPCOMPETITION_GETRIVAL_REQ{});
        }
        drawUI();
    }

    void openFinals() {
        tabs.select(Tiers);
        send(MSG_TOPCOMPETITION_RANKLIST_REQ{});
        g_openDlgWithName("UISupremeFinal", DlgManager::_ui);
    }

    void drawUI() override {
        const bool onPeak = tabs.page() == Peak;
        nodes["Image_big_bg"].setPicture({"res/images/UISupremeFight/supremefight_bg_", onPeak ? 2 : 1, ".png"});
        nodes["Panel_normal"].setVisible(!onPeak);
        nodes["Panel_champion"].setVisible(onPeak);
        if (onPeak)
            peak.draw();
        else
            tiers.draw();
        showReddot();
    }

    void update() override {
        if (std::exchange(shownTime, g_server_time) == g_server_time) return;
        if (tabs.page() == Peak) {
            if (state.isPast(Supreme::Peak) || peakRuns != state.isIn(Supreme::Peak))
                enter(Peak);  // the next phase has begun while the page is open
            else
                peak.drawClock();
        }
    }
};
SCREEN(UISupremeFight)
