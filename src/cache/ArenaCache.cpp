#include "cache/ArenaCache.h"

#include "cache/player.h"
#include "cache/victory.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "frame/week.h"
#include "tables/competition.h"
#include "tables/lineup.h"
#include "tables/player.h"

using namespace arena;

Module<ArenaState> ArenaCache;

ArenaState::ArenaState() {
    on([this](const MSG_ARENA_INIT_RESP& answer) { initData(answer); });
    on([this](const MSG_ARENA_RANK_TARGET_RESP& answer) {
        ArenaRank = answer.rodeo;
        std::stable_sort(ArenaRank.begin(), ArenaRank.end(), g_sort_table_min(&Rodeo::score, &Rodeo::power));
    });
    on([this](const MSG_ARENA_RANK_LIST_RESP& answer) {
        ArenaRankList = openToPraise(ranked(answer.rodeo, &Rodeo::score), answer.praise);
    });
    on([this](const MSG_ARENA_RANK_CHALLENGE_RESP& answer) { challenged(answer); });
    on([this](const MSG_ARENA_RANK_LOG_RESP& answer) { ArenaLog = newestFirst(readReports(answer.log)); });
    onAny([this](const MSG_ARENA_RANK_BEATTACK_RESP& push) {
        if (!push.returncode) {
            myScore = push.score;
            myRank = push.rank;
        }
        _isAtk = true;
    });
}

void ArenaState::initData(const MSG_ARENA_INIT_RESP& answer) {
    myRank = answer.rank;
    myScore = answer.score;
    myPraise = answer.bepraise;
    praisednum = answer.praisednum;
    starTime = answer.start_time > 0 ? dayStart(answer.start_time) : 0;
    battlejump = answer.battlejump;
    if (!_beattacked) _beattacked = answer.beattacked == 1;
    ArenaMaininfo = openToPraise(ranked(answer.rodeo, &Rodeo::score), answer.praise);
    if (!answer.lineup.heroid.empty()) {
        lineup::Lineup& own = g_player.lineups[ARENA_LINEUP];
        own = answer.lineup;
        own.lineuptype = ARENA_LINEUP;  // the server may leave it out
        own.heroid.resize(9);
    }
}

void ArenaState::challenged(const MSG_ARENA_RANK_CHALLENGE_RESP& answer) {
    playerLastScore = std::exchange(myScore, answer.atk_score);
    playerScore = myScore;
    myRank = answer.rank;
    otherScore = answer.curr_def_score;
    otherOldScore = answer.old_def_score;
    if (isWon(answer.data)) send(MSG_ARENA_RANK_TARGET_REQ{});
}

int64_t ArenaState::dayOfWeek(int days) const { return starTime + days * DAY; }

int64_t ArenaState::freeChallenges() const {
    return g_getVipCount(FREE_ARENA_CHALLENGES, g_player.vipLv) - g_player.rank_free_atk_num;
}

std::vector<Goal> ArenaState::boxes() const {
    std::vector<Goal> all;
    for (const List box : g_tab<TAB_QualifyingReward>(1)->u_TimeReward) {
        const int64_t number = int64_t(all.size()) + 1;
        all.push_back({.key = number,
                       .have = g_player.rank_atk_count,
                       .need = box[0],
                       .claimed = g_isFinishByIndex(g_player.rank_award_flag, number)});
    }
    return all;
}

void ArenaState::sawRecords() {
    _isAtk = false;
    _beattacked = false;
    PushManager::push();
}
