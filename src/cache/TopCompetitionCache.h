#pragma once
#include "cache/goal.h"
#include "cache/ranked.h"
#include "cache/supreme_finals.h"
#include "frame/state.h"
#include "tables/player.h"

// The seasonal supreme competition: a ladder of tiers, the peak heats for places, and the finals. It inherits the
// fields of MSG_TOPCOMPETITION_INFO_RESP and keeps them up to date. `currank` and `rank` (the season's best) are tiers;
// `myrank`, `_myrank` and `maxrank` are places. Names with an underscore belong to the peak.
struct TopCompetitionState : Listener, topcompetition::MSG_TOPCOMPETITION_INFO_RESP {
    enum SeasonPhase : int64_t { FirstHalf = 1, SecondHalf, Peak, Finals };  // rows of TAB_StageSeason
    enum Achievement : int64_t { ByWins = 1, ByPlace = 2 };
    static constexpr int64_t GOALS_OF_TYPE = 100;  // an achievement's key is type * this + position

    int64_t count = 0, buyCount = 0, _count = 0, _buyCount = 0;  // tries left and bought today
    topcompetition::MSG_TOPCOMPETITION_CHALLENGE_RESP lastMatch;
    bool leftOver = false;  // the pending match was arranged before this login: it is fought, but not shown

    std::vector<topcompetition::Rival> rivallist;
    int64_t _myrank = 0, _oldrank = 0, _redpot = 0;
    int64_t g_getrival_ref_time = 0;  // the player can't refresh the rivals before this time

    std::vector<topcompetition::WarRecord> log, otherlog;  // own and famous, newest first; one of the two is empty
    std::vector<topcompetition::Legend> RankRecord;        // the legends, newest first
    std::vector<topcompetition::Legend> standings;         // the legends of one area in all seasons
    std::vector<Ranked> rankList;                          // places in the peak heats
    std::vector<topcompetition::Season> topRecord;
    SupremeFinals final;

    TopCompetitionState();
    bool isIn(SeasonPhase) const;
    bool isPast(SeasonPhase) const;
    bool inSeries() const;                   // in the promotion series to the next tier
    int64_t matchStart() const;              // when the pending rank match starts
    std::vector<Goal> firstRewards() const;  // by tier
    std::vector<Goal> achievements() const;

    bool redPoint() const;
    bool changeRed() const;
    bool btnRedPot() const { return anyClaimable(firstRewards()); }
    bool challengeRedPot() const { return redpot == 1; }
    bool reddotChampFinalPre() const;
    bool reddotChamFinalTab() const;
    bool reddotChamFinalGuess() const;
    bool reddotChampFinalPreThumb() const;
    bool reddotChampFinalPreRecords() const { return _redpot == 1; }
    bool reddotChampFinalPreAchi() const { return anyClaimable(achievements()); }

private:
    bool _g_top_final_end = false;

    void listenToTiers();
    void listenToPeak();
    void listenToLists();
    void listenToRounds();
    void listenToBets();
    void listenToPackets();
    void takeCount(int64_t privilege, int64_t used);
    void takeRecords(int64_t hot, std::vector<topcompetition::WarRecord>);
    void announceWinners();
};

extern Module<TopCompetitionState> TopCompetitionCache;

int64_t supremeClosingTime();  // when today's challenges end

// Flags of the player's rank match that the device stores: "is_fight_" and "fight_now_".
std::string matchFlag(const char* word);
void setMatchFlag(const char* word, bool);

std::vector<Ranked> supremeRanking(const std::vector<topcompetition::Actor>&);
