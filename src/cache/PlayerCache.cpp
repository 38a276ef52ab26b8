#include "cache/PlayerCache.h"

#include <algorithm>

#include "cache/ActivityCache.h"
#include "cache/ChatCahe.h"
#include "cache/GuildCache.h"
#include "cache/HeadCache.h"
#include "cache/phone_reports.h"
#include "cache/town_dots.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "frame/gains.h"
#include "frame/game_user_default.h"
#include "frame/network.h"
#include "proto/faction.h"
#include "proto/zone.h"
#include "tables/player.h"

Player g_player;
Module<PlayerState> PlayerCache;
static const TownDot openedDot("UIOpenSystem", [] { return PlayerCache->reddotOpenedFunctions(); });
static const TownDot towerDot("Button_tower", [] { return PlayerCache->reddotTowerMain(2); });
static const TownDot arenaDot("Button_arena", [] { return PlayerCache->reddotArenaMain(); });
static const TownDot callDot("Button_call", [] { return PlayerCache->reddotCallHome(); });
static const TownDot equipDot("Button_equip", [] { return PlayerCache->reddotEquipMelting(); });
int64_t g_serverid = 0, g_actors_jump_learn = 0, g_gm_playerlv = 0;
bool g_team_can_ready = false;

lineup::Lineup PlayerState::getEmptyLine(int64_t type) {
    lineup::Lineup line;
    line.lineuptype = type;
    line.formationid = 1;
    line.heroid.assign(9, 0);
    return line;
}

std::array<lineup::Lineup, Player::LINEUP_TYPES + 1> Player::emptyLineups() {
    std::array<lineup::Lineup, LINEUP_TYPES + 1> lines;
    for (int64_t type = 0; type <= LINEUP_TYPES; type++) lines[size_t(type)] = PlayerState::getEmptyLine(type);
    return lines;
}

static void g_raceLampActionConsole() {  // the banner starts, unless it is running
    g_openDlgWithName("UIRaceLampConsole", DlgManager::_border).setData({});
}

PlayerState::PlayerState() {
    g_player = {};
    g_actors_jump_learn = g_gm_playerlv = 0;
    g_outGuild = false;
    on([this](const player::MSG_PLAYER_ENTER_SECEN_RESP& answer) {
        if (answer.player.id) enterScene(answer);
    });
    on([this](const item::MSG_ITEM_BAG_RESP&) { complete = true; });
    on([this](const player::MSG_PLAYER_UPDATE_RESP& push) {
        if (push.player.id && !push.player.lv && g_player.lv)
            report("MSG_PLAYER_UPDATE_RESP has no level: the record must be whole");
        if (push.player.id)
            update(push.player);
        else if (push.player.lv)
            report("MSG_PLAYER_UPDATE_RESP without the player's id is dropped");
    });
    on([](const lineup::MSG_LINEUP_LIST_RESP& answer) {
        g_player.lineups = Player::emptyLineups();
        for (const lineup::Lineup& line : answer.lineups)
            if (line.lineuptype >= 1 && line.lineuptype <= Player::LINEUP_TYPES) {
                lineup::Lineup& own = g_player.lineups[size_t(line.lineuptype)];
                own = line;
                own.heroid.resize(9);
            }
    });
    on([](const player::MSG_PLAYER_PLAN_RESP& answer) { g_player.planlist = answer.planlist; });
    on([](const player::MSG_PLAYER_GETREWARD_RESP& answer) {
        for (player::Plan& plan : g_player.planlist)
            if (plan.tid == answer.tid) plan.rewardindex = answer.rewardindex;
    });
    on([](const player::MSG_PLAYER_PLANUPDATE_RESP& answer) {
        for (player::Plan& plan : g_player.planlist)
            if (plan.tid == answer.plan.tid) {
                plan.val = answer.plan.val;
                plan.rewardindex = answer.plan.rewardindex;
            }
    });
    const auto countOnline = [this](const player::OnlineFlag& flag) {
        online = flag;
        onlinetimenowTime = g_server_time;
    };
    on([=](const player::MSG_PLAYER_ONLINE_TIME_RESP& answer) { countOnline(answer.flag); });
    on([=](const player::MSG_PLAYER_ONLINE_AWARD_RESP& answer) { countOnline(answer.flag); });
    on([](const zone::MSG_ZONE_ITEM_LIST_RESP& answer) {
        for (const zone::ServerItem& server : answer.item)
            if (server.serverid == g_player.serverid) {
                g_player.worldLv = server.worldlv;
                return;
            }
    });
    on([this](const player::MSG_PLAYER_BROADCAST_RESP& push) {
        consolePushInfo = consolePushInfoNoRemove = push.list;
        g_raceLampActionConsole();
    });
}

