#include "cache/ArtifactCache.h"

#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/MissionCache.h"
#include "cache/player.h"
#include "frame/numbers.h"
#include "frame/texts.h"
#include "tables/source.h"

Module<ArtifactState> ArtifactCache;

template <class Row>
static std::vector<ArtifactTask> tasksOf(int64_t Row::*column, int64_t group, const MissionState::Missions& records) {
    std::vector<ArtifactTask> tasks;
    for (const Row& row : g_tabSrc<Row>()) {
        if (row.*column != group) continue;
        for (const mission::Mission& record : records) {
            if (record.configid != row.id) continue;
            const Goal goal{row.id, std::string(row.s_Des), record.progress, row.Progress, record.status != 0};
            tasks.push_back({goal, record.datatype, row.Dropid, row.Jump});
        }
    }
    return tasks;
}

std::vector<ArtifactTask> unlockTasks(int64_t configid) {
    return tasksOf(&TAB_ArtifactOpen::Groupid, configid, MissionCache->magic);
}

std::vector<ArtifactTask> skinTasks(int64_t skinid) {
    return tasksOf(&TAB_ArtifactTaskAct::GroupiD, skinid, MissionCache->magicSkin);
}

static bool anyClaimable(const std::vector<ArtifactTask>& tasks) {
    return std::any_of(tasks.begin(), tasks.end(), [](const Goal& task) { return task.claimable(); });
}

// --- messages --------------------------------------------------------------------------------------------------------
template <class Answer>
void ArtifactState::updateArtifactOn() {
    on([this](const Answer& answer) {
        if (!answer.artifact.empty()) initData(answer.artifact);
        HeroCache->updateInfos(answer.hero);
    });
}

ArtifactState::ArtifactState() {
    on([this](const artifact::MSG_ARTIFACT_LIST_RESP& answer) { initData(answer.artifact); });
    updateArtifactOn<artifact::MSG_ARTIFACT_UP_LV_RESP>();
    updateArtifactOn<artifact::MSG_ARTIFACT_SKILL_LV_RESP>();
    updateArtifactOn<artifact::MSG_ARTIFACT_REFINE_RESP>();
    updateArtifactOn<artifact::MSG_ARTIFACT_SEAL_RESP>();
    updateArtifactOn<artifact::MSG_ARTIFACT_SKIN_ACTIVATE_RESP>();
    // Not every server lists all artifacts in this answer. The skin's new level comes with a push.
    on([](const artifact::MSG_ARTIFACT_SKIN_LV_RESP& answer) { HeroCache->updateInfos(answer.hero); });
    on([](const mission::MSG_MISSION_GET_REWARD_RESP& answer) {
        if (answer.datatype == ArtifactMission) send(artifact::MSG_ARTIFACT_LIST_REQ{});
    });

    on([this](const artifact::MSG_ARTIFACT_SKIN_LIST_RESP& answer) { callyData = answer.skin; });
    on([this](const artifact::MSG_ARTIFACT_SKIN_UPDATE_RESP& push) { updateSkin(push.skin); });
    on([this](const artifact::MSG_ARTIFACT_SKIN_DELETE_RESP& push) { loseSkin(push.skinid); });
    on([this](const artifact::MSG_ARTIFACT_SKIN_CHANG_RESP& answer) {
        for (ArtifactSkin& held : callyData)
            for (const ArtifactSkin& told : {answer.artifact, answer.oldart})
                if (held.configid == told.configid) held = told;
        send(artifact::MSG_ARTIFACT_LIST_REQ{});
    });
    on([](const artifact::MSG_ARTIFACT_SKIN_ACTIVATION_RESP&) {
        send(artifact::MSG_ARTIFACT_LIST_REQ{});
        send(artifact::MSG_ARTIFACT_SKIN_LIST_REQ{});
    });
}

void ArtifactState::initData(std::vector<Artifact> list) {
    artifact = std::move(list);
    std::sort(artifact.begin(), artifact.end(), g_sort_table_max(&Artifact::lv, &Artifact::configid));
}

void ArtifactState::updateSkin(const ArtifactSkin& skin) {
    const auto same = [&](const ArtifactSkin& held) { return held.configid == skin.configid; };
    const auto known = std::find_if(callyData.begin(), callyData.end(), same);
    if (known != callyData.end())
        *known = skin;
    else if (skin.configid)
        callyData.push_back(skin);
}

void ArtifactState::loseSkin(int64_t skinid) {
    const auto lost = [skinid](const ArtifactSkin& held) { return held.configid == skinid; };
    callyData.erase(std::remove_if(callyData.begin(), callyData.end(), lost), callyData.end());
    if (wearerOf(skinid)) send(artifact::MSG_ARTIFACT_LIST_REQ{});
}

// --- what is owned ---------------------------------------------------------------------------------------------------
const Artifact* ArtifactState::find(int64_t configid) const {
    for (const Artifact& one : artifact)
        if (one.configid == configid) return &one;
    return nullptr;
}

int64_t ArtifactState::highest() const {
    int64_t highest = 0;
    for (const Artifact& one : artifact) highest = std::max(highest, one.configid);
    return highest;
}

