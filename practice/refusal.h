#pragma once
#include <cstddef>
#include <cstdint>

namespace practice {

// Codes with which a request is refused: rows of TAB_Error. A feature names further ones in its own file.
enum Refusal : int64_t {
    ERR_NAME_TAKEN = 1000,
    ERR_NO_ACCOUNT = 1001,
    ERR_MAINTENANCE = 1002,
    ERR_NO_SERVER = 1004,
    ERR_PASSWORD = 1005,
    ERR_LOGGED_IN_ELSEWHERE = 1007,
    ERR_ROLE_NAME_TAKEN = 1008,
    ERR_NO_BATTLE = 1009,
    ERR_STAGE_CLOSED = 1012,
    ERR_LEVEL = 1016,
    ERR_POWER = 1017,
    ERR_INVALID_REQUEST = 1019,
    ERR_DIAMONDS = 1020,
    ERR_GOLD = 1021,
    ERR_EXTENSIONS = 1023,
    ERR_NO_HERO = 1026,
    ERR_GOODS = 1029,
    ERR_APPLIED = 1032,
    ERR_NO_ITEM = 1045,
    ERR_ITEMS = 1047,
    ERR_HEROES_FULL = 1048,
    ERR_NOT_REACHED = 1602,
    ERR_CLAIMED = 1603,
    ERR_NO_ATTEMPTS = 1604,
    ERR_VIP_LEVEL = 1605,
    ERR_BETS_CLOSED = 2152,
    ERR_BET_PLACED = 2153,
    ERR_TOO_SOON = 2155,
    ERR_NO_RIVAL = 2156,
    ERR_NO_PLAYER = 2701,
    ERR_PRAISES = 2707
};

// Ends the request. The client gets the code, and all changes and pushes of the request are undone.
struct Refused {
    int64_t code;
};

[[noreturn]] inline void refuse(int64_t code = ERR_INVALID_REQUEST) { throw Refused{code}; }

template <class Condition>
void require(const Condition& holds, int64_t code = ERR_INVALID_REQUEST) {
    if (!holds) refuse(code);
}

// The limits of all requests. A value beyond its limit is refused, never reduced.
constexpr int64_t MOST_NUMBER = int64_t(1) << 42;  // any number of a request, positive or negative
constexpr size_t MOST_ENTRIES = 1000;              // any list of a request
constexpr size_t MOST_BYTES = 8000;                // any text of a request
constexpr int64_t MOST_COUNT = 10000;              // how many can be bought, used or made at once
constexpr int64_t MOST_PIECES = 500;               // heroes, runes and treasures given at once
constexpr int64_t MOST_HELD = 999'999'999'999;     // of one item or currency
constexpr size_t MOST_HEROES = 2000, MOST_ITEMS = 10000;

// Checks a count that the player has chosen. Refuses the request if it isn't from 1 to `most`.
inline int64_t counted(int64_t count, int64_t most = MOST_COUNT) {
    require(count >= 1 && count <= most);
    return count;
}
}  // namespace practice
