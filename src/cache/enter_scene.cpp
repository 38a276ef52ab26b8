// What the client asks for when its player enters the game, and again when the server's day changes.
#include "cache/ActivityCache.h"
#include "cache/AdventureCache.h"
#include "cache/ChatCahe.h"
#include "cache/FightCache.h"
#include "cache/GuildCache.h"
#include "cache/LoginCache.h"
#include "cache/MazeCache.h"
#include "cache/PlayerCache.h"
#include "cache/TowerPurgatoryCache.h"
#include "cache/phone_reports.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "frame/network.h"
#include "proto/activity.h"
#include "proto/adventure.h"
#include "proto/arena.h"
#include "proto/artifact.h"
#include "proto/chat.h"
#include "proto/compet.h"
#include "proto/competition.h"
#include "proto/dimensional.h"
#include "proto/expedition.h"
#include "proto/faction.h"
#include "proto/factionwar.h"
#include "proto/hallow.h"
#include "proto/hearten.h"
#include "proto/hero.h"
#include "proto/infinitetrial.h"
#include "proto/instance.h"
#include "proto/mail.h"
#include "proto/maze.h"
#include "proto/mission.h"
#include "proto/nfriend.h"
#include "proto/planewar.h"
#include "proto/ranking.h"
#include "proto/recharge.h"
#include "proto/resonate.h"
#include "proto/shop.h"
#include "proto/skin.h"
#include "proto/team.h"
#include "proto/temple.h"
#include "proto/topcompetition.h"
#include "proto/totem.h"
#include "proto/treasure.h"
#include "proto/turntable.h"
#include "proto/warreport.h"
#include "proto/zone.h"
#include "tables/fight.h"
#include "tables/island.h"

static bool isToday(int64_t time) {
    return g_FormatUnixTime2Date(time).dayOfYear == g_FormatUnixTime2Date(g_server_time).dayOfYear;
}

// Whether another role of the account has come far enough to skip the tutorial.
static void compareRoles() {
    if (g_is_ios_check || g_actors_jump_learn) return;
    int64_t highest = 0;
    for (const login::Role& role : LoginCache->actors)
        if (role.id != g_player.id) highest = std::max(highest, role.lv);
    g_actors_jump_learn = highest >= globalValue(10263);
}

// Logins of a day are counted for the red dots that a tap hides until the next one.
static void countLogin() {
    const std::string key = Words{"userenter_", g_player.id}.text, counted = GameUserDefault::getString(key);
    const int64_t today = g_FormatUnixTime2Date(deviceTime()).dayOfYear;
    const size_t between = counted.find('~');
    const bool again = between != counted.npos && strtoll(counted.c_str(), nullptr, 10) == today;
    g_player.entertimes = again ? strtoll(counted.c_str() + between + 1, nullptr, 10) + 1 : 1;
    if (!again && !counted.empty())  // treasures remind of themselves once a day
        for (const char* reminder : {"tre_remind_", "tre_remind_else_"})
            GameUserDefault::setString(Words{reminder, g_player.id}.text, "false");
    GameUserDefault::setString(key, Words{today, "~", g_player.entertimes}.text);
    PushManager::entertimes = g_player.entertimes;
}

static void reportReturn() {
    const Date born = g_FormatUnixTime2Date(g_player.createtime);
    const int64_t midnight = g_getAppointTimestamp(0, 0, 0, born.day, born.month, born.year);
    const int64_t loginDay = (g_server_time - midnight) / 86400 + 1;
    if (loginDay == 2) g_sdk_uploadDatasByServer("secondary_retention");
    if (loginDay == 4) g_sdk_uploadDatasByServer("3days_retention");
}

static void requestMissions(int64_t last) {
    for (int64_t type = 1; type <= last; type++) send(mission::MSG_MISSION_GET_LIST_REQ{.datatype = type});
    for (const int64_t type : {3, 4, 5}) send(ranking::MSG_RANKING_BOX_REQ{.ranktype = type});
}
void requestSupremeMatches() {
    if (g_player.lv < globalValue(10245) || g_player.worldLv < globalValue(10246)) return;
    send(topcompetition::MSG_TOPCOMPETITION_INFO_REQ{});
    send(topcompetition::MSG_TOPCOMPETITION_FINAL_INIT_REQ{});
    send(topcompetition::MSG_TOPCOMPETITION_LEGEND_REQ{});
    send(topcompetition::MSG_TOPCOMPETITION_GETRIVAL_REQ{});
    send(topcompetition::MSG_TOPCOMPETITION_FINAL_REWARD_LIST_REQ{});
}

