#pragma once
#include "cache/goal.h"
#include "cache/growth_step.h"
#include "frame/state.h"
#include "proto/artifact.h"
#include "tables/artifact.h"

using Artifact = artifact::Artifact;
using ArtifactSkin = artifact::ArtifactSkin;

// A task that helps to unlock an artifact or a skin.
struct ArtifactTask : Goal {
    int64_t datatype = 0, dropid = 0, jump = 0;
};

std::vector<ArtifactTask> unlockTasks(int64_t configid);
std::vector<ArtifactTask> skinTasks(int64_t skinid);

// The player's artifacts and their skins.
struct ArtifactState : Listener {
    static constexpr int64_t SEAL = 1024;  // an item

    std::vector<Artifact> artifact;       // by level, then by id, highest first
    std::vector<ArtifactSkin> callyData;  // in the server's order, pushed ones last

    ArtifactState();

    const Artifact* find(int64_t configid) const;  // null while it is locked
    bool ownsAll() const { return artifact.size() >= g_tabSrc<TAB_Artifact>().size(); }
    int64_t highest() const;    // the highest config id, or 0
    int64_t reachable() const;  // the next artifact to unlock; the last one if all are unlocked
    int64_t count() const { return int64_t(artifact.size()); }
    int64_t skinOf(int64_t configid) const;
    const ArtifactSkin* skinOfKind(int64_t TransType) const;  // the newest
    const Artifact* wearerOf(int64_t skinid) const;

    GrowthStep levelStep(int64_t configid) const;
    GrowthStep skillStep(int64_t configid) const;
    GrowthStep refineStep(int64_t configid) const;

    bool reddotArtUpper(int64_t configid) const { return levelStep(configid).ready(); }
    bool reddotArtSkill(int64_t configid) const { return skillStep(configid).ready(); }
    bool reddotArtRefine(int64_t configid) const { return refineStep(configid).ready(); }
    bool reddotArtMainlineUp(int64_t except = 0) const;  // an artifact can grow, other than `except`
    bool reddotArtSeal() const;                          // for the artifact of the main line-up
    bool reddotArtTask() const;
    bool reddotCally() const;
    int64_t reddotGettask() const;     // a skin with a claimable task, or 0
    int64_t reddotItemActive() const;  // a skin that the player has the items to activate, or 0
    bool redotLevelup() const;
    bool reddotArtMainhome() const;

private:
    void initData(std::vector<Artifact>);
    template <class Answer>
    void updateArtifactOn();
    void updateSkin(const ArtifactSkin&);
    void loseSkin(int64_t skinid);
};

extern Module<ArtifactState> ArtifactCache;
