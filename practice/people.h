#pragma once
#include "practice/world.h"
#include "tables/lineup.h"

// The other players. Computer players are computed from their ids: nothing about them is stored, and all features show
// the same ones. On each server they range from a beginner to a player stronger than the veteran.
namespace practice {

constexpr int64_t SERVERS = 8, PEOPLE = 200, GUILDS = 8;  // PEOPLE and GUILDS: on each server

struct Person {
    int64_t id = 0;  // 0: there is no such player
    int64_t serverid = 0;
    std::string name;
    int64_t lv = 0, vip = 0, gender = 0, head = 0, frame = 0, modelid = 0, title = 0;
    int64_t power = 0, stage = 0;  // power of the main line-up; stage of the campaign
    int64_t guild = 0;             // 0: no guild
    int64_t away = 0;              // seconds since the last login; 0: online
    bool computer = false;
    explicit operator bool() const { return id; }
};

Person person(const Session&, int64_t id);  // a computer player or a role
bool isComputer(int64_t id);
Person self(const Session&);
const std::vector<Person>& people(int64_t serverid);  // computer players, strongest first; none on an unknown server
// `count` computer players of about this power, strongest first. The same seed gives the same players.
std::vector<Person> peopleNear(int64_t serverid, int64_t power, size_t count, uint64_t seed = 0);
std::string serverName(int64_t serverid);

struct Team {
    lineup::Lineup line;
    std::vector<hero::Hero> heroes;  // the heroes of `line`: by slot, then the reinforcement
    int64_t power() const;           // with the reinforcement, as in the client
};

// If a role has no line-up of this type, it is the main one.
Team teamOf(const Session&, int64_t playerid, int64_t lineuptype = MAIN_LINEUP);
Team teamOf(const Role&, const lineup::Lineup&);

struct ComputerGuild {
    int64_t id = 0, serverid = 0;  // id 0: there is no such guild
    std::string name;
    int64_t lv = 0, icon = 0, power = 0;
    std::vector<int64_t> members;  // strongest first; the first one leads
};

ComputerGuild computerGuild(int64_t id);
std::vector<ComputerGuild> computerGuilds(int64_t serverid);      // strongest first
using OnGuildName = Hook<const Session&, int64_t, std::string&>;  // gives the name of a guild that a role has founded
std::string guildName(const Session&, int64_t id);

// Fills any record that shows a player. It sets those of these fields that the record has: playerid (else id), name,
// lv, level, headid (else configid), headframe, frameid, head_frame, modelid, title, gender, viplv, vipid, power,
// fightpower, serverid, instance, serverinstance, servername, servernick, factionid, factionname.
void describe(const Session&, const Person&, const MessageType&, void* record);

template <class Record>
Record card(const Session& session, const Person& who) {
    Record record;
    describe(session, who, typeOf(&record), &record);
    return record;
}

template <class Log>
Log between(const Person& atk, const Person& def) {  // a fight's record, with both players filled in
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
