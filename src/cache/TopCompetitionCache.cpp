#include "cache/TopCompetitionCache.h"

#include "cache/player.h"
#include "cache/victory.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "tables/competition.h"
#include "tables/global_value.h"
#include "tables/player.h"

using namespace topcompetition;

Module<TopCompetitionState> TopCompetitionCache;

int64_t supremeClosingTime() { return g_getAppointTimestamp(0, 30, 23); }

std::string matchFlag(const char* word) { return GameUserDefault::getString(Words{word, g_player.id}.text); }

void setMatchFlag(const char* word, bool on) {
    const char* const value = on ? "true" : "false";
    if (matchFlag(word) != value) GameUserDefault::setString(Words{word, g_player.id}.text, value);
}

std::vector<Ranked> supremeRanking(const std::vector<Actor>& actors) {
    std::vector<Ranked> rows = ranked(actors, &Actor::power);
    for (size_t index = 0; index < rows.size(); index++) rows[index].who.zoneId = actors[index].id;
    return rows;
}

TopCompetitionState::TopCompetitionState() {
    listenToTiers();
    listenToPeak();
    listenToLists();
    listenToRounds();
    listenToBets();
    listenToPackets();
    on([this](const player::MSG_PLAYER_VIPCOUNT_RESP& answer) {
        for (const auto& used : answer.countlist) takeCount(used.viptype, used.count);
    });
    on([this](const player::MSG_PLAYER_VIPCOUNT_UPDATE_RESP& push) {
        takeCount(push.count.viptype, push.count.count);
    });
}

void TopCompetitionState::takeCount(int64_t privilege, int64_t used) {
    if (privilege == SUPREME_TRIES) count = g_getVipCount(SUPREME_TRIES, g_player.vipLv) - used;
    if (privilege == PEAK_TRIES) _count = g_getVipCount(PEAK_TRIES, g_player.vipLv) - used;
    if (privilege == BOUGHT_SUPREME_TRIES) buyCount = used;
    if (privilege == BOUGHT_PEAK_TRIES) _buyCount = used;
}

void TopCompetitionState::listenToTiers() {
    on([this](const MSG_TOPCOMPETITION_INFO_RESP& answer) {
        MSG_TOPCOMPETITION_INFO_RESP::operator=(answer);
        leftOver = leftOver && matchtime;
    });
    on([this](const MSG_TOPCOMPETITION_GETSCOREREWARD_RESP& answer) {
        rank = answer.rank;
        scoremark = answer.scoremark;
    });
    on([this](const MSG_TOPCOMPETITION_MATCHING_RESP& answer) {
        const bool found = answer.rival.actor.playerid && answer.rival.actor.power;
        rival = found ? answer.rival : Rival{};
        matchtime = found ? answer.matchtime : 0;
        leftOver = false;
    });
    on([this](const MSG_TOPCOMPETITION_CHALLENGE_RESP& answer) {
        lastMatch = answer;
        rankscore = answer.rankscore;
        elitescore = answer.elitescore;
        winnum = answer.winnum;
    });
    on([this](const MSG_TOPCOMPETITION_REDPOT_RESP& answer) {
        (answer.type == 1 ? redpot : _redpot) = answer.redpot;
        if (answer.type != 1 && g_manager->find("UISupremeFight")) send(MSG_TOPCOMPETITION_GETRIVAL_REQ{});
    });
}

void TopCompetitionState::listenToPeak() {
    on([this](const MSG_TOPCOMPETITION_GETRIVAL_RESP& answer) {
        _myrank = answer.myrank;
        _redpot = answer.redpot;
        rivallist = answer.rivallist;
    });
    on([this](const MSG_TOPCOMPETITION_PRECHALLENGE_RESP& answer) {
        _oldrank = std::exchange(_myrank, answer.myrank);
        winnum = answer.winnum;
        if (_myrank > 0 && (!maxrank || _myrank < maxrank)) maxrank = _myrank;
        if (isWon(answer.data)) rivallist = answer.rivallist;
    });
    on([this](const MSG_TOPCOMPETITION_ACHREWARD_RESP& answer) {
        (answer.type == ByWins ? winmark : rankingmark) = answer.mark;
    });
    on([this](const MSG_TOPCOMPETITION_RANKLIST_RESP& answer) { rankList = supremeRanking(answer.list); });
}

void TopCompetitionState::takeRecords(int64_t hot, std::vector<WarRecord> records) {
    std::stable_sort(records.begin(), records.end(), g_sort_table_max(&WarRecord::create_time));
    log.clear();
    otherlog.clear();
    (hot ? otherlog : log) = std::move(records);
}

