#pragma once
#include "practice/world.h"
#include "proto/artifact.h"

namespace practice {

bool ownsArtifact(Session&, int64_t configid);
int64_t artifactLevels(Session&);                 // sum of all levels
void giveArtifact(Session&, artifact::Artifact);  // replaces the role's artifact with the same id
// Gives a row of TAB_ArtifactTrans and tells the client. It replaces the role's skin of that kind; the same timed skin
// lasts longer. If the role has a permanent one of at least this level, it gives `u_Return` instead.
std::vector<item::Award> giveArtifactSkin(Session&, int64_t skinid);
}  // namespace practice
