#include "kit/replay.h"

#include "battle/battle_table.h"
#include "frame/frame.h"
#include "kit/popups.h"
#include "proto/player.h"
#include "proto/zone.h"

void fetchBattle(const StoredBattle& battle, std::function<void(const battle::BattleData&)> take, Fn refused) {
    const Submit how{.undo = std::move(refused)};
    if (battle.ofZone)
        g_submit(
            zone::MSG_ZONE_BATTLE_PLAY_BACK_REQ{.battleid = battle.id},
            [take](const zone::MSG_ZONE_BATTLE_PLAY_BACK_RESP& answer) { take(answer.data); }, how);
    else
        g_submit(
            player::MSG_PLAYER_PLAY_BACK_REQ{.battleid = battle.id, .instance = battle.instance},
            [take](const player::MSG_PLAYER_PLAY_BACK_RESP& answer) { take(answer.data); }, how);
}

void watchBattle(const StoredBattle& battle, const Value& back) {
    if (!battle.id) return;
    fetchBattle(battle, [back, asker = ScreenRef(g_manager->asking)](const battle::BattleData& record) {
        const auto& above = g_manager->root.children[DlgManager::_border]->children;
        const auto isAsker = [&](auto& screen) { return asker && screen.get() == &asker->root(); };
        if (std::any_of(above.begin(), above.end(), isAsker)) asker->close();  // it would cover the replay
        playReplay(record, back ? Value{{"uifrom", back}} : Value());
    });
}
void playReplay(const battle::BattleData& record, const Value& args) {
    g_manager->leave(Leave::ForReplay);
    g_openDlgWithName("UIFight", DlgManager::_ui, args.with("battleData", getBattleData(record)), ABOVE_ALL);
}
