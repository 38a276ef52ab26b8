#pragma once
#include "cache/ChampionCache.h"

// The champion tournament of the player's server, held twice in each week of the arena.
struct ArenaHighState : ChampionState {
    enum MatchState {
        WeekOver,
        BeforeFirst,
        Running,
        DuringFirst,  // it is time for the first tournament, but none is running
        DuringSecond,
        BeforeSecond,
        AfterFirst,  // until midnight
        AfterSecond
    };

    static constexpr int FIRST_DAY = 2, SECOND_DAY = 5;  // days after the start of the week

    MatchState matchState = WeekOver;  // as of the last answer
    Match currMatch;                   // the match whose details were requested last

    ArenaHighState();
    bool isMe(const PlayerCard&) const override;
    int64_t coins() const override;
    bool guessRed() const;  // bets are open, and the player has placed none

    static int64_t beginOn(int day);
    static int64_t endOn(int day);
    static int dayInView();  // FIRST_DAY until that day is over, then SECOND_DAY

    // Popups about the last tournament that the player has yet to see. The device stores both flags.
    enum Notice { Winners, Settlement };
    static bool isDue(Notice);
    static void setDue(Notice, bool due);

private:
    bool _g_show_winer = false;
    int64_t _matchesOf = 0;  // the day on which the matches were requested

    List sectionSeconds() const override;
    void listenToLists();
    void inintMainData(const arena::MSG_ARENA_CHAMP_INIT_RESP&);
    void initCurrGuessList(const arena::MSG_ARENA_CHAMP_GUESS_INFO_RESP&);
    void sectionBegan(const arena::MSG_ARENA_CHAMP_UPDATE_RESP&);
    void started();
    void ended();
    void followClock();
    void askMissingMatches() const;
};

extern Module<ArenaHighState> ArenaHighCache;
