#pragma once
#include "battle/battle_table.h"
#include "frame/dlg_manager.h"
#include "kit/replay.h"

// What each fighter of a battle did. With `table` or `stored`, the player can also watch the battle again.
struct Statistics {
    std::vector<battle::NoteItem> notes;
    std::string leftName{}, rightName{};
    int64_t result = -1;  // 1: the left side has won, 0: the right one
    StoredBattle stored{};
    std::shared_ptr<BattleTable> table{};
    Value otherdata{};     // an argument of UIFight, if `table` is played
    bool fetched = false;  // the notes come from a record that was requested for this
};

void openStatistics(const Statistics&, DlgManager::Layer = DlgManager::_window);