void TopCompetitionState::listenToLists() {
    on([this](const MSG_TOPCOMPETITION_WARRECORD_RESP& answer) {
        (answer.fighttype == 1 ? _redpot : redpot) = 0;
        takeRecords(answer.hot, answer.fightlog);
    });
    on([this](const MSG_TOPCOMPETITION_PRELIMINARYRECORD_RESP& answer) { takeRecords(answer.hot, answer.fightlog); });
    on([this](const MSG_TOPCOMPETITION_HISTORY_RESP& answer) { topRecord = answer.list; });
    on([this](const MSG_TOPCOMPETITION_RANK_RESP& answer) {
        standings = answer.list;
        std::stable_sort(standings.begin(), standings.end(), g_sort_table_min(&Legend::rank));
    });
    on([this](const MSG_TOPCOMPETITION_LEGEND_RESP& answer) {
        RankRecord = answer.list;
        std::stable_sort(RankRecord.begin(), RankRecord.end(), g_sort_table_min(&Legend::rank));
        std::stable_sort(RankRecord.begin(), RankRecord.end(), g_sort_table_max(&Legend::create_time));
        announceWinners();
    });
    on([this](const MSG_TOPCOMPETITION_THUMBS_RESP& answer) {
        thumbsmark = answer.thumbsmark;
        for (Legend& legend : RankRecord)
            if (legend.rank == answer.rank) legend.fabulousnum++;
    });
}

bool TopCompetitionState::isIn(SeasonPhase phase) const {
    return openday && openday >= g_tab<TAB_StageSeason>(phase)->StartTime && !isPast(phase);
}

bool TopCompetitionState::isPast(SeasonPhase phase) const {
    return openday > g_tab<TAB_StageSeason>(phase)->FinishTime;
}

bool TopCompetitionState::inSeries() const { return currank && rankscore >= g_tab<TAB_Stage>(currank)->StageExp; }

int64_t TopCompetitionState::matchStart() const {
    return matchtime +
           globalValue(matchFlag("fight_now_") == "true" ? SUPREME_HASTY_MATCH_SECONDS : SUPREME_MATCH_SECONDS);
}

std::vector<Goal> TopCompetitionState::firstRewards() const {
    std::vector<Goal> goals;
    int64_t position = 0;
    for (const TAB_Stage& tier : g_tabSrc<TAB_Stage>()) {
        const bool claimed = g_isFinishByIndex(scoremark, ++position);
        if (tier.FirstReward) goals.push_back({.key = tier.id, .have = currank, .need = tier.id, .claimed = claimed});
    }
    return goals;
}

std::vector<Goal> TopCompetitionState::achievements() const {
    std::vector<Goal> goals;
    for (const TAB_StagePreliminaryAch& row : g_tabSrc<TAB_StagePreliminaryAch>()) {
        const bool byWins = row.Type == ByWins, placed = maxrank > 0 && maxrank <= row.Param;
        goals.push_back({.key = row.Type * GOALS_OF_TYPE + row.Pos,
                         .text = std::string(row.s_Describe),
                         .have = byWins ? winnum : int64_t(placed),
                         .need = byWins ? int64_t(row.Param) : 1,
                         .claimed = g_isFinishByIndex(byWins ? winmark : rankingmark, row.Pos),
                         .rewards = {{.configid = row.u_Reward[0], .count = row.u_Reward[1]}}});
    }
    std::stable_sort(goals.begin(), goals.end(), g_sort_table_min(&Goal::key));
    return goals;
}

bool TopCompetitionState::redPoint() const {
    if (g_player.lv < globalValue(SUPREME_LEVEL) || g_player.worldLv < globalValue(SUPREME_WORLD_LEVEL)) return false;
    if (changeRed() || btnRedPot() || challengeRedPot()) return true;
    return isIn(Peak) ? reddotChampFinalPre() : reddotChamFinalTab();
}

bool TopCompetitionState::changeRed() const { return count > 0 && g_server_time < supremeClosingTime(); }

bool TopCompetitionState::reddotChampFinalPre() const {
    const bool mayFight = _count > 0 && rank >= globalValue(SUPREME_PEAK_TIER) && g_server_time <= supremeClosingTime();
    if (isIn(Peak) && (mayFight || reddotChampFinalPreRecords() || reddotChampFinalPreAchi())) return true;
    return reddotChampFinalPreThumb();
}

bool TopCompetitionState::reddotChamFinalTab() const {
    return isIn(Finals) && (reddotChampFinalPreThumb() || reddotChamFinalGuess());
}

bool TopCompetitionState::reddotChamFinalGuess() const {
    return final.section == SupremeFinals::Betting && !final.bet.placed;
}

bool TopCompetitionState::reddotChampFinalPreThumb() const {
    return std::any_of(RankRecord.begin(), RankRecord.end(),
                       [this](const Legend& legend) { return !g_isFinishByIndex(thumbsmark, legend.rank); });
}
