#pragma once
#include "cache/TeamCache.h"
#include "kit/team.h"

// What the screens of the team league share.
namespace league {
using Cards = std::vector<PlayerCard>;
using FightLogs = std::vector<team::FightLog>;  // of one team fight, an entry for each battle

Cards cardsOf(const std::vector<team::Member>&, const std::string& instance = "");
Cards cardsOf(const team::TeamLine&);
int64_t powerOf(const Cards&);
Team mateOf(const team::Member&);  // a member of the player's team or an applicant: without totems

// The panels of role "seat1" to "seat3", each with the roles of drawPlayer and "vacant".
enum class Heads : uint8_t { Plain, Tappable };
void drawSeats(Node& panel, const Cards&, Heads = Heads::Tappable);
// The list of role "strip": these heroes in their order, then the team's reinforcement.
void drawStrip(Node& row, const Team&, std::vector<hero::Hero>);
void setUsable(Node& button, bool);  // false: the button is grey and takes no taps

std::string serverTag(int64_t serverid);  // "(3区)"
std::string conditionText(int64_t least);
std::string battleScore(const FightLogs&);  // "2:1"

// If the answer is no, these tell the player why.
bool checkCaptainRights();
bool checkAttempts();

// The fighting order as the player has changed it, until the server confirms or refuses it.
struct FightingOrder {
    std::vector<int64_t> playerIds;
    int64_t hidden = 0;

    static FightingOrder stored();
    void moveUp(size_t position);  // `position` counts from 1; swaps it with the one before
    team::MSG_TEAM_SAVE_LINE_REQ request() const { return {.playerid = playerIds, .hidden = hidden}; }
};

// For the tools and the tests of all screens.
std::shared_ptr<team::RivalTeam> sampleRival();
std::shared_ptr<FightLogs> sampleFight();
}  // namespace league
