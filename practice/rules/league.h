#pragma once
#include "practice/people.h"
#include "proto/team.h"

// The team league. league_teams.cpp has the role's team and its computer members, league.cpp the weekly fights.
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
    team::Team record;             // without members; id 0: the role has no team
    std::vector<int64_t> members;  // ids, the captain's first
    int64_t score = 0;
    bool beaten = false;  // attacked since the role last read the records
    KEEP(record, members, score, beaten)
};

LeagueTeam& leagueTeam(Session&);
LeagueTeam& ledLeagueTeam(Session&);  // refuses the request unless the role has the captain's rights

Person leaguePlayer(const Session&, int64_t playerid);        // with the power of his league line-up
team::Member leagueCard(const Session&, int64_t playerid);    // the player without his line-up
team::Member leagueMember(const Session&, int64_t playerid);  // the player with his line-up
team::Team leagueRecord(Session&);
void pushLeagueTeam(Session&);
void pushLeagueScore(Session&);
// Refuses the request unless `order` has exactly the members' ids.
void setFightingOrder(Session&, const std::vector<int64_t>& order, int64_t hidden);
std::string leagueTeamName(size_t index);  // name of a computer team; the first hundred differ
}  // namespace practice
