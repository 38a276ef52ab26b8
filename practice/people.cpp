#include "practice/people.h"

#include <algorithm>
#include <cmath>

#include "practice/calendar.h"
#include "practice/rules/rankings.h"
#include "tables/guild.h"
#include "tables/hero.h"
#include "tables/lineup.h"
#include "tables/player.h"
#include "tables/text.h"

namespace practice {

// A computer player's id is server * 1000 + number, a computer guild's id server * 100 + number.
static bool isServer(int64_t id) { return id >= 1 && id <= SERVERS; }
bool isComputer(int64_t id) { return isServer(id / 1000) && id % 1000 >= 1 && id % 1000 <= PEOPLE; }
static double advance(int64_t id) { return double(PEOPLE - id % 1000) / (PEOPLE - 1); }  // 0: beginner, 1: the best

template <class Rows>
static const auto& anyOf(const Rows& rows, std::minstd_rand& luck) {
    return rows[luck() % rows.size()];
}

static std::minstd_rand luckOf(int64_t id, int64_t subject) {
    return std::minstd_rand(uint32_t(uint64_t(id * 64 + subject) * 0x9E3779B97F4A7C15u >> 33));
}

static Team computerTeam(int64_t id, int64_t lineuptype) {
    std::minstd_rand luck = luckOf(id, 1);
    const int64_t level = 2 + int64_t(338 * std::pow(advance(id), 2));
    const int64_t rarity = level < 12 ? 3 : level < 50 ? 4 : 5;
    auto kinds = g_tabSrc<TAB_Hero>([&](const TAB_Hero& hero) { return hero.InitialStar == rarity; });
    Team team{{.lineuptype = lineuptype, .formationid = level < 60 ? 1 : 1 + int64_t(luck() % 6)}};
    std::vector<Placed> placed;
    for (int64_t number = 1; number <= (level < 200 ? 5 : 6) && !kinds.empty(); number++) {
        const auto kind = kinds.begin() + ptrdiff_t(luck() % kinds.size());
        hero::Hero hero = makeHero((*kind)->id, level <= 100 ? 0 : 6 + (level - 101) / 30, level);
        hero.id = id * 1000 + number;
        if (number <= 5)
            placed.push_back({hero.id, (*kind)->HeroType});
        else
            team.line.relieferid = hero.id;
        team.heroes.push_back(std::move(hero));
        kinds.erase(kind);
    }
    const Slots slots = gotoBattlePoint(placed, arrangement(team.line.formationid)->u_Point);
    team.line.heroid.assign(slots.begin(), slots.end());
    const auto slot = [&](const hero::Hero& hero) { return std::find(slots.begin(), slots.end(), hero.id); };
    std::sort(team.heroes.begin(), team.heroes.end(), [&](auto& a, auto& b) { return slot(a) < slot(b); });
    if (level >= 80) team.line.weaponid = 1 + int64_t(luck() % 3);
    return team;
}

int64_t Team::power() const {
    int64_t sum = 0;
    for (const hero::Hero& hero : heroes) sum += hero.fight;
    return sum;
}

Team teamOf(const Role& role, const lineup::Lineup& line) {
    Team team{line};
    std::vector<int64_t> ids = line.heroid;
    ids.push_back(line.relieferid);
    for (int64_t id : ids) {
        const auto found = std::partition_point(role.heroes.begin(), role.heroes.end(),
                                                [id](const hero::Hero& hero) { return hero.id < id; });
        if (found != role.heroes.end() && found->id == id) team.heroes.push_back(*found);
    }
    return team;
}

Team teamOf(const Session& session, int64_t id, int64_t lineuptype) {
    if (isComputer(id)) return computerTeam(id, lineuptype);
    const Role* const role = session.world.role(id);
    if (!role) return {};
    const Team team = teamOf(*role, role->lineup(lineuptype));
    return team.heroes.empty() ? teamOf(*role, role->lineup(MAIN_LINEUP)) : team;
}

static Person computerPerson(int64_t id) {
    std::minstd_rand luck = luckOf(id, 0);
    const double far = advance(id);
    Person one{.id = id, .serverid = id / 1000, .computer = true};
    one.gender = one.modelid = 1 + int64_t(luck() % 2);
    if (const auto names = g_tabSrc<TAB_RandomName>(); const size_t count = names.size()) {
        const size_t pair = size_t(id / 1000 * PEOPLE + id % 1000) * 1009 % (count * count);  // no name occurs twice
        const TAB_RandomName& last = names[pair / count];
        one.name = std::string(names[pair % count].s_FirstName) +
                   std::string(one.gender == 2 ? last.s_GirlLastName : last.s_LastName);
    }
    one.lv = 8 + int64_t(172 * std::pow(far, 1.6));
    one.stage = 2 + int64_t(560 * std::pow(far, 2.4));
    one.vip = int64_t(luck() % uint64_t(1 + far * 12));
    if (const auto heads = g_tabSrc<TAB_RoleHead>(); heads.size()) one.head = anyOf(heads, luck).id;
    if (const auto frames = g_tabSrc<TAB_RoleHeadFrame>(); frames.size())
        one.frame = far > .6 ? anyOf(frames, luck).id : frames[0].id;
    if (const auto models = g_tabSrc<TAB_RoleModel>(); models.size() && far > .3) one.modelid = anyOf(models, luck).id;
    one.power = computerTeam(id, 1).power();
    const int64_t number = id % 1000;  // every fifth has no guild; strong players are in the same ones
    one.guild = number % 5 ? one.serverid * 100 + 1 + (number / 50 * 2 + number % 2) % GUILDS : 0;
    return one;
}

const std::vector<Person>& people(int64_t serverid) {
    static std::vector<Person> known[SERVERS + 1];
    std::vector<Person>& all = known[isServer(serverid) ? serverid : 0];
    if (!all.empty() || !isServer(serverid)) return all;
    for (int64_t number = 1; number <= PEOPLE; number++) all.push_back(computerPerson(serverid * 1000 + number));
    std::stable_sort(all.begin(), all.end(), [](const Person& a, const Person& b) { return a.power > b.power; });
    return all;
}

std::vector<Person> peopleNear(int64_t serverid, int64_t power, size_t count, uint64_t seed) {
    const std::vector<Person>& all = people(serverid);
    const size_t among = std::min(count * 3, all.size());
    const auto weaker = std::partition_point(all.begin(), all.end(), [&](auto& one) { return one.power > power; });
    const auto first = all.begin() + std::clamp<ptrdiff_t>(weaker - all.begin() - ptrdiff_t(among / 3), 0,
                                                           ptrdiff_t(all.size() - among));
    std::vector<Person> some;
    std::sample(first, first + ptrdiff_t(among), std::back_inserter(some), count, std::mt19937_64(seed));
    return some;
}

Person person(const Session& session, int64_t id) {
    if (isComputer(id)) {
        const std::vector<Person>& all = people(id / 1000);
        return *std::find_if(all.begin(), all.end(), [id](const Person& one) { return one.id == id; });
    }
    const Role* const role = session.world.role(id);
    if (!role) return {};
    const player::Player& player = role->player;
    const auto& clients = session.world.clients();
    const bool online = std::any_of(clients.begin(), clients.end(), [&](auto* other) { return other->role == role; });
    return {.id = id,
            .serverid = player.serverid,
            .name = player.name,
            .lv = player.lv,
            .vip = player.showvip ? g_getPlayerVipLevel(player.vipexp) : 0,
            .gender = player.gender,
            .head = player.configid,
            .frame = player.head_frame,
            .modelid = player.modelid,
            .title = player.title,
            .power = player.fightpower,
            .stage = player.levelid,
            .guild = player.factionid,
            .away = online ? 0 : std::max<int64_t>(session.now() - role->lastEntry, 1)};
}

Person self(const Session& session) { return person(session, session.role->player.id); }

std::string serverName(int64_t serverid) {
    static constexpr const char* NAMES[SERVERS] = {"灯笼街", "钟楼下", "旧剧院", "烈日台",
                                                   "月砂湾", "雾桥镇", "星井巷", "终幕城"};
    return isServer(serverid) ? NAMES[serverid - 1] : "";
}

// --- guilds ----------------------------------------------------------------------------------------------------------
static std::string computerGuildName(int64_t id) {
    static constexpr const char* CRAFTS[GUILDS] = {"掌灯", "守夜", "听雨", "追风", "拾星", "煮茶", "纸鸢", "更夫"};
    static constexpr const char* HOUSES[SERVERS] = {"会", "盟", "阁", "社", "堂", "楼", "坊", "营"};
    const int64_t server = id / 100, number = id % 100;
    if (!isServer(server) || number < 1 || number > GUILDS) return "";
    return std::string(CRAFTS[(number + server * 3 - 4) % GUILDS]) + HOUSES[(number + server * 2 - 3) % SERVERS];
}

ComputerGuild computerGuild(int64_t id) {
    ComputerGuild guild{id, id / 100, computerGuildName(id), GUILDS + 2 - id % 100, id * 5 % 16};
    if (guild.name.empty()) return {};
    const int64_t most = g_tab<TAB_Guild>(guild.lv)->MemberLimit - 2;  // there is room for roles
    for (const Person& one : people(guild.serverid))
        if (one.guild == id && int64_t(guild.members.size()) < most) {
            guild.members.push_back(one.id);
            guild.power += one.power;
        }
    return guild;
}

std::vector<ComputerGuild> computerGuilds(int64_t serverid) {
    std::vector<ComputerGuild> all;
    for (int64_t number = 1; number <= GUILDS && isServer(serverid); number++)
        all.push_back(computerGuild(serverid * 100 + number));
    std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.power > b.power; });
    return all;
}