// In this order: role creation goes on with the answer to the bag, which is therefore the last of the states.
static void requestStates(bool again) {
    const int64_t lv = g_player.lv;
    const bool guild = GuildCache->myGuildData.id > 0;
    if (guild) {
        send(faction::MSG_FACTION_INFO_REQ{});
        send(faction::MSG_FACTION_LINEUP_REQ{});
        send(player::MSG_PLAYER_TRICKINFO_REQ{});
    }
    send(mail::MSG_MAIL_LOAD_REQ{});
    send(hero::MSG_HERO_BAG_REQ{});
    send(lineup::MSG_LINEUP_LIST_REQ{});
    send(shop::MSG_SHOP_INIT_REQ{});
    send(player::MSG_PLAYER_ONLINE_TIME_REQ{});
    send(player::MSG_PLAYER_PLAN_REQ{});
    send(instance::MSG_INSTANCE_GETINFO_REQ{});
    send(hero::MSG_HERO_HANDBOOK_REQ{});
    send(recharge::MSG_RECHARGE_GETRECHARGELIST_REQ{});
    send(recharge::MSG_RECHARGE_VIPGIFT_REQ{});
    send(faction::MSG_FACTION_REDENVELOPE_LIST_REQ{});
    send(faction::MSG_FACTION_LIST_REQ{});
    send(artifact::MSG_ARTIFACT_LIST_REQ{});
    send(artifact::MSG_ARTIFACT_SKIN_LIST_REQ{});
    send(infinitetrial::MSG_INFINITETRIAL_OPEN_REQ{});
    send(turntable::MSG_TURNTABLE_GETINFO_REQ{});
    send(faction::MSG_FACTION_GETTASK_REQ{});
    send(player::MSG_PLAYER_GET_APPEARANCE_REQ{});
    send(adventure::MSG_ADVENTURE_LIST_REQ{});
    send(nfriend::MSG_NFRIEND_LIST_REQ{});
    send(planewar::MSG_PLANEWAR_OPEN_REQ{});
    if (lv >= g_tab<TAB_Island>(1)->OpenLv) send(maze::MSG_MAZE_OPEN_REQ{});
    send(activity::MSG_ACTIVITY_EXTREMETRAINING_REQ{});
    send(resonate::MSG_RESONATE_INIT_REQ{});
    send(hearten::MSG_HEARTEN_LIST_REQ{});
    if (!again) {
        ChatCahe->reloadLocalChatInfo();
        send(chat::MSG_CHAT_INIT_REQ{});
        send(activity::MSG_ACTIVITY_LIST_REQ{});
        if (lv > 7) {
            send(arena::MSG_ARENA_INIT_REQ{});
            send(arena::MSG_ARENA_RANK_TARGET_REQ{});
            send(arena::MSG_ARENA_RANK_LIST_REQ{});
            send(arena::MSG_ARENA_CHAMP_INIT_REQ{});
            send(arena::MSG_ARENA_CHAMP_RANK_REQ{});
            send(arena::MSG_ARENA_CHAMP_BULLET_LIST_REQ{});
        }
    }
    if (g_offline_time && !isToday(g_offline_time)) {
        send(activity::MSG_ACTIVITY_LIST_REQ{});
        closeActivityWindows();
    }
    g_offline_time = 0;
    g_auto_enter_not_request_actlist = false;
    send(recharge::MSG_RECHARGE_BARGAINGIFT_REQ{});
    send(recharge::MSG_RECHARGE_LIMITGIFTPACK_REQ{});
    if (lv >= globalValue(10075)) {
        send(zone::MSG_ZONE_ARENA_INIT_REQ{});
        send(zone::MSG_ZONE_CHAMP_INIT_REQ{});
    }
    send(zone::MSG_ZONE_ITEM_LIST_REQ{});
    send(hallow::MSG_HALLOW_LIST_REQ{});
    send(activity::MSG_ACTIVITY_GOLD_REQ{});
    send(skin::MSG_SKIN_LIST_REQ{});
    send(temple::MSG_TEMPLE_OPEN_REQ{});
    send(treasure::MSG_TREASURE_INFO_REQ{});
    send(treasure::MSG_TREASURE_OPEN_LUCKDRAW_REQ{});
    send(treasure::MSG_TREASURE_SCHEME_LIST_REQ{});
    TowerPurgatoryCache->refresh();
    send(expedition::MSG_EXPEDITION_INIT_REQ{});
    send(totem::MSG_TOTEM_LIST_REQ{});
    send(warreport::MSG_WARREPORT_COLLECTION_LIST_REQ{});
    requestMissions(8);

    const Date now = g_FormatUnixTime2Date(g_server_time);  // guilds fight on Monday, Wednesday and Friday
    if (guild && now.weekday < 7 && now.weekday % 2 == 1) {
        send(factionwar::MSG_FACTIONWAR_OPEN_REQ{});
        send(factionwar::MSG_FACTIONWAR_BOX_REQ{});
        send(factionwar::MSG_FACTIONWAR_ACHIEVEMENT_REQ{});
    }
    const auto raid = g_tab<TAB_Island>(3);
    if (raid && lv >= raid->OpenLv && g_player.svropenday >= raid->SeverTime && isBossTime(g_server_time))
        send(dimensional::MSG_DIMENSIONAL_OPEN_REQ{});
    if (lv >= globalValue(10166) && g_player.svropenday > globalValue(10167)) {
        send(team::MSG_TEAM_REQUEST_LIST_REQ{.teamid = 1});
        send(team::MSG_TEAM_INVITE_LIST_REQ{});
        send(team::MSG_TEAM_OPEN_REQ{});
    }
    if (lv >= globalValue(10215) && g_player.svropenday > globalValue(10216)) {
        send(compet::MSG_COMPET_INIT_REQ{});
        send(compet::MSG_COMPET_ADVENTURE_LIST_REQ{});
    }
    send(item::MSG_ITEM_BAG_REQ{});
    send(nfriend::MSG_NFRIEND_LEASELIST_REQ{.playertype = 1});
}

