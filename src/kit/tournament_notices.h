#pragma once
#include "cache/player_card.h"
#include "frame/ui_base.h"
#include "kit/cooldown.h"

// A popup that says that a round is about to begin. Its text, its rewards and the place to go to come from a row of
// TAB_MainReminder:
//     LAYOUT(UIContestTip, "UIArenaHighTips")
//     SCREEN_AS(TournamentReminder, "UIContestTip", 11001)
class TournamentReminder : public UIBase {
public:
    explicit TournamentReminder(int64_t reminder);

protected:
    void onInit() override;
    void closeUI() override;
    virtual void go();

private:
    const int64_t _reminder;
    Cooldown _closing;
};

// Shows the best three of a tournament, in a layout like res/ccs/UIArenaHighWiner.xml.
void drawWinners(Node& layout, const std::vector<PlayerCard>& best, int64_t effect, int64_t endTime);