int64_t ArtifactState::reachable() const { return within(highest() + 1, 1, int64_t(g_tabSrc<TAB_Artifact>().size())); }
int64_t ArtifactState::skinOf(int64_t configid) const { return orEmpty(find(configid)).skinid; }

const ArtifactSkin* ArtifactState::skinOfKind(int64_t TransType) const {
    const ArtifactSkin* newest = nullptr;
    for (const ArtifactSkin& held : callyData)
        if (g_tab<TAB_ArtifactTrans>(held.configid)->TransType == TransType) newest = &held;
    return newest;
}

const Artifact* ArtifactState::wearerOf(int64_t skinid) const {
    const Artifact* wearer = nullptr;
    for (const Artifact& one : artifact)
        if (skinid && one.skinid == skinid) wearer = &one;
    return wearer;
}

// --- training --------------------------------------------------------------------------------------------------------
template <class Row>
static GrowthStep stepOf(const Row& row) {
    const std::vector<List::Pair> cost = trainingCost(row);
    return {cost, cost.empty()};
}

// "" if the artifact's level allows more than `reached`. Else a text that names the first artifact level that does.
static std::string capNotice(TextId text, int64_t TAB_ArtifactUpgrade::*cap, int64_t level, int64_t reached) {
    if (reached < artifactLevel(level).*cap) return "";
    for (const TAB_ArtifactUpgrade& row : g_tabSrc<TAB_ArtifactUpgrade>())
        if (row.*cap > reached) return g_getStrById(text, {row.Lv});
    return g_getStrById(text, {0});
}

GrowthStep ArtifactState::levelStep(int64_t configid) const {
    return stepOf(artifactLevel(orEmpty(find(configid)).lv));
}

GrowthStep ArtifactState::skillStep(int64_t configid) const {
    const Artifact& own = orEmpty(find(configid));
    GrowthStep step = stepOf(artifactSkill(configid, own.skilllv));
    if (!step.top)
        step.refusal =
            capNotice(568 /*神器%s级后可继续提升技能*/, &TAB_ArtifactUpgrade::MaxSkillLv, own.lv, own.skilllv);
    return step;
}

GrowthStep ArtifactState::refineStep(int64_t configid) const {
    const Artifact& own = orEmpty(find(configid));
    GrowthStep step = stepOf(artifactRefine(own.refinelv));
    step.top = step.top || artifactRefine(own.refinelv + 1).id < 0;
    if (!step.top)
        step.refusal =
            capNotice(1664 /*神器%s级后可继续精炼*/, &TAB_ArtifactUpgrade::MaxRefineLv, own.lv, own.refinelv);
    return step;
}

// --- red dots --------------------------------------------------------------------------------------------------------
static bool holdsPair(const List& cost) { return cost.size() && ItemCache->getItemCount(cost[0]) >= cost[1]; }

bool ArtifactState::reddotArtMainlineUp(int64_t except) const {
    const auto canGrow = [&](const Artifact& one) {
        return one.configid != except &&
               (reddotArtUpper(one.configid) || reddotArtSkill(one.configid) || reddotArtRefine(one.configid));
    };
    return ownsAll() && std::any_of(artifact.begin(), artifact.end(), canGrow);
}

bool ArtifactState::reddotArtSeal() const {
    const Artifact* const worn = find(g_player.lineups[MAIN_LINEUP].weaponid);
    return worn && worn->sealcount < artifactLevel(worn->lv).MaxSealNumber && ItemCache->getItemCount(SEAL) > 0;
}

bool ArtifactState::reddotArtTask() const { return anyClaimable(unlockTasks(highest() + 1)); }

bool ArtifactState::reddotCally() const {
    if (!ownsAll() || g_player.lv < g_tab<TAB_Source>(source::ArtifactSkins)->NeedPlayerLv) return false;
    return reddotGettask() || reddotItemActive() || redotLevelup();
}

int64_t ArtifactState::reddotGettask() const {
    for (const TAB_ArtifactTrans* row : listedSkins())
        if (row->GroupID > 0 && !skinOfKind(row->TransType) && anyClaimable(skinTasks(row->id))) return row->id;
    return 0;
}

int64_t ArtifactState::reddotItemActive() const {
    for (const TAB_ArtifactTrans& row : g_tabSrc<TAB_ArtifactTrans>())
        if (isEntry(row) && !skinOfKind(row.TransType) && holdsPair(row.u_ActCost)) return row.id;
    return 0;
}

bool ArtifactState::redotLevelup() const {
    for (const ArtifactSkin& held : callyData) {
        const TAB_ArtifactTrans& now = *g_tab<TAB_ArtifactTrans>(held.configid);
        for (const TAB_ArtifactTrans& row : g_tabSrc<TAB_ArtifactTrans>()) {
            const bool above = row.TransType == now.TransType && row.Level > now.Level;
            if (!held.exist_time && above && holdsPair(row.u_Cost)) return true;
        }
    }
    return false;
}

bool ArtifactState::reddotArtMainhome() const {
    return reddotArtMainlineUp() || reddotArtSeal() || reddotArtTask() || reddotCally();
}
