#include "cache/tower_flight.h"

#include "cache/player.h"
#include "cache/victory.h"
#include "frame/frame.h"
#include "tables/global_value.h"

bool isMonsterRun(const battle::BattleData& record) {
    if (g_player.lv < globalValue(FLEEING_MONSTERS_LEVEL) ||
        int64_t(record.round.size()) > globalValue(FLEEING_MONSTERS_ROUNDS) || !isWon(record))
        return false;
    constexpr int64_t DEFENDER = 0;
    double health = 0, lost = 0;
    for (const battle::WarriorInfo& warrior : record.atk.warrior) health += double(warrior.max_hp);
    for (const battle::NoteItem& note : record.notes)
        if (note.atk == DEFENDER) lost += double(note.hurt) - double(note.cure);
    return health > 0 && (health - lost) * 100 >= health * double(globalValue(FLEEING_MONSTERS_HEALTH));
}

void showFlight(const Value& endRecord) {
    g_openDlgWithName("UITowerRun", DlgManager::_window, endRecord.with("fight_des", "").offered());
}
