// Battles that other screens request. Their line-up is changed and saved beforehand.
#include "as_edited.h"

#include "cache/ArenaCache.h"
#include "cache/TowerPurgatoryCache.h"
#include "cache/fight.h"
#include "proto/player.h"
#include "proto/topcompetition.h"

template <class Request>
static void askServer(Client& client, const Request& request) {
    send(request);
    client.advance(.3);
}

TEST(Lineups, WhatIsSavedFightsWhereOthersAskForTheBattle) {
    Client client;
    client.logInVeteran().skipTo("00:10").skipToSeasonDay(5).skipTo("12:00").logInAnew().enterCity();

    const struct {
        int64_t type, line;
        std::function<void()> fight;
    } battles[] = {
        {FIGHT_TYPE_100, 1, [&] { askServer(client, player::MSG_PLAYER_PLAY_REQ{.playerid = 1100, .linetype = 1}); }},
        {FIGHT_TYPE_5000, 1,
         [&] {
             askServer(client, arena::MSG_ARENA_RANK_TARGET_REQ{});
             askServer(client, arena::MSG_ARENA_RANK_CHALLENGE_REQ{.playerid = ArenaCache->ArenaRank.at(0).playerid});
         }},
        {FIGHT_TYPE_2002, 1,
         [&] {
             for (const auto& holder : TowerPurgatoryCache->occlist)
                 if (holder.playerid != g_player.id && holder.layer <= TowerPurgatoryCache->curlayer && !fought)
                     askServer(client,
                               tower::MSG_TOWER_PURGATORY_OCC_REQ{.playerid = holder.playerid, .layer = holder.layer});
         }},
        {FIGHT_TYPE_13001, 19, [&] {
             askServer(client, topcompetition::MSG_TOPCOMPETITION_MATCHING_REQ{});
             askServer(client, topcompetition::MSG_TOPCOMPETITION_CHALLENGE_REQ{});
         }}};

    for (const auto& battle : battles) {
        seedLineup(battle.line);
        client.advance(.5);
        for (const auto layer : {DlgManager::_window, DlgManager::_border, DlgManager::_tips})  // other modes' notices
            g_manager->cleanUp(layer);
        const LineupShown shown = saveAsEdited(client, battle.line);
        battle.fight();
        ASSERT_TRUE(fought) << battle.type;
        EXPECT_EQ(*fought, shown) << battle.type;
    }
}