void PlayerState::enterScene(const player::MSG_PLAYER_ENTER_SECEN_RESP& answer) {
    const bool again = g_auto_enter_not_request_actlist && complete;
    g_team_can_ready = true;
    initPlayerBaseData(answer.player);
    g_player.servername = answer.servername;
    g_player.createtime = answer.player.createtime;
    sdk_updateUserInfo("EnterGame");
    compareRoles();
    g_player.last_lv = g_player.lv;
    g_player.lastfightpower = g_player.fightpower;
    g_player.changenamenum = answer.changenamenum;
    GameUserDefault::setInteger(Words{g_player.id, "role_create_time"}.text, g_player.createtime);
    if (!again) countLogin();
    reportReturn();
    GuildCache->myGuildData.id = answer.player.factionid;
    GuildCache->myGuildData.authority = answer.player.authority;
    if (!GuildCache->lastid)
        GuildCache->lastid = answer.player.factionid;  // a change while the line was lost is told next
    requestStates(again);
    if (UIBase* title = g_manager->find("UIMainHomeTitle")) title->drawUI();
    if (g_player.lv >= globalValue(10245) && g_player.worldLv >= globalValue(10246)) {  // the rank match begins afresh
        GameUserDefault::setString(Words{"is_fight_", g_player.id}.text, "false");
        GameUserDefault::setString(Words{"is_reboot_", g_player.id}.text, "true");
    }
    requestSupremeMatches();
    send(player::MSG_PLAYER_VIPCOUNT_REQ{});
    sdk_reportInfo("enter");
}

void closeActivityWindows() {
    if (ActivityCache->openlist.empty() && !g_manager->find("UIRechargeTitle")) return;  // the store itself stays
    g_closeActivityView();
    g_manager->leave(Leave::ForNewDay);
    g_showTipsById(2598);
}

void midnightRefresh() {
    send(mail::MSG_MAIL_LOAD_REQ{});
    send(player::MSG_PLAYER_ONLINE_TIME_REQ{});
    send(player::MSG_PLAYER_PLAN_REQ{});
    send(recharge::MSG_RECHARGE_VIPGIFT_REQ{});
    send(faction::MSG_FACTION_REDENVELOPE_LIST_REQ{});
    send(infinitetrial::MSG_INFINITETRIAL_OPEN_REQ{});
    send(activity::MSG_ACTIVITY_GOLD_REQ{});
    send(skin::MSG_SKIN_LIST_REQ{});
    send(shop::MSG_SHOP_INIT_REQ{});
    send(instance::MSG_INSTANCE_GETINFO_REQ{});
    send(treasure::MSG_TREASURE_INFO_REQ{});
    send(treasure::MSG_TREASURE_OPEN_LUCKDRAW_REQ{});
    send(player::MSG_PLAYER_VIPCOUNT_REQ{});
    send(recharge::MSG_RECHARGE_GETRECHARGELIST_REQ{});
    send(turntable::MSG_TURNTABLE_GETINFO_REQ{});
    send(faction::MSG_FACTION_LIST_REQ{});
    send(hearten::MSG_HEARTEN_LIST_REQ{});
    if (g_player.lv > 7) {  // the arena's week may have turned, and the tournament's days count from it
        send(arena::MSG_ARENA_INIT_REQ{});
        send(arena::MSG_ARENA_CHAMP_INIT_REQ{});
    }
    TowerPurgatoryCache->refresh();
    ActivityCache->up6000ActidRefresh();
    closeActivityWindows();
    requestMissions(7);
    g_player.entertimes = PushManager::entertimes = 0;  // what was seen today shows again
    AdventureCache->openData.midnightRefresh = true;
    FightCache->removeBattleData(FIGHT_TYPE_3001);
    GameUserDefault::setString(Words{"adv_chooseskill", g_player.id}.text, "false");
    requestSupremeMatches();
    g_manager->midnightRefresh();
}
