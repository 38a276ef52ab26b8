#pragma once
#include <algorithm>
#include <map>
#include <optional>

#include "cache/GuildFightCache.h"
#include "cache/goal.h"
#include "frame/state.h"
#include "proto/faction.h"
#include "proto/factionwar.h"
#include "proto/player.h"

enum GuildPost : int64_t { GuildMember = 1, GuildVice, GuildLeader };  // rows of TAB_GuildAuthority
using GuildSkills = std::map<int64_t, std::vector<player::Trick>>;     // by hero type, in slot order

// The player's guild and his post in it. `id` and `authority` are 0 if he has no guild.
struct MyGuild : faction::Faction {
    int64_t authority = 0, buyLevel = 0;
    int64_t curLevel = 1;   // stage of the guild copy; 0 after leaving, until the next list of guilds
    int64_t exitcount = 0;  // how many guilds the player has left
    std::optional<int64_t> boxreward;
    std::optional<std::vector<faction::Member>> member;    // no value until the list has arrived
    std::optional<std::vector<faction::Request>> request;  // applications; no value until the list has arrived
    std::vector<faction::Log> log;

    std::vector<faction::Level> GuildCopy;  // stages of the guild copy, as requested last
    int64_t count = 0, buycount = 0;        // challenges left, and how many more can be bought
    int64_t addcount = 0, endtime = 0;      // of the attack bonus
    bool killed = false;                    // the last push has moved the copy to a later stage

    std::optional<GuildSkills> skill;  // routine
    GuildSkills pveSkill;              // combat
};

struct RedPack : faction::Envelope {
    enum : int64_t { Open, Grabbed, Empty };
    int64_t maxNum = 0, endTime = 0, robSort = Open;
    bool isrob = false;

    int64_t sharesLeft() const { return std::max<int64_t>(maxNum - int64_t(member.size()), 0); }
    bool canGrab() const;
};

// All that the client knows about guilds.
struct GuildState : Listener, GuildFightCache {
    MyGuild myGuildData;
    std::optional<int64_t> lastid;            // the player's guild as of the last player update
    std::vector<faction::Faction> guildList;  // highest level first
    std::vector<int64_t> myRequestId;         // guilds that the player has applied to
    bool dissolves = false;                   // the player is dissolving his guild
    std::vector<RedPack> redPacks;
    std::optional<faction::MSG_FACTION_GETTASK_RESP> activeData;
    std::map<int64_t, faction::Level> levelLog;  // the newest record of each stage of the guild copy

    // The last answers about the guild war. Later attacks and claims are written into them.
    std::optional<factionwar::MSG_FACTIONWAR_OPEN_RESP> warOpenReader;
    std::optional<factionwar::MSG_FACTIONWAR_BOX_RESP> warBoxReader;
    std::optional<factionwar::MSG_FACTIONWAR_ACHIEVEMENT_RESP> warAchiveReader;

    GuildState();
    void forgetGuild();  // call when the player has no guild any more

    const std::vector<faction::Member>& members() const;  // empty until the list has arrived
    const std::vector<faction::Request>& requests() const;
    std::optional<int64_t> getMemberPos(int64_t playerid) const;
    int64_t getMemberAuthorityNum(int64_t post) const;
    const faction::Level* getGuildCopyInfoByIndex(int64_t index) const;  // from 1; null where there is none
    const RedPack* redPack(int64_t id) const;                            // null if there is none
    bool haveBuildCount() const;
    std::vector<Goal> donationBoxes() const;  // `rewards` stay empty
    bool hasApplied(int64_t guild) const;
    static bool isWeekdayOfWar();
    bool isWarDay() const;   // nobody leaves the guild or is expelled
    bool holdsFort() const;  // the player defends a fort in today's war

    void addRequestId(int64_t guild);
    int64_t countOpenRedPacks() const;
    std::vector<player::Trick> routineSkills(int64_t heroType) const;

    bool reddotMainHome() const;
    bool reddotHall() const;
    bool reddotApplyList() const { return !requests().empty(); }
    bool reddotCopies() const { return myGuildData.count > 0; }
    bool reddotDonate() const;
    bool reddotSkill() const;  // once a day, until the hall's button is tapped
    bool reddotSkillType(int64_t skilltype, int64_t profession) const;
    bool reddotActive() const;
    bool reddotRedbag() const { return countOpenRedPacks() > 0; }
    bool reddotWarMain() const;
    bool reddotWarFightCount() const;
    bool reddotWarBoxReward() const;
    bool reddotWarAchieve() const;
    bool reddotWarAchieveType(int64_t type) const;

private:
    void followGuild(), followMembers(), followCopy(), followSkills(), followEnvelopes(), followWar();
    void initData(const faction::MSG_FACTION_LIST_RESP&);
    void updateMyData(const faction::Faction&);
    void initGuildSkill(const std::vector<player::Trick>&);
    std::vector<player::Trick>* skillsOf(int64_t skilltype, int64_t profession);  // null until the skills have arrived
    void updateRedPackData(const faction::Envelope&);
    void followWarChanges();
};

extern Module<GuildState> GuildCache;
extern bool g_outGuild;  // the player leaves his guild by choice
