// What the client requests when the player enters the game, and again when the server's day changes.
#include "cache/ActivityCache.h"
#include "cache/ChatCahe.h"
#include "cache/ContestCache.h"
#include "cache/GuildCache.h"
#include "cache/LoginCache.h"
#include "cache/MazeCache.h"
#include "cache/PlayerCache.h"
#include "cache/TeamCache.h"
#include "cache/TopCompetitionCache.h"
#include "cache/TowerPurgatoryCache.h"
#include "cache/TrialCache.h"
#include "cache/phone_reports.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "frame/network.h"
#include "frame/week.h"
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
#include "tables/global_value.h"
#include "tables/island.h"
#include "tables/lineup.h"

static bool isToday(int64_t time) {
    return g_FormatUnixTime2Date(time).dayOfYear == g_FormatUnixTime2Date(g_server_time).dayOfYear;
}

// Whether another role of the account has come far enough to skip the tutorial.
static void compareRoles() {
    if (g_is_ios_check || g_actors_jump_learn) return;
    int64_t highest = 0;
    for (const login::Role& role : LoginCache->actors)
        if (role.id != g_player.id) highest = std::max(highest, role.lv);
    g_actors_jump_learn = highest >= globalValue(GUIDE_SKIP_LEVEL);
}

// Counts today's logins, because a tap hides some red dots until the next login.
static void countLogin() {
    const std::string key = Words{"userenter_", g_player.id}.text, counted = GameUserDefault::getString(key);
    const int64_t today = g_FormatUnixTime2Date(deviceTime()).dayOfYear;
    const size_t between = counted.find('~');
    const bool again = between != counted.npos && strtoll(counted.c_str(), nullptr, 10) == today;
    g_player.entertimes = again ? strtoll(counted.c_str() + between + 1, nullptr, 10) + 1 : 1;
    if (!again && !counted.empty())  // shows the treasures' reminders again, once a day
        for (const char* reminder : {"tre_remind_", "tre_remind_else_"})
            GameUserDefault::setString(Words{reminder, g_player.id}.text, "false");
    GameUserDefault::setString(key, Words{today, "~", g_player.entertimes}.text);
    PushManager::entertimes = g_player.entertimes;
}

static void reportReturn() {
    const Date born = g_FormatUnixTime2Date(g_player.createtime);
    const int64_t midnight = g_getAppointTimestamp(0, 0, 0, born.day, born.month, born.year);
    const int64_t loginDay = (g_server_time - midnight) / DAY + 1;
    if (loginDay == 2) g_sdk_uploadDatasByServer("secondary_retention");
    if (loginDay == 4) g_sdk_uploadDatasByServer("3days_retention");
}

