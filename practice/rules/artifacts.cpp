// Artifacts: tasks unlock them, and their training and their skins strengthen every hero.
#include "practice/rules/artifacts.h"

#include "battle/battle_table.h"
#include "cache/MissionCache.h"
#include "frame/durations.h"
#include "practice/fight.h"
#include "practice/rules/heroes.h"
#include "practice/rules/lineups.h"
#include "practice/rules/supreme.h"
#include "practice/rules/tasks.h"
#include "tables/artifact.h"
#include "tables/common.h"
#include "tables/local_data.h"
#include "tables/skill.h"

namespace practice {
using artifact::Artifact;
using artifact::ArtifactSkin;

namespace {
struct Armoury {
    std::map<int64_t, Artifact> owned;
    std::map<int64_t, ArtifactSkin> skins;  // by kind
    std::map<int64_t, int64_t> bonus;       // sum of artifacts and skins, by attribute
    KEEP(owned, skins, bonus)
};
}  // namespace

static const Kept<Armoury> armoury("artifacts");

static Artifact& ownArtifact(Session& session, int64_t configid) {
    require(armoury(session).owned.count(configid));
    return armoury(session).owned[configid];
}

static std::vector<Artifact> artifactsOf(Session& session) {
    std::vector<Artifact> all;
    for (const auto& [configid, one] : armoury(session).owned) all.push_back(one);
    return all;
}

// --- what they give --------------------------------------------------------------------------------------------------
static void addBonus(std::map<int64_t, int64_t>& bonus, const std::vector<List::Pair>& values, int64_t factor = 1) {
    for (const auto& [attribute, value] : values) bonus[attribute] += value * factor;
}

static void strengthenHeroes(Session& session) {
    Armoury& own = armoury(session);
    own.bonus.clear();
    for (const auto& [configid, one] : own.owned) {
        addBonus(own.bonus, artifactLevel(one.lv).u_Attribute.pairs());
        for (const hero::Attribute& gathered : one.att) own.bonus[gathered.id] += gathered.value;
        for (const TAB_ArtifactSkillUp* row : skillBonuses(configid))
            if (row->Level <= one.skilllv) addBonus(own.bonus, row->u_Attribute.pairs());
        addBonus(own.bonus, refineBonuses(one.refinelv));
        const auto seal = g_tab<TAB_Item>(g_tab<TAB_Artifact>(configid)->HolySeal);
        addBonus(own.bonus, seal->u_AttributeID.pairs(), one.sealcount);
    }
    for (const auto& [kind, skin] : own.skins)
        addBonus(own.bonus, g_tab<TAB_ArtifactTrans>(skin.configid)->u_Attribute.pairs());
    session.role->rateHeroes();
}

static const OnHeroValues strengthened([](Role& role, const hero::Hero&, HeroValues& values) {
    for (const auto& [attribute, value] : armoury(role).bonus) values.add(attribute, value);
});
static const OnLineup artifactOwned([](Role& role, const lineup::Lineup& line) {
    require(!line.weaponid || armoury(role).owned.count(line.weaponid));
});
static const OnSide carried([](Role& role, const lineup::Lineup& line, Side& side) {
    constexpr int64_t LENT = 18;  // the line-up type of the all-hero arena
    const auto worn = armoury(role).owned.find(line.weaponid);
    if (worn == armoury(role).owned.end() || line.lineuptype == LENT) return;
    for (Combatant& one : side.fighters) {
        if (one.warrior.wtype != artifactType) continue;
        one.warrior.level = worn->second.lv;
        one.warrior.skinid = worn->second.skinid;
        one.warrior.skill = {skillAtLevel(g_tab<TAB_Artifact>(line.weaponid)->Skill, worn->second.skilllv)->id};
    }
});

// --- unlocking -------------------------------------------------------------------------------------------------------
bool ownsArtifact(Session& session, int64_t configid) { return armoury(session).owned.count(configid); }

int64_t artifactLevels(Session& session) {
    int64_t sum = 0;
    for (const auto& [configid, one] : armoury(session).owned) sum += one.lv;
    return sum;
}

void giveArtifact(Session& session, Artifact given) {
    armoury(session).owned[given.configid] = given;
    strengthenHeroes(session);
}

static int64_t reachedOf(Session& session, int64_t type, int64_t param) {
    enum { PlayerLevel = 13, TowerFloors = 46, SupremeTier = 92 };
    if (type == PlayerLevel) return session.role->player.lv;
    if (type == TowerFloors) return session.role->player.tower_process;
    if (type == SupremeTier) return supreme(session).best >= param;
    return progressOf(*session.role, type, param);
}

template <class Row>
static Task taskOf(Session& session, int64_t datatype, const Row& row) {
    const bool claimed = claimedTasks(session, datatype).count(row.id);
    const int64_t progress = claimed ? row.Progress : reachedOf(session, row.Type, row.u_Param[0]);
    return {row.id, std::min(progress, row.Progress), progress >= row.Progress, row.Dropid};
}

template <class Row>
static bool allClaimed(Session& session, int64_t datatype, int64_t Row::*column, int64_t group) {
    for (const Row& row : g_tabSrc<Row>())
        if (row.*column == group && !claimedTasks(session, datatype).count(row.id)) return false;
    return true;
}

static const TaskList unlocking(
    ArtifactMission,
    [](Session& session) {
        const int64_t next = int64_t(armoury(session).owned.size()) + 1;
        std::vector<Task> tasks;
        for (const TAB_ArtifactOpen& row : g_tabSrc<TAB_ArtifactOpen>())
            tasks.emplace_back(taskOf(session, ArtifactMission, row)).complete &= row.Groupid == next;
        return tasks;
    },
    [](Session& session, int64_t task) {
        const int64_t configid = g_tab<TAB_ArtifactOpen>(task)->Groupid;
        if (allClaimed(session, ArtifactMission, &TAB_ArtifactOpen::Groupid, configid))
            giveArtifact(session, {.configid = configid, .lv = 1, .skilllv = 1});
    });
static const Handler list([](Session& session, const artifact::MSG_ARTIFACT_LIST_REQ&,
                             artifact::MSG_ARTIFACT_LIST_RESP& answer) { answer.artifact = artifactsOf(session); });

// --- training --------------------------------------------------------------------------------------------------------
template <class Row>
static void payStep(Session& session, const Row& row) {
    const Amounts cost = trainingCost(row);
    require(!cost.empty(), ERR_TOP_LEVEL);
    session.pay(cost);
}

static std::vector<Artifact> afterChange(Session& session) {
    strengthenHeroes(session);
    return artifactsOf(session);
}

// The bonus for the experience within a level: the same share of `u_GrowUpAttribute`.
static std::vector<hero::Attribute> gatheredBy(const TAB_ArtifactUpgrade& level, int64_t exp) {
    std::vector<hero::Attribute> gathered;
    for (const auto& [attribute, whole] : level.u_GrowUpAttribute.pairs())
        gathered.push_back({.id = attribute, .value = whole * exp / std::max<int64_t>(level.Exp, 1)});
    return gathered;
}

static const Handler feed([](Session& session, const artifact::MSG_ARTIFACT_UP_LV_REQ& request,
                             artifact::MSG_ARTIFACT_UP_LV_RESP& answer) {
    Artifact& own = ownArtifact(session, request.configid);
    const TAB_ArtifactUpgrade& level = artifactLevel(own.lv);
    payStep(session, level);
    const int64_t least = level.u_GrowUp[0], most = std::max<int64_t>(level.u_GrowUp[1], least);
    const int64_t gained = least + int64_t(session.role->random() % uint64_t(most - least + 1));
    own.exp += gained;
    if (own.exp >= level.Exp) {
        own.exp = 0;
        own.lv++;
    }
    own.att = gatheredBy(artifactLevel(own.lv), own.exp);
    answer.att = gatheredBy(level, gained);
    answer.artifact = afterChange(session);
});
static const Handler skill([](Session& session, const artifact::MSG_ARTIFACT_SKILL_LV_REQ& request,
                              artifact::MSG_ARTIFACT_SKILL_LV_RESP& answer) {
    Artifact& own = ownArtifact(session, request.configid);
    payStep(session, artifactSkill(own.configid, own.skilllv));
    require(++own.skilllv <= artifactLevel(own.lv).MaxSkillLv, ERR_LEVEL);
    answer.artifact = afterChange(session);
});
static const Handler refine([](Session& session, const artifact::MSG_ARTIFACT_REFINE_REQ& request,
                               artifact::MSG_ARTIFACT_REFINE_RESP& answer) {
    Artifact& own = ownArtifact(session, request.configid);
    payStep(session, artifactRefine(own.refinelv));
    require(++own.refinelv <= artifactLevel(own.lv).MaxRefineLv, ERR_LEVEL);
    answer.artifact = afterChange(session);
});
static const Handler seal([](Session& session, const artifact::MSG_ARTIFACT_SEAL_REQ& request,
                             artifact::MSG_ARTIFACT_SEAL_RESP& answer) {
    Artifact& own = ownArtifact(session, request.configid);
    own.sealcount += counted(request.num, artifactLevel(own.lv).MaxSealNumber - own.sealcount);
    session.pay({{g_tab<TAB_Artifact>(own.configid)->HolySeal, request.num}});
    answer.artifact = afterChange(session);
});

// --- skins -----------------------------------------------------------------------------------------------------------
static ArtifactSkin heldOfKind(Session& session, int64_t skinid) {  // configid 0: none
    const auto& skins = armoury(session).skins;
    const auto held = skins.find(g_tab<TAB_ArtifactTrans>(skinid)->TransType);
    return held == skins.end() ? ArtifactSkin{} : held->second;
}

static void redress(Session& session, int64_t from, int64_t to) {
    for (auto& [configid, one] : armoury(session).owned)
        if (one.skinid == from) one.skinid = to;
}

static void withdraw(Session& session, int64_t skinid, int64_t successor) {
    redress(session, skinid, successor);
    if (session.inScene) session.push(artifact::MSG_ARTIFACT_SKIN_DELETE_RESP{.skinid = skinid});
}

std::vector<item::Award> giveArtifactSkin(Session& session, int64_t skinid) {
    const auto row = g_tab<TAB_ArtifactTrans>(skinid);
    const ArtifactSkin before = heldOfKind(session, skinid);
    const bool permanent = before.configid && !before.exist_time;
    if (permanent && row->Level <= g_tab<TAB_ArtifactTrans>(before.configid)->Level)
        return session.give(row->u_Return.pairs());

    ArtifactSkin skin = before.configid == skinid
                            ? before
                            : ArtifactSkin{.configid = skinid, .type = row->TransType, .start_time = session.now()};
    skin.exist_time += std::max<int64_t>(row->EffTime, 0) * HOUR;
    armoury(session).skins[row->TransType] = skin;
    if (session.inScene) session.push(artifact::MSG_ARTIFACT_SKIN_UPDATE_RESP{.skin = skin});
    if (before.configid && before.configid != skinid) withdraw(session, before.configid, skinid);
    strengthenHeroes(session);
    return {};
}

static void endTimedSkins(Session& session) {
    for (const auto& [kind, skin] : std::map(armoury(session).skins)) {
        if (!skin.exist_time || session.now() < skin.start_time + skin.exist_time) continue;
        armoury(session).skins.erase(kind);
        withdraw(session, skin.configid, 0);
        strengthenHeroes(session);
    }
}

static const On eachSecond(Tick, endTimedSkins), atEntry(Enter, endTimedSkins);

// In reward lists an item represents a skin. When the role gains this item, it is replaced by the skin.
static const OnDeed unpack([](Session& session, const Deed& deed) {
    if (deed.goal != Gained) return;
    for (const TAB_ArtifactTrans& row : g_tabSrc<TAB_ArtifactTrans>())
        for (int64_t i = 0; row.Show == deed.subject && i < std::min(deed.count, MOST_PIECES); i++)
            if (session.role->pay({{row.Show, 1}})) giveArtifactSkin(session, row.id);
});
static const TaskList earning(
    ArtifactSkinMission,
    [](Session& session) {
        std::vector<Task> tasks;
        for (const TAB_ArtifactTaskAct& row : g_tabSrc<TAB_ArtifactTaskAct>())
            tasks.push_back(taskOf(session, ArtifactSkinMission, row));
        return tasks;
    },
    [](Session& session, int64_t task) {
        const int64_t skinid = g_tab<TAB_ArtifactTaskAct>(task)->GroupiD;
        if (allClaimed(session, ArtifactSkinMission, &TAB_ArtifactTaskAct::GroupiD, skinid))
            giveArtifactSkin(session, skinid);
    });

static const Handler skinList([](Session& session, const artifact::MSG_ARTIFACT_SKIN_LIST_REQ&,
                                 artifact::MSG_ARTIFACT_SKIN_LIST_RESP& answer) {
    for (const auto& [kind, skin] : armoury(session).skins) answer.skin.push_back(skin);
});
static const Handler activate([](Session& session, const artifact::MSG_ARTIFACT_SKIN_ACTIVATE_REQ& request,
                                 artifact::MSG_ARTIFACT_SKIN_ACTIVATE_RESP& answer) {
    const List cost = g_tab<TAB_ArtifactTrans>(request.configid)->u_ActCost;
    const ArtifactSkin held = heldOfKind(session, request.configid);
    require(cost.size() && (!held.configid || held.exist_time));
    session.pay({{cost[0], cost[1]}});
    answer.award = giveArtifactSkin(session, request.configid);
    answer.artifact = artifactsOf(session);
});
static const Handler raise([](Session& session, const artifact::MSG_ARTIFACT_SKIN_LV_REQ& request,
                              artifact::MSG_ARTIFACT_SKIN_LV_RESP& answer) {
    const auto row = g_tab<TAB_ArtifactTrans>(request.configid);
    require(row && heldOfKind(session, row->id).configid == row->id);
    const int64_t next = permanentSkin(row->TransType, row->Level + 1).id;
    require(row->u_Cost.size() && next > 0, ERR_TOP_LEVEL);
    session.pay({{row->u_Cost[0], row->u_Cost[1]}});
    giveArtifactSkin(session, next);
    answer.configid = next;
});
static const Handler wear([](Session& session, const artifact::MSG_ARTIFACT_SKIN_CHANG_REQ& request,
                             artifact::MSG_ARTIFACT_SKIN_CHANG_RESP& answer) {
    Artifact& own = ownArtifact(session, request.artifactid);
    answer.artifact = heldOfKind(session, request.skinid);
    answer.oldart = heldOfKind(session, own.skinid);
    require(answer.artifact.configid == request.skinid);
    redress(session, request.skinid, 0);
    own.skinid = request.skinid;
});
static const Handler smelt([](Session& session, const artifact::MSG_ARTIFACT_SKIN_SMELT_REQ& request,
                              artifact::MSG_ARTIFACT_SKIN_SMELT_RESP& answer) {
    const auto rows = g_tabSrc<TAB_ArtifactSmelt>([&](auto& row) { return row.SmeltID == request.itemid; });
    require(!rows.empty());
    const int64_t count = counted(request.itemcount, MOST_HELD);
    session.pay({{request.itemid, count}});
    answer.award = session.give(times({{rows[0]->u_Target[0], rows[0]->u_Target[1]}}, count));
});

static const On veteran(Veteran, [](Session& session) {
    for (const TAB_ArtifactOpen& task : g_tabSrc<TAB_ArtifactOpen>())
        claimedTasks(session, ArtifactMission).insert(task.id);
    for (const TAB_Artifact& row : g_tabSrc<TAB_Artifact>())
        armoury(session).owned[row.id] = {.configid = row.id, .lv = row.id, .skilllv = 1, .refinelv = row.id - 1};
    strengthenHeroes(session);
});
}  // namespace practice
