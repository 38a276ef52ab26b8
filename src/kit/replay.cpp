#include "kit/replay.h"

#include "battle/battle_table.h"
#include "frame/frame.h"
#include "kit/popups.h"
#include "proto/player.h"
#include "proto/zone.h"

using Take = std::function<void(const battle::BattleData&)>;

static void fetch(UIBase* asker, const StoredBattle& battle, const Take& take, Fn refused) {
    const auto ask = [&](const auto& request, auto handler) {
        submitFrom(asker, typeOf(&request), &request, std::move(handler), {.undo = std::move(refused)});
    };
    if (battle.ofZone)
        ask(zone::MSG_ZONE_BATTLE_PLAY_BACK_REQ{.battleid = battle.id},
            [take](const zone::MSG_ZONE_BATTLE_PLAY_BACK_RESP& answer) { take(answer.data); });
    else
        ask(player::MSG_PLAYER_PLAY_BACK_REQ{.battleid = battle.id, .instance = battle.instance},
            [take](const player::MSG_PLAYER_PLAY_BACK_RESP& answer) { take(answer.data); });
}

void fetchBattle(const StoredBattle& battle, Take take, Fn refused) {
    fetch(nullptr, battle, take, std::move(refused));
}

void fetchToShow(const StoredBattle& battle, Take show) {
    const Take unlessLate = [show = std::move(show)](const battle::BattleData& record) {
        if (!g_manager->cause.overtaken) show(record);
    };
    fetch(g_manager->cause.screen, battle, unlessLate, {});
}

void watchBattle(const StoredBattle& battle, const Value& back) {
    if (!battle.id) return;
    fetchToShow(battle, [back](const battle::BattleData& record) {
        playReplay(record, back ? Value{{"uifrom", back}} : Value());
    });
}

void playReplay(const battle::BattleData& record, const Value& args) {
    g_manager->leave(Leave::ForReplay);
    g_openDlgWithName("UIFight", DlgManager::_ui, args.with("battleData", getBattleData(record)), ABOVE_ALL);
}