// --- what is asked for -----------------------------------------------------------------------------------------------
namespace {
// Entry: the player enters the game. Also after a lost connection, because pushes were missed.
// Daily: the server's day has changed during the game. Also for what changes by the week or the season.
enum When { Entry = 1, Daily = 2, Always = Entry | Daily };

bool always() { return true; }
bool inGuild() { return GuildCache->myGuildData.id > 0; }
bool atGuildWar() { return inGuild() && GuildState::isWeekdayOfWar(); }
bool hasArena() { return g_player.lv > 7; }
bool hasMaze() { return g_player.lv >= g_tab<TAB_Island>(1)->OpenLv; }
bool hasLadder() { return g_player.lv >= globalValue(LADDER_LEVEL); }

bool hasSupreme() {
    return g_player.lv >= globalValue(SUPREME_LEVEL) && g_player.worldLv >= globalValue(SUPREME_WORLD_LEVEL);
}

bool hasRaidToday() {
    const auto raid = g_tab<TAB_Island>(3);
    return !g_is_ios_check && raid && g_player.lv >= raid->OpenLv && g_player.svropenday >= raid->SeverTime &&
           isBossDay(g_server_time);
}

bool atRaid() { return hasRaidToday() && isBossTime(g_server_time); }

template <class Request>
void fetch() {
    send(Request{});
}

// The requests, in the order in which they are sent. Servers may rely on it. The creation of a role continues when the
// bag arrives, so all that the city shows is requested before the bag.
constexpr struct {
    int when;
    bool (*wanted)();
    void (*ask)();
} FETCHES[] = {
    {Always, inGuild, fetch<faction::MSG_FACTION_INFO_REQ>},
    {Entry, inGuild, fetch<faction::MSG_FACTION_LINEUP_REQ>},
    {Entry, inGuild, fetch<player::MSG_PLAYER_TRICKINFO_REQ>},
    {Always, always, fetch<mail::MSG_MAIL_LOAD_REQ>},
    {Entry, always, fetch<hero::MSG_HERO_BAG_REQ>},
    {Entry, always, fetch<lineup::MSG_LINEUP_LIST_REQ>},
    {Always, always, fetch<shop::MSG_SHOP_INIT_REQ>},
    {Always, always, fetch<player::MSG_PLAYER_ONLINE_TIME_REQ>},
    {Always, always, fetch<player::MSG_PLAYER_PLAN_REQ>},
    {Always, always, fetch<instance::MSG_INSTANCE_GETINFO_REQ>},
    {Entry, always, fetch<hero::MSG_HERO_HANDBOOK_REQ>},
    {Always, always, fetch<recharge::MSG_RECHARGE_GETRECHARGELIST_REQ>},
    {Always, always, fetch<recharge::MSG_RECHARGE_VIPGIFT_REQ>},
    {Always, always, fetch<faction::MSG_FACTION_REDENVELOPE_LIST_REQ>},
    {Always, always, fetch<faction::MSG_FACTION_LIST_REQ>},
    {Entry, always, fetch<artifact::MSG_ARTIFACT_LIST_REQ>},
    {Entry, always, fetch<artifact::MSG_ARTIFACT_SKIN_LIST_REQ>},
    {Always, always, fetch<infinitetrial::MSG_INFINITETRIAL_OPEN_REQ>},
    {Always, always, fetch<turntable::MSG_TURNTABLE_GETINFO_REQ>},
    {Always, always, fetch<faction::MSG_FACTION_GETTASK_REQ>},
    {Always, always, fetch<player::MSG_PLAYER_GET_APPEARANCE_REQ>},
    {Always, always, fetch<adventure::MSG_ADVENTURE_LIST_REQ>},
    {Always, always, fetch<nfriend::MSG_NFRIEND_LIST_REQ>},
    {Always, always, fetch<planewar::MSG_PLANEWAR_OPEN_REQ>},
    {Always, hasMaze, fetch<maze::MSG_MAZE_OPEN_REQ>},
    {Entry, always, fetch<activity::MSG_ACTIVITY_EXTREMETRAINING_REQ>},
    {Entry, always, fetch<resonate::MSG_RESONATE_INIT_REQ>},
    {Always, always, fetch<hearten::MSG_HEARTEN_LIST_REQ>},
    {Entry, always,
     [] {
         ChatCahe->reloadLocalChatInfo();
         send(chat::MSG_CHAT_INIT_REQ{});
     }},
    {Entry, always, fetch<activity::MSG_ACTIVITY_LIST_REQ>},
    {Always, hasArena, fetch<arena::MSG_ARENA_INIT_REQ>},
    {Entry, hasArena, fetch<arena::MSG_ARENA_RANK_TARGET_REQ>},
    {Always, hasArena, fetch<arena::MSG_ARENA_RANK_LIST_REQ>},
    {Always, hasArena, fetch<arena::MSG_ARENA_CHAMP_INIT_REQ>},
    {Always, hasArena, fetch<arena::MSG_ARENA_CHAMP_RANK_REQ>},
    {Entry, hasArena, fetch<arena::MSG_ARENA_CHAMP_BULLET_LIST_REQ>},
    {Entry, always, fetch<recharge::MSG_RECHARGE_BARGAINGIFT_REQ>},
    {Always, always, fetch<recharge::MSG_RECHARGE_LIMITGIFTPACK_REQ>},
    {Always, hasLadder, fetch<zone::MSG_ZONE_ARENA_INIT_REQ>},
    {Always, hasLadder, fetch<zone::MSG_ZONE_CHAMP_INIT_REQ>},
    {Always, always, fetch<zone::MSG_ZONE_ITEM_LIST_REQ>},
    {Entry, always, fetch<hallow::MSG_HALLOW_LIST_REQ>},
    {Always, always, fetch<activity::MSG_ACTIVITY_GOLD_REQ>},
    {Always, always, fetch<skin::MSG_SKIN_LIST_REQ>},
    {Always, always, fetch<temple::MSG_TEMPLE_OPEN_REQ>},
    {Always, always, fetch<treasure::MSG_TREASURE_INFO_REQ>},
    {Always, always, fetch<treasure::MSG_TREASURE_OPEN_LUCKDRAW_REQ>},
    {Entry, always, fetch<treasure::MSG_TREASURE_SCHEME_LIST_REQ>},
    {Always, always, [] { TowerPurgatoryCache->refresh(); }},
    {Entry, always, fetch<expedition::MSG_EXPEDITION_INIT_REQ>},
    {Entry, always, fetch<totem::MSG_TOTEM_LIST_REQ>},
    {Entry, always, fetch<warreport::MSG_WARREPORT_COLLECTION_LIST_REQ>},
    {Always, always,
     [] {
         for (int64_t type = 1; type <= 8; type++) send(mission::MSG_MISSION_GET_LIST_REQ{.datatype = type});
     }},
    {Always, always,
     [] {
         for (const int64_t type : {3, 4, 5}) send(ranking::MSG_RANKING_BOX_REQ{.ranktype = type});
     }},
    {Always, atGuildWar, fetch<factionwar::MSG_FACTIONWAR_OPEN_REQ>},
    {Always, atGuildWar, fetch<factionwar::MSG_FACTIONWAR_BOX_REQ>},
    {Always, inGuild, fetch<factionwar::MSG_FACTIONWAR_ACHIEVEMENT_REQ>},
    {Entry, atRaid, fetch<dimensional::MSG_DIMENSIONAL_OPEN_REQ>},
    {Always, isLeagueOpen, [] { send(team::MSG_TEAM_REQUEST_LIST_REQ{.teamid = 1}); }},
    {Always, isLeagueOpen, fetch<team::MSG_TEAM_INVITE_LIST_REQ>},
    {Always, isLeagueOpen, fetch<team::MSG_TEAM_OPEN_REQ>},
    {Always, isContestOpen, fetch<compet::MSG_COMPET_INIT_REQ>},
    {Always, isContestOpen, fetch<compet::MSG_COMPET_ADVENTURE_LIST_REQ>},
    {Entry, always, fetch<item::MSG_ITEM_BAG_REQ>},
    {Always, always, [] { send(nfriend::MSG_NFRIEND_LEASELIST_REQ{.playertype = 1}); }},
    {Always, hasSupreme, fetch<topcompetition::MSG_TOPCOMPETITION_INFO_REQ>},
    {Always, hasSupreme, fetch<topcompetition::MSG_TOPCOMPETITION_FINAL_INIT_REQ>},
    {Always, hasSupreme, fetch<topcompetition::MSG_TOPCOMPETITION_LEGEND_REQ>},
    {Always, hasSupreme, fetch<topcompetition::MSG_TOPCOMPETITION_GETRIVAL_REQ>},
    {Always, hasSupreme, fetch<topcompetition::MSG_TOPCOMPETITION_FINAL_REWARD_LIST_REQ>},
    {Always, always, fetch<player::MSG_PLAYER_VIPCOUNT_REQ>},
    {Daily, always, [] { ActivityCache->up6000ActidRefresh(); }},  // on entry the list of activities triggers it
};

bool asked[std::size(FETCHES)];  // requested since the feature was opened to the player

void fetchAll(When now) {
    if (now == Entry) std::fill(std::begin(asked), std::end(asked), false);
    for (size_t i = 0; i < std::size(FETCHES); i++)
        if (FETCHES[i].when & now && FETCHES[i].wanted()) {
            asked[i] = true;
            FETCHES[i].ask();
        }
}

// Requests the state of features that have opened during the game, for example with a new level.
void fetchOpened() {
    for (size_t i = 0; i < std::size(FETCHES); i++)
        if (!FETCHES[i].wanted())
            asked[i] = false;
        else if (FETCHES[i].when & Entry && !std::exchange(asked[i], true))
            FETCHES[i].ask();
}

// State that changes at a certain hour, without a push from the server.
constexpr struct {
    int hour;
    bool (*wanted)();
    void (*ask)();
} BY_HOUR[] = {
    {9, always, fetch<activity::MSG_ACTIVITY_GOLD_REQ>},
    {19, always, fetch<activity::MSG_ACTIVITY_GOLD_REQ>},
    {22, hasRaidToday, fetch<dimensional::MSG_DIMENSIONAL_OPEN_REQ>},
};

void watchTheClock(const std::weak_ptr<char>& entry, int64_t since) {
    g_manager->after(1, [=] {
        if (entry.expired()) return;
        const int64_t now = g_server_time;
        if (wayIn.at == Way::Playing) {
            fetchOpened();
            for (const auto& [hour, wanted, ask] : BY_HOUR)
                if (const int64_t at = dayStart(now) + hour * HOUR; since < at && at <= now && wanted()) ask();
        }
        watchTheClock(entry, now);
    });
}
}  // namespace

