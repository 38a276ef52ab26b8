// The all-hero arena. activities/all_hero_arena.json has its dates and daily tasks.
#include "practice/rules/all_hero.h"

#include "battle/battle_table.h"
#include "frame/numbers.h"
#include "practice/activity.h"
#include "practice/fight.h"
#include "practice/rules/mail.h"
#include "practice/rules/vip.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/lineup.h"
#include "tables/national.h"
#include "tables/player.h"

namespace practice {
namespace {
using namespace competition;
constexpr int64_t KIND = activities::AllHeroArena, GROUND = 10002, TEAMS = 3, TEAM_SIZE = 5, SLOTS = 9;
constexpr int64_t SEASON_MAIL = 4501;
constexpr int64_t ERR_NO_TRIES = 4202, ERR_UNKNOWN_RIVAL = 4501, ERR_NO_REMATCH = 4502;
constexpr size_t KEPT_RECORDS = 40, HALL_SEATS = 30;

const Kept<AllHeroSeason> seasons("all-hero arena");
const Kept<std::vector<WarRecord>> records("all-hero records");  // the newest series first

int64_t between(Session& session, int64_t least, int64_t most) {
    return least + int64_t(session.role->random() % uint64_t(most - least + 1));
}

int64_t bit(int64_t entry) { return int64_t(1) << (entry - 1); }
bool holds(const List& range, int64_t score) { return within(score, range[0], range[1]) == score; }

// --- the field: all computer players, most of them in the low tiers ---

constexpr int64_t FIELD = SERVERS * PEOPLE;

int64_t scoreAt(int64_t place) {  // from 0
    const int64_t behind = FIELD - place;
    return 1000 + 5500 * behind * behind * behind / (FIELD * FIELD * FIELD);
}

const Person& personAt(int64_t place) { return people(place % SERVERS + 1)[size_t(place / SERVERS)]; }

int64_t placesAbove(int64_t score) {
    int64_t place = 0;
    while (place < FIELD && scoreAt(place) > score) place++;
    return place;
}

int64_t percentageOf(int64_t score) { return std::min<int64_t>(placesAbove(score) * 100 / FIELD + 1, 100); }

ScoreInfo headCount(const TAB_NationalArena& tier, int64_t ownScore) {
    const int64_t others = placesAbove(int64_t(tier.u_RankLv[0]) - 1) - placesAbove(tier.u_RankLv[1]);
    return {.rank = tier.id, .num = others + (tierOfScore(ownScore) == tier.id)};
}

std::vector<ScoreInfo> headCounts(int64_t ownScore) {
    std::vector<ScoreInfo> all;
    for (const TAB_NationalArena& tier : g_tabSrc<TAB_NationalArena>()) all.push_back(headCount(tier, ownScore));
    return all;
}

RankData seatOf(Session& session, const Person& who, int64_t score) {
    return {.rank = tierOfScore(score),
            .score = score,
            .serverid = who.serverid,
            .servername = serverName(who.serverid),
            .instance = who.serverid,
            .actor = card<Actor>(session, who)};
}

// --- the season ---

bool isRunning(const std::optional<Activity>& act) { return act && act->session.now() <= act->end; }

AllHeroSeason& runningSeason(Session& session) {
    require(isRunning(runningActivity(session, KIND)), ERR_ACTIVITY_OVER);
    return allHeroSeason(session);
}

std::vector<DayTask> tasksOf(const Activity& act) {
    std::vector<DayTask> tasks;
    for (const Value& entry : act.plan.file["tasks"].items()) {
        tasks.push_back({.pos = int64_t(tasks.size()) + 1,
                         .count = entry["count"].toInt(),
                         .des = entry["des"].toText(),
                         .tasktype = entry["tasktype"].toInt()});
        for (const Value& pair : entry["award"].items())
            tasks.back().reward.push_back({.configid = pair[0].toInt(), .count = pair[1].toInt()});
    }
    return tasks;
}

// --- teams ---

hero::Hero standardHero(int64_t heroid, int64_t tier) {
    const auto row = getNationalData(heroid, tier);
    require(row, ERR_NO_HERO);
    hero::Hero hero = makeHero(heroid, row->HeroStar, row->HeroLv);
    hero.id = heroid;
    hero.breaklv = row->HeroBreak;
    hero.lv = row->HeroLv;  // even if its stars allow only a lower level
    for (const int64_t skill : row->u_HeroSkill)
        if (skill / 100 != heroid) hero.learn_skill.push_back(skill);  // innate ones begin with the hero's id
    unlockSkills(hero);
    rateHero(hero);
    return hero;
}

Team teamAt(const LINEINFO& line, int64_t tier) {
    Team team;
    team.line.lineuptype = ALL_HERO_LINEUP;
    team.line.index = line.index - 1;
    team.line.formationid = line.formationid;
    team.line.heroid = line.heroid;
    team.line.relieferid = line.reliefer;
    team.line.weaponid = line.artifactid;
    for (const int64_t heroid : line.heroid)
        if (heroid) team.heroes.push_back(standardHero(heroid, tier));
    if (line.reliefer && !team.heroes.empty()) team.heroes.push_back(standardHero(line.reliefer, tier));
    return team;
}

LINEINFO rated(LINEINFO line, int64_t score) {
    line.power = teamAt(line, tierOfScore(score)).power();
    return line;
}

std::vector<LINEINFO> drawLines(Session& session, int64_t score) {
    const auto tier = g_tab<TAB_NationalArena>(tierOfScore(score));
    auto pool = g_tabSrc<TAB_NationalHero>([&](const TAB_NationalHero& row) { return row.Rank == tier->id; });
    std::vector<LINEINFO> lines;
    for (int64_t index = 1; index <= tier->TeamNum && pool.size() >= TEAM_SIZE; index++) {
        LINEINFO line{.heroid = std::vector<int64_t>(SLOTS),
                      .formationid = 1,
                      .index = index,
                      .artifactid = tier->u_TeamArtifact[size_t(index - 1)]};
        for (const int64_t slot : g_tab<TAB_Arrangment>(line.formationid)->u_Point) {
            const auto drawn = pool.begin() + between(session, 0, int64_t(pool.size()) - 1);
            line.heroid[size_t(slot - 1)] = (*drawn)->Heroid;
            pool.erase(drawn);
        }
        lines.push_back(rated(line, score));
    }
    return lines;
}

RivalInfo drawRival(Session& session, int64_t ownScore) {
    const List range = g_tab<TAB_NationalArena>(tierOfScore(ownScore))->u_RankLv;
    const int64_t score = within(ownScore + between(session, -150, 150), std::max<int64_t>(range[0], 1), range[1]);
    const int64_t place = within(placesAbove(ownScore) + between(session, -20, 20), 0, FIELD - 1);
    return {.info = seatOf(session, personAt(place), score), .lines = drawLines(session, score)};
}

// --- series ---

struct Party {
    Person who;
    int64_t score = 0, strength = 100;  // strength in percent
    std::vector<Team> teams;
    int64_t newScore = 0;
};

Party partyOf(const Person& who, int64_t score, int64_t strength, std::vector<LINEINFO> lines) {
    const auto tier = g_tab<TAB_NationalArena>(tierOfScore(score));
    Party party{who, score, strength};
    lines.resize(size_t(within(tier->TeamNum, 1, TEAMS)));
    for (const LINEINFO& line : lines) party.teams.push_back(teamAt(line, tier->id));
    for (size_t i = 0; i < lines.size(); i++) party.teams[i].line.index = int64_t(i);
    return party;
}

Party ownParty(Session& session, const AllHeroSeason& own) {
    constexpr int64_t ENCOURAGED = 130;
    return partyOf(self(session), own.score, own.losses >= globalValue(ALL_HERO_BUFF_LOSSES) ? ENCOURAGED : 100,
                   own.lines);
}

Party rivalParty(Session& session, const RivalInfo& rival) {
    return partyOf(person(session, rival.info.actor.playerid), rival.info.score, between(session, 80, 102),
                   rival.lines);
}

std::vector<Side> sidesOf(Session& session, const Party& party) {
    std::vector<Side> sides;
    for (const Team& team : party.teams) {
        sides.push_back(teamSide(session, party.who, team).handicap(party.strength));
        for (Combatant& one : sides.back().fighters)
            if (one.warrior.wtype == artifactType)
                one.warrior.level = g_tab<TAB_NationalArena>(tierOfScore(party.score))->ArtifactLv;
    }
    return sides;
}

void moveScores(Party& attacker, Party& defender, bool won) {
    attacker.newScore = attacker.score;
    defender.newScore = defender.score;
    for (const TAB_NationalFight& row : g_tabSrc<TAB_NationalFight>()) {
        if (!holds(row.u_RankAtk, attacker.score) || !holds(row.u_RankDef, defender.score)) continue;
        attacker.newScore = std::max<int64_t>(attacker.score + (won ? row.AtkWinup : -row.AtkLosedown), 0);
        defender.newScore = std::max<int64_t>(defender.score + (won ? -row.DefLosedown : row.Defwinup), 0);
    }
}

Playerdata recordedSide(Session& session, const Party& party, size_t index) {
    const Team team = index < party.teams.size() ? party.teams[index] : Team();
    auto side = card<Playerdata>(session, party.who);
    side.power = team.power();
    side.lineup = team.line;
    side.formationid = team.line.formationid;
    side.reliefer.configid = team.heroes.empty() ? 0 : team.line.relieferid;
    side.score = party.newScore;
    side.oldscore = party.score;
    return side;
}

// Stores a record for each pair of teams until the series was decided, also if a team was missing. In lists, the last
// battle with the same result as the series represents all of them.
void keepRecords(Session& session, const Party& attacker, const Party& defender, const Series& fought) {
    const int64_t group = session.role->nextId++;
    std::vector<WarRecord> battles;
    auto next = fought.fights.begin();
    for (int64_t index = 0; index < fought.played; index++) {
        WarRecord record{
            .id = session.role->nextId++, .group = group, .maxround = g_tab<TAB_FightGround>(GROUND)->Round};
        record.ack = recordedSide(session, attacker, size_t(index));
        record.def = recordedSide(session, defender, size_t(index));
        record.create_time = session.now();
        record.result = record.ack.power > 0;
        if (record.ack.power && record.def.power && next != fought.fights.end()) {
            record.battleid = next->id;
            record.result = next->won;
            record.round = next->rounds;
            record.note = next++->data.notes;
        }
        battles.push_back(std::move(record));
    }
    WarRecord* standing = &battles.back();
    for (WarRecord& one : battles)
        if (one.result == fought.won) standing = &one;
    standing->ack.rank = tierOfScore(attacker.newScore);
    std::vector<WarRecord>& all = records(session);
    all.insert(all.begin(), battles.begin(), battles.end());
    while (all.size() > KEPT_RECORDS)
        for (const int64_t oldest = all.back().group; all.back().group == oldest;) all.pop_back();
}

Series fightOut(Session& session, Party& attacker, Party& defender) {
    Series fought = series(session, GROUND, sidesOf(session, attacker), sidesOf(session, defender));
    moveScores(attacker, defender, fought.won);
    keepRecords(session, attacker, defender, fought);
    return fought;
}

// --- hooks and requests ---

const On beginDay(NewDay, [](Session& session) {
    AllHeroSeason& own = seasons(session);
    const bool fought = own.fights > 0;
    own.fights = own.wins = own.daytaskmark = 0;
    if (fought && isRunning(runningActivity(session, KIND))) attackInAllHeroArena(session);  // as a revenge
});
const On veteran(Veteran, [](Session& session) {
    AllHeroSeason& own = seasons(session);
    own.score = 3350;
    own.scoremark = bit(2) | bit(3);
    const auto pool = g_tabSrc<TAB_NationalHero>([](const TAB_NationalHero& row) { return row.Rank == 1; });
    size_t next = 0;
    for (int64_t index = 1; index <= 2 && !pool.empty(); index++) {
        own.lines.push_back(
            {.heroid = std::vector<int64_t>(SLOTS), .formationid = 1, .index = index, .artifactid = index});
        for (const int64_t slot : g_tab<TAB_Arrangment>(1)->u_Point)
            own.lines.back().heroid[size_t(slot - 1)] = pool[next++ * 4 % pool.size()]->Heroid;
    }
});

const Handler info([](Session& session, const MSG_COMPETITION_INFO_REQ&, MSG_COMPETITION_INFO_RESP& answer) {
    const AllHeroSeason& own = allHeroSeason(session);
    const auto act = runningActivity(session, KIND);
    if (!act) return;
    answer.sinfo = act->sinfo();
    answer.starttime = act->start;
    answer.endtime = act->end;
    answer.score = own.score;
    answer.scoremark = own.scoremark;
    answer.scorelist = headCounts(own.score);
    answer.tasklist = tasksOf(*act);
    answer.daytaskmark = own.daytaskmark;
    answer.fightcount = own.fights;
    answer.wincount = own.wins;
    answer.failcount = own.losses;
    answer.rival = own.rival;
    answer.matchtime = own.matchtime;
    answer.resetcount = own.resetcount;
    answer.redspot = own.redspot;
});

const Handler listLines([](Session& session, const MSG_COMPETITION_SAVELIST_REQ&,
                           MSG_COMPETITION_SAVELIST_RESP& answer) {
    const AllHeroSeason& own = seasons(session);
    for (const LINEINFO& line : own.lines) answer.lines.push_back(rated(line, own.score));
});
const Handler saveLine([](Session& session, const MSG_COMPETITION_SAVELINE_REQ& request,
                          MSG_COMPETITION_SAVELINE_RESP& answer) {
    AllHeroSeason& own = seasons(session);
    LINEINFO line = request.lines;
    require(line.index >= 1 && line.index <= TEAMS && !line.linetype && line.heroid.size() <= SLOTS);
    require(g_tab<TAB_Arrangment>(line.formationid));
    const List lent = g_tab<TAB_NationalArena>(tierOfScore(own.score))->u_TeamArtifact;
    require(!line.artifactid ||
            std::any_of(lent.begin(), lent.end(), [&](int64_t id) { return id == line.artifactid; }));
    line.heroid.resize(SLOTS);
    std::set<int64_t> used;
    for (const int64_t heroid : line.heroid) require(!heroid || used.insert(heroid).second);
    require(!used.empty() && used.size() <= TEAM_SIZE, ERR_NO_HERO);
    require(!line.reliefer || used.insert(line.reliefer).second);

    for (LINEINFO& other : own.lines) {  // a hero stands in one team only
        std::replace_if(
            other.heroid.begin(), other.heroid.end(), [&](int64_t id) { return used.count(id); }, 0);
        if (used.count(other.reliefer)) other.reliefer = 0;
    }
    while (int64_t(own.lines.size()) < line.index)
        own.lines.push_back({.formationid = 1, .index = int64_t(own.lines.size()) + 1});
    answer.lines = own.lines[size_t(line.index - 1)] = rated(line, own.score);
});
const Handler describeHero([](Session&, const MSG_COMPETITION_HERO_REQ& request, MSG_COMPETITION_HERO_RESP& answer) {
    answer.hero = standardHero(request.heroid, tierOfScore(request.score));
});

const Handler match([](Session& session, const MSG_COMPETITION_MATCHING_REQ&, MSG_COMPETITION_MATCHING_RESP& answer) {
    AllHeroSeason& own = runningSeason(session);
    require(vipCount(session, ALL_HERO_CHALLENGES) < allowanceOf(ALL_HERO_A_DAY), ERR_NO_TRIES);
    own.resetcount = own.rival.lines.empty() ? 0 : own.resetcount + 1;
    require(own.resetcount <= globalValue(ALL_HERO_REMATCHES), ERR_NO_REMATCH);
    own.rival = drawRival(session, own.score);
    own.matchtime = session.now();
    answer = {.rival = own.rival, .resetcount = own.resetcount, .matchtime = own.matchtime};
});
const Handler challenge([](Session& session, const MSG_COMPETITION_CHALLENGE_REQ&,
                           MSG_COMPETITION_CHALLENGE_RESP& answer) {
    AllHeroSeason& own = runningSeason(session);
    require(!own.rival.lines.empty(), ERR_UNKNOWN_RIVAL);
    require(vipCount(session, ALL_HERO_CHALLENGES) < allowanceOf(ALL_HERO_A_DAY), ERR_NO_TRIES);
    addVipCount(session, ALL_HERO_CHALLENGES, 1);
    Party attacker = ownParty(session, own), defender = rivalParty(session, std::exchange(own.rival, {}));
    defender.teams.resize(attacker.teams.size());  // the role's tier may have changed since the match
    const Series fought = fightOut(session, attacker, defender);
    for (const Fight& one : fought.fights)
        if (answer.data.empty())
            answer.data.push_back(one.data);
        else
            answer.battleids.push_back(one.id);

    const auto tier = g_tab<TAB_NationalArena>(tierOfScore(own.score));
    own.score = attacker.newScore;
    own.unpaid = 1;
    own.resetcount = 0;
    own.fights++;
    own.wins += fought.won;
    own.losses = fought.won ? 0 : own.losses + 1;
    answer.award = session.giveDrop(fought.won ? tier->WinDropid : tier->LoseDropid);
    answer.result = fought.won;
    answer.score = own.score;
    answer.oldscore = attacker.score;
    answer.rank = tierOfScore(own.score);
    answer.oldrank = tier->id;
    answer.scorelist = headCounts(own.score);
    answer.fightcount = own.fights;
    answer.wincount = own.wins;
    answer.failcount = own.losses;
});
const Handler buy([](Session& session, const MSG_COMPETITION_BUY_REQ&, MSG_COMPETITION_BUY_RESP&) {
    runningSeason(session);
    session.pay({{DIAMONDS, purchasePrice(ALL_HERO_PRICES, vipCount(session, BOUGHT_ALL_HERO_CHALLENGES))}});
    useVipCount(session, BOUGHT_ALL_HERO_CHALLENGES, allowanceOf(ALL_HERO_PURCHASES_A_DAY));
    addVipCount(session, ALL_HERO_CHALLENGES, -1);
});

const Handler claimBox([](Session& session, const MSG_COMPETITION_GETSCOREREWARD_REQ& request,
                          MSG_COMPETITION_GETSCOREREWARD_RESP& answer) {
    AllHeroSeason& own = allHeroSeason(session);
    const auto tier = g_tab<TAB_NationalArena>(request.rank);
    require(tier->RankDropid && own.score >= int64_t(tier->u_RankLv[0]), ERR_NOT_REACHED);
    require(!g_isFinishByIndex(own.scoremark, tier->id), ERR_CLAIMED);
    own.scoremark |= bit(tier->id);
    answer = {.rank = tier->id, .scoremark = own.scoremark, .award = session.giveDrop(tier->RankDropid)};
});
const Handler claimTask([](Session& session, const MSG_COMPETITION_GETTASKREWARD_REQ& request,
                           MSG_COMPETITION_GETTASKREWARD_RESP& answer) {
    AllHeroSeason& own = runningSeason(session);
    const std::vector<DayTask> tasks = tasksOf(*runningActivity(session, KIND));
    const DayTask& task = tasks[size_t(counted(request.pos, int64_t(tasks.size())) - 1)];
    require((task.tasktype == 1 ? own.fights : own.wins) >= task.count, ERR_NOT_REACHED);
    require(!g_isFinishByIndex(own.daytaskmark, task.pos), ERR_CLAIMED);
    own.daytaskmark |= bit(task.pos);
    Amounts gifts;
    for (const DayTaskReward& reward : task.reward) gifts.push_back({reward.configid, reward.count});
    answer = {.pos = task.pos, .daytaskmark = own.daytaskmark, .award = session.give(gifts)};
});

const Handler hall([](Session& session, const MSG_COMPETITION_RANK_REQ& request, MSG_COMPETITION_RANK_RESP& answer) {
    const auto tier = g_tab<TAB_NationalArena>(request.rank);
    require(tier);
    const int64_t score = allHeroSeason(session).score, end = placesAbove(int64_t(tier->u_RankLv[0]) - 1);
    answer.info = headCount(*tier, score);
    for (int64_t place = placesAbove(tier->u_RankLv[1]); place < end && answer.ranklist.size() < HALL_SEATS; place++)
        answer.ranklist.push_back(seatOf(session, personAt(place), scoreAt(place)));
    if (tierOfScore(score) == tier->id) answer.ranklist.push_back(seatOf(session, self(session), score));
    std::stable_sort(answer.ranklist.begin(), answer.ranklist.end(), g_sort_table_max(&RankData::score));
});
const Handler standing([](Session& session, const MSG_COMPETITION_PERCENTAGE_REQ&,
                          MSG_COMPETITION_PERCENTAGE_RESP& answer) {
    answer.score = allHeroSeason(session).score;
    answer.percentage = percentageOf(answer.score);
});
const Handler listRecords([](Session& session, const MSG_COMPETITION_WARRECORD_REQ&,
                             MSG_COMPETITION_WARRECORD_RESP& answer) {
    seasons(session).redspot = 0;
    answer.fightlog = records(session);
});
}  // namespace

// Pays for a season that has ended, and begins the next one with the same teams.
AllHeroSeason& allHeroSeason(Session& session) {
    const auto act = runningActivity(session, KIND);
    AllHeroSeason& own = seasons(session);
    if (act && !own.gmid) own.gmid = act->gmid;
    const bool isNew = act && act->gmid != own.gmid;
    if ((isNew || !isRunning(act)) && std::exchange(own.unpaid, 0)) {
        const int64_t percentage = percentageOf(own.score);
        sendMail(session, SEASON_MAIL, {std::to_string(percentage) + "%"},
                 rollDrop(bandOfPercentage(percentage)->ExceedDropid, session.role->random));
    }
    if (isNew) own = {.gmid = act->gmid, .lines = own.lines};
    return own;
}

void attackInAllHeroArena(Session& session) {
    AllHeroSeason& own = allHeroSeason(session);
    Party attacker = rivalParty(session, drawRival(session, own.score)), defender = ownParty(session, own);
    const bool held = !fightOut(session, attacker, defender).won;
    own.score = defender.newScore;
    own.redspot = 1;
    if (!session.inScene) return;
    session.push(MSG_COMPETITION_SCORECHANGE_RESP{.oldrank = tierOfScore(defender.score),
                                                  .score = own.score,
                                                  .oldscore = defender.score,
                                                  .result = held,
                                                  .rank = tierOfScore(own.score),
                                                  .scorelist = headCounts(own.score)});
}
}  // namespace practice
