// The notices that the champion tournament shows by itself.
#include "cache/ArenaHighCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/jump.h"
#include "kit/rich_text.h"
#include "kit/tournament_notices.h"

static constexpr int64_t REMINDER = 5001;
SCREEN_AS(TournamentReminder, "UIArenaHighTips", REMINDER)

// The reminder of the tournament of all servers. Whoever dismisses one of the two reminders still gets the other.
class UIZoneHighTips : public TournamentReminder {
    static constexpr int64_t ACROSS_SERVERS = 5001;

    void onInit() override {
        TournamentReminder::onInit();
        nodes["Text_title"].setText(g_getStrById(1523 /*跨服武道大会*/));
    }

    void go() override {
        touchMainBar("Button_btn_func6");  // closes the screens in the way
        g_openDlgWithName("UIArenaMain", DlgManager::_ui, {{"_type", ACROSS_SERVERS}});
    }

public:
    UIZoneHighTips() : TournamentReminder(REMINDER) {}
};
LAYOUT(UIZoneHighTips, "UIArenaHighTips")
SCREEN(UIZoneHighTips)

// The player's own result.
class UIArenaHighSettle : public UIBase {
    void onInit() override {
        ArenaHighState::setDue(ArenaHighState::Settlement, false);
        nodes["Text_rank_num"].setText(ArenaHighCache->myRank);
        nodes["Text_matches_num"].setText(ArenaHighCache->fight_count);
        nodes["Text_win_num"].setText(ArenaHighCache->win_count);
        setRich(nodes["Text_player_win"], g_getStrById(1078 /*%s，这是你在本届大会的战…*/, {plainText(g_player.name)}));
    }
};
SCREEN(UIArenaHighSettle)

// The best three of the last tournament.
class UIArenaHighWiner : public UIBase {
    void onInit() override {
        constexpr int64_t CELEBRATION = 96;
        ArenaHighState::setDue(ArenaHighState::Winners, false);
        std::vector<PlayerCard> best;
        for (const Ranked& row : ArenaHighCache->ArenaMaininfo) best.push_back(row.who);
        drawWinners(nodes, best, CELEBRATION, ArenaHighState::endOn(lastDayHeld()));
    }

    static int lastDayHeld() {
        for (const int day : {ArenaHighState::SECOND_DAY, ArenaHighState::FIRST_DAY})
            if (g_server_time >= ArenaHighState::beginOn(day)) return day;
        return ArenaHighState::SECOND_DAY - 7;
    }
};
SCREEN(UIArenaHighWiner)
KIND(UIArenaHighWiner, Result)
