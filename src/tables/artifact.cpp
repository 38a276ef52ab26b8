#include "tables/artifact.h"

template <class T, class Wanted>
static const T& firstRow(Wanted wanted) {
    for (const T& row : g_tabSrc<T>())
        if (wanted(row)) return row;
    return *g_tab<T>(-1);
}

const TAB_ArtifactUpgrade& artifactLevel(int64_t Lv) {
    return firstRow<TAB_ArtifactUpgrade>([&](auto& row) { return row.Lv == Lv; });
}

const TAB_ArtifactSkillUp& artifactSkill(int64_t configid, int64_t Level) {
    const int64_t group = g_tab<TAB_Artifact>(configid)->Skill;
    return firstRow<TAB_ArtifactSkillUp>([&](auto& row) { return row.GroupID == group && row.Level == Level; });
}

const TAB_ArtifactRefine& artifactRefine(int64_t Lv) {
    return firstRow<TAB_ArtifactRefine>([&](auto& row) { return row.Lv == Lv; });
}

const TAB_ArtifactTrans& permanentSkin(int64_t TransType, int64_t Level) {
    return firstRow<TAB_ArtifactTrans>(
        [&](auto& row) { return row.TransType == TransType && row.EffTime == -1 && row.Level == Level; });
}

std::vector<const TAB_ArtifactSkillUp*> skillBonuses(int64_t configid) {
    const int64_t group = g_tab<TAB_Artifact>(configid)->Skill;
    return g_tabSrc<TAB_ArtifactSkillUp>([&](auto& row) { return row.GroupID == group && row.u_Attribute[0].size(); });
}

std::vector<List::Pair> refineBonuses(int64_t Lv) {
    std::vector<List::Pair> bonuses;
    for (const TAB_ArtifactRefine& row : g_tabSrc<TAB_ArtifactRefine>())
        if (row.Lv <= Lv && row.u_Attribute.size()) bonuses.push_back({row.u_Attribute[0], row.u_Attribute[1]});
    return bonuses;
}

std::vector<const TAB_ArtifactTrans*> listedSkins() {
    return g_tabSrc<TAB_ArtifactTrans>([](auto& row) { return isEntry(row) && row.Ifhide == 1; });
}