int64_t PlayerState::getOnlineTime() const { return online ? online->times + g_server_time - onlinetimenowTime : 0; }

// The first day includes the midnight at its end. Every later day begins a second after midnight.
int64_t countSvrOpenday(int64_t openTime, int64_t now) {
    const Date opened = g_FormatUnixTime2Date(openTime);
    const int64_t openNight = g_getAppointTimestamp(0, 0, 24, opened.day, opened.month, opened.year);
    return now <= openNight ? 1 : 1 + (now - openNight + DAY - 1) / DAY;
}

void PlayerState::initPlayerBaseData(const player::Player& record) {
    const int64_t created = g_player.createtime;
    static_cast<player::Player&>(g_player) = record;
    g_player.createtime = created;  // only the login's answer has it
    g_serverid = record.serverid;
    g_player.worldLv = record.worldlv;
    g_player.maxHeros = record.hero_bag_max;
    g_player.maxItemNums = record.item_bag_max;
    if (!record.head_frame) g_player.head_frame = HeadState::PLAIN_FRAME;
    setServerTime(record.servertime);
    g_player.svropenday = countSvrOpenday(record.open_time, g_server_time);
    g_player.vipLv = g_getPlayerVipLevel(record.vipexp);
    g_player.active_money = {record.active_money_1, record.active_money_2, record.active_money_3,
                             record.active_money_4, record.active_money_5, record.active_money_6};
    PushManager::player = g_player.id;
    if (record.reset == 1) midnightRefresh();
    if (g_gm_playerlv && g_gm_playerlv != g_player.lv) {
        g_gm_playerlv = g_player.lv;
        for (const char* name : {"UICity", "UICityActivity", "UIHook"})
            if (UIBase* screen = g_manager->find(name)) screen->drawUI();
    }
}

void PlayerState::update(const player::Player& record) {
    initPlayerBaseData(record);
    tellPowerGain();
    if (UIBase* title = g_manager->find("UIMainHomeTitle")) title->drawUI();
    changeGuild(record);
}

std::shared_ptr<void> PlayerState::oneAction() {
    std::shared_ptr<void> action = _action.lock();
    if (!action) _action = action = std::make_shared<char>();
    return action;
}

void PlayerState::tellPowerGain() {
    constexpr double UNTIL_IT_ENDS = .5;
    if (!_action.expired()) return g_manager->after(UNTIL_IT_ENDS, [] { PlayerCache->tellPowerGain(); });
    if (g_player.lastfightpower && *g_player.lastfightpower < g_player.fightpower)
        showPowerGain(*g_player.lastfightpower, g_player.fightpower);
    g_player.lastfightpower = g_player.fightpower;
}

void PlayerState::changeGuild(const player::Player& record) {
    GuildCache->myGuildData.id = record.factionid;
    const std::optional<int64_t> before = std::exchange(GuildCache->lastid, record.factionid);
    const bool changed = before && *before != record.factionid;
    if (changed) ChatCahe->forgetChannel(GuildChannel);
    if (changed && record.factionid > 0) {
        g_sdk_uploadDatasByServer("marriage");
        g_openTips(g_getStrById(919 /*欢迎%s加入公会！*/, {g_player.name}));
        send(faction::MSG_FACTION_LIST_REQ{});
        send(faction::MSG_FACTION_INFO_REQ{});
        send(faction::MSG_FACTION_LINEUP_REQ{});
        send(player::MSG_PLAYER_TRICKINFO_REQ{});
        send(faction::MSG_FACTION_REDENVELOPE_LIST_REQ{});
    } else if (changed) {
        const bool byChoice = std::exchange(g_outGuild, false);
        if (!std::exchange(GuildCache->dissolves, false))
            g_showTipsById(byChoice ? 921 /*你已退出公会*/ : 922 /*你被移出了公会*/);
        GuildCache->forgetGuild();
        g_manager->leave(Leave::Guild);
        g_openDlgWithName("UIGuildCreate", DlgManager::_view);
    }
    GuildCache->myGuildData.authority = record.authority;
}

bool holds(const lineup::Lineup& line, int64_t heroid) {
    return heroid != 0 && (line.relieferid == heroid ||
                           std::find(line.heroid.begin(), line.heroid.end(), heroid) != line.heroid.end());
}
