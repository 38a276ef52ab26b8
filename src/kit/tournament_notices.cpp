#include "kit/tournament_notices.h"

#include "cache/round_reminder.h"
#include "frame/frame.h"
#include "kit/celebrate.h"
#include "kit/dates.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "kit/jump.h"
#include "kit/players.h"
#include "tables/city.h"

static constexpr TextId CLOSE = 74 /*取消*/;

TournamentReminder::TournamentReminder(int64_t reminder)
    : _reminder(reminder), _closing(nodes["Button_close"], nodes["Text_close"], g_getStrById(CLOSE), [](int64_t left) {
          return Words{g_getStrById(CLOSE), "(", left, "s)"};
      }) {}

void TournamentReminder::onInit() {
    constexpr int64_t SECONDS = 10;
    const auto row = g_tab<TAB_MainReminder>(_reminder);
    nodes["Text_title"].setText(row->s_Name);
    nodes["Text_des"].setText(row->s_Tips);
    nodes["ListView_item"].fill(row->u_Reward.pairs(), [](Node& cell, const List::Pair& reward) {
        // An amount that depends on the player's place is 1 in the table.
        showIcon(cell["Panel_item"], itemIcon(reward.id, reward.count > 1 ? reward.count : 0));
        g_showItemTips(cell["Panel_item"], reward.id);
    });
    nodes["Button_go"].onTap([this] { go(); });
    _closing.start(SECONDS);
}

void TournamentReminder::closeUI() {
    declineReminder(name());
    close();
}

void TournamentReminder::go() { goToPlace(g_tab<TAB_MainReminder>(_reminder)->JumpId); }

void drawWinners(Node& layout, const std::vector<PlayerCard>& best, int64_t effect, int64_t endTime) {
    holdEffect(layout["Panel_title_effect"], effect, "animation");
    celebrate(layout);
    for (size_t place = 1; place <= std::min<size_t>(best.size(), 3); place++)
        drawPlayer(layout[{"Panel_", place}], best[place - 1]);
    layout["Text_times"].setText({"决出于 ", momentText(endTime)});
}
