#pragma once
#include "practice/people.h"

// Tournaments of the role among computer players. All matches are computed from the start and the entrants, so a client
// that logs in late sees the same as one that was always there. Every match has a replay with the same winner.
namespace practice {

struct RoundRule {
    int64_t stage = 0, round = 0;
    int64_t players = 0;  // how many players take part: the best ones, or in a knock-out the last round's winners
    bool knockOut = true;
    int64_t winScore = 1;
    std::array<int64_t, 3> seconds{};  // lengths of the sections; the last one is the battle
};

struct Bout {
    int64_t id = 0;    // number within the tournament, from 1
    size_t round = 0;  // counted through all stages, from 0
    int64_t atk = 0, def = 0;
    bool attackerWon = false;
    int64_t battle = 0;

    int64_t winner() const { return attackerWon ? atk : def; }
    bool has(int64_t player) const { return atk == player || def == player; }
};

struct Moment {
    size_t round = 0;     // from 0; after the end, the number of rounds
    int64_t section = 0;  // 1 to 3; 0 before the start and after the end
    int64_t since = 0;

    size_t fought() const { return round + (section == 3); }  // rounds whose results may be shown
};

class Tournament {
public:
    struct Entrant {
        int64_t id = 0, power = 0;
        int64_t score = 0, fights = 0, wins = 0;
    };

    int64_t start = 0;
    std::vector<RoundRule> rules;
    std::vector<std::vector<Bout>> rounds;  // in a knock-out the winners of bouts 2i and 2i + 1 meet in bout i

    Tournament() = default;
    Tournament(int64_t start, std::vector<RoundRule>, std::vector<Entrant>, int64_t ground, int64_t lineuptype);
    Moment at(int64_t time) const;
    std::vector<Entrant> standings(size_t afterRounds) const;  // best first
    const Bout& bout(int64_t id) const;                        // refuses an unknown one
    const Bout& offered(size_t round) const;                   // for bets: the closest match
    std::pair<int64_t, int64_t> odds(const Bout&) const;       // a row of TAB_ChampionGambling

private:
    std::vector<Entrant> _entrants;

    double attackersChance(const Bout&) const;
    std::vector<int64_t> playersOf(size_t round, std::mt19937_64&) const;
};

// The role's bets in one tournament. The caller must take the coins and pay the winnings.
struct Stakes {
    struct Stake {
        int64_t backed = 0, coins = 0;
        int64_t winnings = 0;  // what the bet will pay
        bool settled = false;
        KEEP(backed, coins, winnings, settled)
    };

    std::map<int64_t, Stake> byRound;
    KEEP(byRound)

    // Places a bet on the offered match, or refuses the request. Bets are open in section 2.
    void place(const Tournament&, Moment, int64_t backed, int64_t coins);
    int64_t settle(Moment);  // the winnings of the rounds that have ended since the last call
};

constexpr int64_t ERR_BET_COINS = 2154;

// A comment from the audience, by its number: the speaker's id and the text.
std::pair<int64_t, std::string> cheer(const Session&, int64_t number);
}  // namespace practice
