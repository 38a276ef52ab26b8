// Rankings and their boxes. When any player has reached a box's goal, all players can claim it.
#include "practice/rules/rankings.h"

#include "frame/numbers.h"
#include "practice/rules.h"
#include "practice/rules/guild.h"
#include "proto/worldrank.h"
#include "tables/task.h"

namespace practice {
static constexpr int64_t BY_POWER = 4, BY_TOWER = 5;
static constexpr size_t LISTED = 100;
static constexpr int64_t FOREIGN = 100;  // the instance of another server is FOREIGN + its id

static const Kept<std::map<int64_t, std::set<int64_t>>> claimedBoxes("rank boxes");  // by rank type

static std::vector<ranking::Achiever> achievers(Session& session, const std::vector<ranking::Ranker>& board,
                                                int64_t goal) {
    constexpr size_t NAMED = 5;
    std::vector<ranking::Achiever> all;
    const int64_t opened = serverOpened(session.world, session.serverid);
    for (const ranking::Ranker& one : board) {
        if (one.param < goal) break;
        const int64_t after = DAY * goal / std::max<int64_t>(one.param, 1) + int64_t(all.size()) * 1931;
        const int64_t begun = one.id == session.role->player.id ? session.role->player.createtime : opened;
        all.push_back({.id = one.id,
                       .name = one.name,
                       .head = one.configid,
                       .headframe = one.headframe,
                       .lv = one.lv,
                       .completiontime = std::min(begun + after, session.now())});
    }
    std::stable_sort(all.begin(), all.end(), g_sort_table_min(&ranking::Achiever::completiontime));
    all.resize(std::min(all.size(), NAMED));
    return all;
}

int64_t instanceOf(const Session& session, int64_t serverid) {
    return serverid == session.serverid ? session.role->player.instance : FOREIGN + serverid;
}

int64_t serverOfInstance(int64_t instance) { return std::max<int64_t>(instance - FOREIGN, 0); }

std::vector<ranking::Ranker> rankAmongPeople(Session& session, const std::function<int64_t(const Person&)>& reached,
                                             int64_t own) {
    std::vector<ranking::Ranker> board;
    const auto add = [&board](const Person& who, int64_t value) {
        if (value > 0)
            board.push_back({.id = who.id,
                             .name = who.name,
                             .param = value,
                             .configid = who.head,
                             .headframe = who.frame,
                             .lv = who.lv,
                             .power = who.power,
                             .modelid = who.modelid});
    };
    for (const Person& who : people(session.serverid)) add(who, reached(who));
    add(self(session), own);
    std::stable_sort(board.begin(), board.end(), [](auto& a, auto& b) { return a.param > b.param; });
    board.resize(std::min(board.size(), LISTED));
    for (size_t i = 0; i < board.size(); i++) board[i].index = int64_t(i) + 1;
    return board;
}

static std::vector<ranking::Ranker> leaderboard(Session& session, int64_t type) {
    std::optional<std::vector<ranking::Ranker>> owned;
    OnRanking::run(session, type, owned);
    if (owned) return *owned;
    const player::Player& own = session.role->player;
    if (type == BY_POWER)
        return rankAmongPeople(
            session, [](const Person& who) { return who.power; }, own.fightpower);
    if (type == BY_TOWER)
        return rankAmongPeople(
            session, [](const Person& who) { return who.stage * 5 / 4; }, own.tower_process);
    return rankAmongPeople(
        session, [](const Person& who) { return who.stage; }, own.levelid);
}

static const Handler list([](Session& session, const ranking::MSG_RANKING_INFO_REQ& request,
                             ranking::MSG_RANKING_INFO_RESP& answer) {
    answer.ranker = leaderboard(session, request.rank);
});

static const Handler firsts([](Session& session, const ranking::MSG_RANKING_RANKFIRST_REQ& request,
                               ranking::MSG_RANKING_RANKFIRST_RESP& answer) {
    require(request.ranktype.size() <= 10);
    for (const int64_t type : request.ranktype) {
        const std::vector<ranking::Ranker> board = leaderboard(session, type);
        if (board.empty()) continue;
        const ranking::Ranker& best = board.front();
        answer.list.push_back({.rank = type,
                               .id = best.id,
                               .name = best.name,
                               .configid = best.configid,
                               .headframe = best.headframe,
                               .lv = best.lv,
                               .power = best.power,
                               .param = best.param,
                               .value = best.value,
                               .param2 = best.power});
    }
});

static const Handler boxes([](Session& session, const ranking::MSG_RANKING_BOX_REQ& request,
                              ranking::MSG_RANKING_BOX_RESP& answer) {
    answer.ranktype = request.ranktype;
    const std::vector<ranking::Ranker> board = leaderboard(session, request.ranktype);
    for (const TAB_RankReward& row : g_tabSrc<TAB_RankReward>())
        if (row.RankId == request.ranktype)
            answer.list.push_back({.boxindex = row.Order,
                                   .reward = int64_t(claimedBoxes(session)[row.RankId].count(row.Order)),
                                   .list = achievers(session, board, row.Param)});
});
static const Handler claim([](Session& session, const ranking::MSG_RANKING_GETBOX_REQ& request,
                              ranking::MSG_RANKING_GETBOX_RESP& answer) {
    const auto rows = g_tabSrc<TAB_RankReward>(
        [&](const TAB_RankReward& row) { return row.RankId == request.ranktype && row.Order == request.boxindex; });
    require(!rows.empty() && !achievers(session, leaderboard(session, request.ranktype), rows[0]->Param).empty());
    require(claimedBoxes(session)[request.ranktype].insert(request.boxindex).second);
    answer.ranktype = request.ranktype;
    answer.boxindex = request.boxindex;
    answer.award = session.giveDrop(rows[0]->Dropid);
});

// --- rankings of all servers -----------------------------------------------------------------------------------------
static worldrank::SrvInfo serverTag(const Session& session, int64_t serverid) {
    return {.flag = "S" + std::to_string(serverid), .instance = instanceOf(session, serverid)};
}

template <class Entry>
static void keepStrongest(std::vector<Entry>& entries) {
    std::stable_sort(entries.begin(), entries.end(), [](auto& a, auto& b) { return a.power > b.power; });
    entries.resize(std::min(entries.size(), LISTED));
}

static const Handler allPlayers([](Session& session, const worldrank::MSG_WORLDRANK_PLAYER_LIST_REQ&,
                                   worldrank::MSG_WORLDRANK_PLAYER_LIST_RESP& answer) {
    const auto entry = [&](const Person& who) {
        return worldrank::Player{.playerid = who.id,
                                 .name = who.name,
                                 .headid = who.head,
                                 .frameid = who.frame,
                                 .lv = who.lv,
                                 .power = who.power,
                                 .modelid = who.modelid,
                                 .srvinfo = serverTag(session, who.serverid)};
    };
    for (int64_t server = 1; server <= SERVERS; server++)
        for (size_t place = 0; place < 15; place++) answer.list.push_back(entry(people(server)[place]));
    answer.list.push_back(answer.player = entry(self(session)));
    keepStrongest(answer.list);
});
static const Handler allGuilds([](Session& session, const worldrank::MSG_WORLDRANK_GUILD_LIST_REQ&,
                                  worldrank::MSG_WORLDRANK_GUILD_LIST_RESP& answer) {
    const auto add = [&](const auto& guild, int64_t server, int64_t members, int64_t leaderId) {
        const Person leader = person(session, leaderId);
        const worldrank::SrvInfo tag = serverTag(session, server);
        const worldrank::Chairman chairman{
            .playerid = leader.id, .name = leader.name, .modelid = leader.modelid, .srvinfo = tag};
        answer.list.push_back({.guildid = guild.id,
                               .name = guild.name,
                               .lv = guild.lv,
                               .power = guild.power,
                               .member_count = members,
                               .srvinfo = tag,
                               .chairman = chairman});
    };
    const faction::Faction own = guildRecord(session);
    if (own.id) add(own, session.serverid, own.curr_member, own.chairmanid);
    for (int64_t server = 1; server <= SERVERS; server++)
        for (const ComputerGuild& guild : computerGuilds(server))
            if (guild.id != own.id && !guild.members.empty())
                add(guild, server, int64_t(guild.members.size()), guild.members.front());
    keepStrongest(answer.list);
});
}  // namespace practice
