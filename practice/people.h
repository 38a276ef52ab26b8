#pragma once
#include "practice/world.h"
#include "tables/lineup.h"

// The other players. Those of the computer follow from their id alone, so that nothing of them is stored and every
// feature meets the same ones: on each server they range from a beginner to somebody stronger than the veteran.
namespace practice {

constexpr int64_t SERVERS = 8, PEOPLE = 200, GUILDS = 8;  // the last two on each server

struct Person {
    int64_t id = 0;  // 0: there is no such player
    int64_t serverid = 0;
    std::string name;
    int64_t lv = 0, vip = 0, gender = 0, head = 0, frame = 0, modelid = 0, title = 0;
    int64_t power = 0, stage = 0;  // of the main line-up; of the campaign
    int64_t guild = 0;             // 0 without one
    int64_t away = 0;              // seconds since last seen; 0 while online
    bool computer = false;
    explicit operator bool() const { return id; }
};
Person person(const Session&, int64_t id);  // of the computer, or a role
bool isComputer(int64_t id);
Person self(const Session&);
const std::vector<Person>& people(int64_t serverid);  // of the computer, strongest first; none on an unknown server
// `count` of them, of about this power and strongest first; the same for the same seed.
std::vector<Person> peopleNear(int64_t serverid, int64_t power, size_t count, uint64_t seed = 0);
std::string serverName(int64_t serverid);

struct Team {
    lineup::Lineup line;
    std::vector<hero::Hero> heroes;  // those that it names: by slot, then the reinforcement
    int64_t power() const;           // also of the reinforcement, as the client counts its own
};
// The main line-up stands in for one that a role has not saved. A computer player's line-ups differ by `index`, for
// modes with several teams.
Team teamOf(const Session&, int64_t playerid, int64_t lineuptype = MAIN_LINEUP, int64_t index = 0);
Team teamOf(const Role&, const lineup::Lineup&);

struct ComputerGuild {
    int64_t id = 0, serverid = 0;  // id 0: there is no such guild
    std::string name;
    int64_t lv = 0, icon = 0, power = 0;
    std::vector<int64_t> members;  // strongest first; the first one leads
};
ComputerGuild computerGuild(int64_t id);
std::vector<ComputerGuild> computerGuilds(int64_t serverid);      // strongest first
using OnGuildName = Hook<const Session&, int64_t, std::string&>;  // names a guild that a role has founded
std::string guildName(const Session&, int64_t id);

// Any record that shows a player, with those of these fields filled that it has: playerid (else id), name, lv, level,
// headid (else configid), headframe, frameid, head_frame, modelid, title, gender, viplv, vipid, power, fightpower,
// serverid, servername, servernick, factionid, factionname.
void describe(const Session&, const Person&, const MessageType&, void* record);
template <class Record>
Record card(const Session& session, const Person& who) {
    Record record;
    describe(session, who, typeOf(&record), &record);
    return record;
}
template <class Log>
Log between(const Person& atk, const Person& def) {  // the record of a fight, with the two who fought
    return {.atk_id = atk.id,
            .atk_name = atk.name,
            .atk_lv = atk.lv,
            .atk_configid = atk.head,
            .atk_headframe = atk.frame,
            .def_id = def.id,
            .def_name = def.name,
            .def_lv = def.lv,
            .def_configid = def.head,
            .def_headframe = def.frame};
}
}  // namespace practice