// When the state was last requested. A phone that was asleep at midnight detects the new day, and the lost connection,
// only when it wakes up.
static int64_t knownSince = 0;

static void beginDay() {
    knownSince = g_server_time;
    closeActivityWindows();
    g_player.entertimes = PushManager::entertimes = 0;  // dots that were hidden for today show again
    TrialCache->endDay();
    g_manager->midnightRefresh();
}

void PlayerState::enterScene(const player::MSG_PLAYER_ENTER_SECEN_RESP& answer) {
    const bool again = wayIn.leadsBack() && complete;
    g_team_can_ready = true;
    initPlayerBaseData(answer.player);
    g_player.servername = answer.servername;
    g_player.createtime = answer.player.createtime;
    sdk_updateUserInfo("EnterGame");
    compareRoles();
    if (!again) g_player.last_lv = g_player.lv;
    g_player.lastfightpower = g_player.fightpower;
    g_player.changenamenum = answer.changenamenum;
    GameUserDefault::setInteger(Words{g_player.id, "role_create_time"}.text, g_player.createtime);
    if (!again) countLogin();
    reportReturn();
    GuildCache->myGuildData.id = answer.player.factionid;
    GuildCache->myGuildData.authority = answer.player.authority;
    if (!GuildCache->lastid)
        GuildCache->lastid = answer.player.factionid;  // else the next update tells of a change made meanwhile
    fetchAll(Entry);
    if (again && !isToday(knownSince)) beginDay();
    knownSince = g_server_time;
    static std::shared_ptr<char> entry;
    entry = std::make_shared<char>();
    watchTheClock(entry, g_server_time);
    wayIn.begin(Way::Bag);
    if (UIBase* title = g_manager->find("UIMainHomeTitle")) title->drawUI();
    if (!again && hasSupreme()) {
        setMatchFlag("is_fight_", false);
        TopCompetitionCache->leftOver = true;
    }
    sdk_reportInfo("enter");
}

void closeActivityWindows() {
    if (ActivityCache->openlist.empty() && !g_manager->find("UIRechargeTitle")) return;
    g_closeActivityView();
    g_manager->leave(Leave::ForNewDay);  // closes popups; the recharge store is a page and stays open
    g_showTipsById(2598 /*新的一天开始了*/);
}

void midnightRefresh() {
    fetchAll(Daily);
    beginDay();
}
