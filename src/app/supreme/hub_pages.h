#pragma once
#include "app/supreme/tiers.h"
#include "kit/host_screen.h"

// The two tabs of UISupremeFight.

// The player's tier, its score or promotion series, and the way to a rank match.
class TierPage {
public:
    TierPage(HostScreen&, Node& panel);
    void draw();

private:
    HostScreen& _hub;
    Node& _panel;
    const Supreme& _state = *TopCompetitionCache;

    void wireLists();
    void drawSeason();
    void drawFirstReward();
    void challenge();
    void goToMatch();
};

// Three rivals for a place on the peak.
class PeakPage {
public:
    PeakPage(HostScreen&, Node& panel);
    void draw();
    void drawClock();

private:
    HostScreen& _hub;
    Node& _panel;
    Supreme& _state = *TopCompetitionCache;

    void wireLists();
    void drawRival(size_t slot);
    void drawPlace();
    std::string timeLeft() const;
    bool refusesEarly() const;
    void refresh();
    void challenge(const topcompetition::Rival&);
    void challengeByItself();
    void buy();
    void buyTry();
};
