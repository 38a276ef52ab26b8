#pragma once
#include "battle/battle_table.h"
#include "frame/dlg_manager.h"
#include "kit/replay.h"

// What each fighter of a battle did. Where the battle is at hand, or a server keeps it, the player may see it again.
struct Statistics {
    std::vector<battle::NoteItem> notes;
    std::string leftName{}, rightName{};
    int64_t result = -1;  // 1: the left side has won, 0: the right one
    StoredBattle stored{};
    std::shared_ptr<BattleTable> table{};
    Value otherdata{};     // UIFight's, for a battle at hand
    bool fetched = false;  // the notes came with the record
};
void openStatistics(const Statistics&, DlgManager::Layer = DlgManager::_window);
