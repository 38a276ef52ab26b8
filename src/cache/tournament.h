#pragma once
#include "cache/report.h"

// What all tournaments have: matches and their tree, bets, and the comments that cross the screen.

struct Match {
    Team atk, def;  // with heroes only if the message has them
    int64_t id = 0, battle = 0, group = 0;
    int64_t stage = 0, round = 0;  // `round` counts from 1 in each stage
    bool attackerWon = false;

    explicit operator bool() const { return !atk.who.name.empty() || !def.who.name.empty(); }
};

Match readMatch(const AnyRecord&);  // from any record with `atk` and `def`; the caller adds stage and round

// The matches of a knock-out, by round. It is a tree of `depth` rounds with one final: the winners of matches 2i and
// 2i + 1 meet in match i of the next round. Unknown matches are empty.
using Rounds = std::vector<std::vector<Match>>;
Rounds bracketOf(const std::vector<Match>&, int depth);

// The match that is offered for bets.
struct Bet {
    static constexpr int64_t EVEN = 10000, UNIT = 10;  // odds at which a win returns the stake; step of the stakes

    Match match;
    int64_t atkOdds = 0, defOdds = 0;
    bool placed = false;
    int64_t chosen = 0;  // the id of the player that the bet is on; 0 if unknown
};

// A bet that was placed.
struct Wager {
    Report report;
    int64_t stake = 0, winnings = 0;
};

struct Bullets {
    struct Bullet {
        int64_t playerid = 0;
        std::string text;
    };

    std::vector<Bullet> list;
    int64_t sent = 0;          // number of comments that the player has sent in this login
    int64_t blockedUntil = 0;  // when he can send the next one, by the device's clock

    void add(Bullet, int64_t cooldown);  // a new comment; the player's own starts the cooldown
};
