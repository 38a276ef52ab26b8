#pragma once
#include "practice/people.h"
#include "proto/team.h"

// The team league: the role's team with its computer mates (league_teams.cpp), and its week of fights (league.cpp).
namespace practice {

enum LeagueRefusal : int64_t {
    ERR_LEAGUE_RESTS = 3501,
    ERR_IN_TEAM,
    ERR_NO_TEAM,
    ERR_TEAM_FULL,
    ERR_TEAM_TERMS,
    ERR_NOT_CAPTAIN,
    ERR_SIGNED_UP,
    ERR_NOT_SIGNED_UP,
    ERR_TEAM_SHORT,
    ERR_TEAM_NAME,
    ERR_NOT_CHALLENGING,
    ERR_TEAM_GONE,
};

struct LeagueTeam {
    team::Team record;             // without its members; id 0: the role has no team
    std::vector<int64_t> members;  // the captain first
    int64_t score = 0;
    bool beaten = false;  // it has been attacked since the role last read the records
    KEEP(record, members, score, beaten)
};
LeagueTeam& leagueTeam(Session&);
LeagueTeam& ledLeagueTeam(Session&);  // refuses without a team, or without the captain's rights in it

team::Member leagueCard(const Session&, int64_t playerid);    // who he is
team::Member leagueMember(const Session&, int64_t playerid);  // with his line-up
team::Team leagueRecord(Session&);
void pushLeagueTeam(Session&);
void pushLeagueScore(Session&);
void setFightingOrder(Session&, const std::vector<int64_t>& order, int64_t hidden);  // refuses other than the members
std::string leagueTeamName(size_t index);  // of the computer; the first hundred differ
}  // namespace practice
