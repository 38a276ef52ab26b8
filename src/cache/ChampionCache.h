#pragma once
#include <array>

#include "cache/ArenaCache.h"
#include "cache/tournament.h"
#include "tables/table.h"

// The screen UIArenaMain. It is the lobby of either champion tournament.
struct ChampionLobby {
    virtual ~ChampionLobby() = default;
    virtual bool acrossServers() const = 0;
};

// A champion tournament: scored selection rounds, a knock-out in groups of eight, and the finals. Each round has three
// sections: ready, bets, battle. ArenaHighCache is the tournament of one server, ZoneChampion the one of all servers.
struct ChampionState : Listener, Standing {
    int64_t myMaxRank = 0, fight_count = 0, win_count = 0;
    int64_t starTime = 0;                       // of the running tournament
    int64_t stage = 0, round = 0, section = 0;  // arena::ChampionStage and ChampionSection; 0: no tournament runs
    int64_t section_time = 0;                   // when the section began
    Bet guessed;
    std::vector<Wager> guessListData;
    std::vector<Report> matchLog;
    Bullets sorv;

    virtual ~ChampionState() = default;
    virtual bool isMe(const PlayerCard&) const = 0;
    virtual int64_t coins() const = 0;  // the player's betting coins

    const std::vector<Match>& matchesOf(int64_t ofStage) const;
    const Match* getMyMatch() const;  // the player's latest match, or null
    int64_t bestRank() const;         // 0: never ranked
    int64_t sectionEnd() const;
    bool isResultOut() const;         // the running round's result may be shown: a minute before its battles end
    bool isPast(const Match&) const;  // its round is over
    void betPlaced(int64_t playerid);

protected:
    std::array<std::vector<Match>, 3> byStage;  // by stage

    virtual List sectionSeconds() const = 0;  // lengths of the running round's sections
    void forgetMatches();
    void moveTo(int64_t newStage, int64_t newRound, int64_t newSection, int64_t since);
    // Whether the client has missed rounds before this section, for example while the device slept.
    bool hasMissed(int64_t newStage, int64_t newRound, int64_t newSection) const;
    static void remind(bool acrossServers);  // that a round begins; not while this tournament's screen is open

    // Templates, because both tournaments have messages of their own with the same fields.
    template <class Init>
    void takeStanding(const Init& answer) {
        if (answer.start_time && answer.start_time != starTime) forgetMatches();
        starTime = answer.start_time;
        myRank = answer.rank;
        myMaxRank = answer.max_rank;
        myScore = answer.score;
        myPraise = answer.bepraise;
        praisednum = answer.praisednum;
        fight_count = answer.fight_count;
        win_count = answer.win_count;
    }

    template <class Stage>
    void takeStage(const Stage& answer) {
        const int64_t asked = answer.req_stage ? answer.req_stage : answer.curr_stage;
        if (asked < 1 || asked > int64_t(byStage.size())) return;
        std::vector<Match>& matches = byStage[size_t(asked - 1)];
        matches.clear();
        for (size_t index = 0; index < answer.round.size(); index++)
            for (const auto& versus : answer.round[index].versus) {
                Match& match = matches.emplace_back(readMatch(versus));
                match.stage = asked;
                match.round = int64_t(index) + 1;
            }
    }

    template <class Log>
    void takeWagers(const std::vector<Log>& logs) {
        guessListData.clear();
        for (const Log& log : logs) guessListData.push_back({readReport(log), log.betnum, log.awardnum});
    }

    template <class Push>
    void takeOdds(const Push& push) {
        if (guessed.match) {
            guessed.atkOdds = push.atk_odds;
            guessed.defOdds = push.def_odds;
        }
    }

    template <class Bullet>
    void takeBullets(const std::vector<Bullet>& bullets) {
        for (const Bullet& bullet : bullets) sorv.list.push_back({bullet.playerid, bullet.context});
    }
};

// The lengths of a round's sections, from TAB_ChampionRule or TAB_LadderRule. Empty if the round has no row.
template <class Rule>
List sectionSecondsOf(int64_t stage, int64_t round) {
    for (const Rule& rule : g_tabSrc<Rule>())
        if (rule.Stage == stage && rule.Round == round) return rule.u_SectionTime;
    return {};
}
