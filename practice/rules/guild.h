#pragma once
#include "practice/people.h"
#include "practice/world.h"
#include "proto/faction.h"

// No two roles share a guild. Each has either founded its own, or has its own copy of a computer guild.
namespace practice {

constexpr int64_t ERR_NOT_IN_GUILD = 1034, ERR_NO_RIGHT = 1037, ERR_GUILD_FULL = 3301, ERR_WAR_DAY = 3305;
enum Post : int64_t { MEMBER = 1, VICE_LEADER, LEADER };
enum GuildLogType : int64_t { LOG_MEMBERS = 1, LOG_COPY, LOG_BUILD, LOG_WAR };
enum GuildTask : int64_t { CopyBonusTask = 1, SkillTask, CopyTask, ShopTask, BuildTask, EnvelopeTask };  // `u_Type`

struct Guild {
    faction::Faction record;               // id 0: the role has no guild
    std::vector<faction::Member> members;  // includes the role; `guildMembers` returns them with current data
    std::vector<faction::Request> requests;
    std::vector<faction::Log> log;
    std::vector<faction::Envelope> envelopes;
    std::vector<faction::EnvelopeRank> senders;
    int64_t stage = 1;       // stage of the guild copy
    int64_t leaderLeft = 0;  // last login of an absent leader; 0: he is active
    int64_t livedUntil = 0;  // the actions of computer members are computed up to this time
    KEEP(record, members, requests, log, envelopes, senders, stage, leaderLeft, livedUntil)

    faction::Member* member(int64_t playerid);  // null when there is none
    bool hasGone(const faction::Member& one) const { return leaderLeft && one.authority == LEADER; }
};

Guild& guildOf(Session&);   // its id is 0 if the role has no guild
Guild& ownGuild(Session&);  // refuses the request if the role has no guild
std::vector<faction::Member> guildMembers(Session&);
faction::Faction guildRecord(Session&);  // with current counts and leader
void pushGuild(Session&);
void addGuildLog(Session&, GuildLogType, const std::string& text, int64_t time = 0);  // 0: now
void countGuildTask(Session&, GuildTask, int64_t parameter = 0);                      // does nothing without a guild

void joinGuild(Session&, int64_t computerGuildId, Post = MEMBER);  // without checking its conditions
using OnGuildChange = Hook<Session&>;  // runs after the role has joined, founded or left a guild

// Only for the files of the guild's rules.
bool isWarDay(Session&);
void addMember(Session&, const Person&, int64_t time);
void pushMember(Session&, int64_t playerid);
void setPost(Session&, int64_t playerid, int64_t post);
void leaveGuild(Session&);
void letMembersAct(Session&);  // computes their actions up to now
int64_t openedBoxes(Session&);
int64_t activityLevel(Session&);
int64_t warSkillBonus(Session&);  // what the special skills of all professions add to the attack in the war, in percent
void donate(Session&, faction::Member&, int64_t option, int64_t time);
void sendEnvelope(Session&, int64_t playerid, int64_t kind, int64_t time);
int64_t grabShare(Session&, faction::Envelope&, const faction::Member&, int64_t time);  // returns the amount
}  // namespace practice
