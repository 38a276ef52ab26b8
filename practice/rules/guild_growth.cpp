// How a guild member makes progress: donations and their boxes, the guild's tasks, and skills.
#include "cache/guild_skills.h"
#include "platform/words.h"
#include "practice/rules.h"
#include "practice/rules/guild.h"
#include "practice/rules/heroes.h"
#include "tables/attribute.h"
#include "tables/hero.h"

using namespace faction;

namespace practice {
namespace {
constexpr int64_t DAILY = 1;
constexpr int64_t ERR_DONATED = 3309, ERR_SKILLS_BEHIND = 3310;

struct Standing {
    int64_t boxes = 0;  // bits of the boxes opened today
    int64_t total = 0, today = 0, week = 0, level = 0;
    std::map<int64_t, int64_t> progress;  // by task
    KEEP(boxes, total, today, week, level, progress)
};

const Kept<Standing> standing("guildStanding");
const Kept<std::vector<player::Trick>> learnt("guildSkills");

std::vector<player::Trick>& skills(Session& session) {
    std::vector<player::Trick>& all = learnt(session);
    if (!all.empty()) return all;
    for (int64_t page = 1; page <= SKILL_PAGES; page++)
        for (const int64_t type : {RoutineSkills, CombatSkills})
            for (int64_t slot = 1; slot <= (type == RoutineSkills ? 6 : SPECIAL_SLOT); slot++)
                all.push_back({.pos = slot, .skilltype = type, .profession = page});
    return all;
}

SkillTree treeOf(Session& session, int64_t type, int64_t page) {
    require((type == RoutineSkills || type == CombatSkills) && page >= 1 && page <= SKILL_PAGES);
    return SkillTree(type, page, skills(session));
}

MSG_FACTION_GETTASK_RESP tasksOf(Session& session) {
    const Standing& own = standing(session);
    MSG_FACTION_GETTASK_RESP all{
        .totalactive = own.total, .dayactive = own.today, .weekactive = own.week, .activelv = own.level};
    for (const TAB_GuildActive& task : g_tabSrc<TAB_GuildActive>())
        all.tasklist.push_back({.id = task.id, .progress = own.progress.count(task.id) ? own.progress.at(task.id) : 0});
    return all;
}

void renewTasks(Session& session, bool daily) {
    for (const TAB_GuildActive& task : g_tabSrc<TAB_GuildActive>())
        if ((task.ResetType == DAILY) == daily) standing(session).progress.erase(task.id);
}

void addGuildExp(Faction& record, int64_t exp) {
    record.exp += exp;
    while (g_tab<TAB_Guild>(record.lv + 1) && record.exp >= g_tab<TAB_Guild>(record.lv)->Exp)
        record.exp -= g_tab<TAB_Guild>(record.lv++)->Exp;
}
}  // namespace

int64_t openedBoxes(Session& session) { return standing(session).boxes; }
int64_t activityLevel(Session& session) { return standing(session).level; }

static const On newWeek(NewWeek, [](Session& session) {
    standing(session).week = 0;
    renewTasks(session, false);
});
static const On newDay(NewDay, [](Session& session) {
    session.role->player.buildcount = 1;
    standing(session).boxes = standing(session).today = 0;
    renewTasks(session, true);
    Guild& guild = guildOf(session);
    if (!guild.record.id) return;
    guild.record.donate = 0;
    for (Member& member : guild.members) member.todaydonate = 0;
    pushGuild(session);
    session.push(tasksOf(session));
});
static const On veteran(Veteran, [](Session& session) {
    standing(session).total = 820;
    standing(session).level = 6;
    for (player::Trick& slot : skills(session)) slot.lv = (slot.skilltype == RoutineSkills ? 3 : 1) + (slot.pos <= 2);
    session.give({{GUILD_COIN, 8000}, {HONOUR, 3000}});
    session.role->rateHeroes();
});

// --- donations ---
void donate(Session& session, Member& member, int64_t option, int64_t time) {
    const auto row = g_tab<TAB_GuildBuild>(option);
    Faction& record = guildOf(session).record;
    for (const auto [item, count] : row->u_Reward.pairs()) {
        if (item != GUILD_EXP) continue;
        addGuildExp(record, count);
        record.donate += count;
        member.todaydonate += count;
        member.alldonate += count;
    }
    const Words line{person(session, member.playerid).name, "进行了一次建设：#C(#0E8A54)", row->s_Describe};
    addGuildLog(session, LOG_BUILD, line.text, time);
    pushMember(session, member.playerid);
}

static const Handler build([](Session& session, const MSG_FACTION_BUILD_REQ& request, MSG_FACTION_BUILD_RESP& answer) {
    Guild& guild = ownGuild(session);
    const auto row = g_tab<TAB_GuildBuild>(request.build);
    require(row);
    require(session.role->player.buildcount-- > 0, ERR_DONATED);
    session.pay({{row->u_NeedItem[0], row->u_NeedItem[1]}});
    for (const auto [item, count] : row->u_Reward.pairs()) {
        if (item != GUILD_EXP) session.give({{item, count}});
        answer.award.push_back({.configid = item, .count = count});
    }
    donate(session, *guild.member(session.role->player.id), request.build, session.now());
    countGuildTask(session, BuildTask, request.build);
    pushGuild(session);
});
static const Handler openBox([](Session& session, const MSG_FACTION_DONATEBOX_REQ& request,
                                MSG_FACTION_DONATEBOX_RESP& answer) {
    const auto box = g_tab<TAB_GuildContribute>(request.boxindex);
    require(box && ownGuild(session).record.donate >= box->TotalExp);
    const int64_t mark = int64_t(1) << (counted(request.boxindex, 62) - 1);
    require(!(standing(session).boxes & mark));
    standing(session).boxes |= mark;
    answer.award = session.giveDrop(box->Dropid);
});

// --- tasks ---
void countGuildTask(Session& session, GuildTask kind, int64_t parameter) {
    Guild& guild = guildOf(session);
    if (!guild.record.id) return;
    Standing& own = standing(session);
    for (const TAB_GuildActive& task : g_tabSrc<TAB_GuildActive>()) {
        if (int64_t(task.u_Type[0]) != kind || int64_t(task.u_Type[1]) != parameter) continue;
        if (own.progress[task.id] >= task.Time) continue;
        own.progress[task.id]++;
        Member& member = *guild.member(session.role->player.id);
        for (int64_t* sum : {&own.total, &own.today, &own.week, &member.enliven, &guild.record.enliven})
            *sum += task.ActiveReward;
        session.push(MSG_FACTION_ACTIVE_UPDATE_RESP{.num = task.ActiveReward});
        session.push(tasksOf(session));
        pushGuild(session);
    }
}

static const OnDeed fought([](Session& session, const Deed& deed) {
    if (deed.goal == GuildFight) countGuildTask(session, CopyTask);
});
static const Handler tasks([](Session& session, const MSG_FACTION_GETTASK_REQ&, MSG_FACTION_GETTASK_RESP& answer) {
    answer = tasksOf(session);
});
static const Handler claimLevel([](Session& session, const MSG_FACTION_ACTIVEUP_REQ&,
                                   MSG_FACTION_ACTIVEUP_RESP& answer) {
    ownGuild(session);
    const auto next = g_tab<TAB_GuildMembersLv>(++standing(session).level);
    require(next && standing(session).total >= next->LvActive);
    answer.award = session.give(next->u_Reward.pairs());
    session.role->rateHeroes();
});

// --- skills ---
static const OnHeroValues strengthen([](Role& role, const hero::Hero& hero, HeroValues& values) {
    values.add(g_tab<TAB_GuildMembersLv>(standing(role).level)->u_AddAttribute);
    const int64_t page = g_tab<TAB_Hero>(hero.configid)->HeroType;
    for (const player::Trick& slot : learnt(role)) {
        if (slot.profession != page || slot.skilltype != RoutineSkills || slot.lv == 0) continue;
        const int64_t attribute = routineRow(page, slot.pos, 1)->u_Attribute[0];
        const int64_t value = addAttNum(page, slot.pos, slot.lv);
        values.add(attribute, value);
        if (attribute > SPEED) values.power += int64_t(double(value) * g_tab<TAB_Attribute>(attribute)->f_FightValue);
    }
    const SkillTree combat(CombatSkills, page, learnt(role));
    for (int64_t slot = 1; slot < SPECIAL_SLOT; slot++)  // life, attack, defence and speed, as TAB_GuildPvpSkill says
        values.add(LIFE + slot - 1, combat.level(slot) * (slot == 4 ? 2 : 10));
    values.power += combat.combatPower();
});

int64_t warSkillBonus(Session& session) {
    constexpr int64_t A_LEVEL = 2;
    int64_t percent = 0;
    for (int64_t page = 1; page <= SKILL_PAGES; page++)
        percent += A_LEVEL * treeOf(session, CombatSkills, page).level(SPECIAL_SLOT);
    return percent;
}

static const Handler listSkills([](Session& session, const player::MSG_PLAYER_TRICKINFO_REQ&,
                                   player::MSG_PLAYER_TRICKINFO_RESP& answer) { answer.tricklist = skills(session); });
static const Handler raise([](Session& session, const player::MSG_PLAYER_TRICK_REQ& request,
                              player::MSG_PLAYER_TRICK_RESP& answer) {
    ownGuild(session);
    const SkillTree tree = treeOf(session, request.skilltype, request.profession);
    require(request.pos == tree.currentSlot() || (tree.type == CombatSkills && request.pos == SPECIAL_SLOT));
    require(!tree.price(request.pos).empty(), ERR_TOP_LEVEL);
    for (int64_t page = 1; page <= SKILL_PAGES; page++)
        require(treeOf(session, tree.type, page).lowestLevel() >= tree.demand(request.pos, page), ERR_SKILLS_BEHIND);
    session.pay(tree.price(request.pos));
    answer = {.profession = tree.page, .pos = request.pos, .lv = tree.level(request.pos) + 1, .skilltype = tree.type};
    for (player::Trick& slot : skills(session))
        if (slot.profession == tree.page && slot.skilltype == tree.type && slot.pos == request.pos) slot.lv++;
    countGuildTask(session, SkillTask);
    session.role->rateHeroes();
});
static const Handler reset([](Session& session, const player::MSG_PLAYER_TRICKRESET_REQ& request,
                              player::MSG_PLAYER_TRICKRESET_RESP& answer) {
    ownGuild(session);
    const SkillTree tree = treeOf(session, request.skilltype, request.profession);
    require(!tree.refund().empty());
    session.pay({{DIAMONDS, resetPrice(treeOf(session, RoutineSkills, tree.page))}});
    session.give(tree.refund());
    for (player::Trick& slot : skills(session)) {
        if (slot.profession != tree.page) continue;
        if (slot.skilltype == tree.type) slot.lv = 0;
        if (slot.skilltype == RoutineSkills && slot.pos == 1) slot.resetcount++;
    }
    answer.skilltype = tree.type;
    answer.profession = tree.page;
    session.role->rateHeroes();
});
}  // namespace practice