std::string guildName(const Session& session, int64_t id) {
    std::string name = computerGuildName(id);
    if (id) OnGuildName::run(session, id, name);
    return name;
}

void describe(const Session& session, const Person& who, const MessageType& type, void* record) {
    const auto set = [&](std::string_view name, const auto& value) {
        using T = std::decay_t<decltype(value)>;
        const auto kind = std::is_same_v<T, std::string> ? MessageType::Text : MessageType::Number;
        for (const MessageType::Field* field = type.fields; field != type.fields + type.count; field++)
            if (field->kind == kind && name == field->name) {
                *reinterpret_cast<T*>(static_cast<char*>(record) + field->offset) = value;
                return true;
            }
        return false;
    };
    if (!set("playerid", who.id)) set("id", who.id);
    if (!set("headid", who.head)) set("configid", who.head);
    const std::pair<const char*, int64_t> numbers[] = {{"lv", who.lv},
                                                       {"level", who.lv},
                                                       {"headframe", who.frame},
                                                       {"frameid", who.frame},
                                                       {"head_frame", who.frame},
                                                       {"modelid", who.modelid},
                                                       {"title", who.title},
                                                       {"gender", who.gender},
                                                       {"viplv", who.vip},
                                                       {"vipid", who.vip},
                                                       {"power", who.power},
                                                       {"fightpower", who.power},
                                                       {"serverid", who.serverid},
                                                       {"instance", instanceOf(session, who.serverid)},
                                                       {"serverinstance", instanceOf(session, who.serverid)},
                                                       {"factionid", who.guild}};
    for (const auto& [name, number] : numbers) set(name, number);
    set("name", who.name);
    for (const char* name : {"servername", "servernick"}) set(name, serverName(who.serverid));
    set("factionname", guildName(session, who.guild));
}
}  // namespace practice
