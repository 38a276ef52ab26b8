#pragma once
#include "practice/world.h"
#include "proto/artifact.h"

namespace practice {

bool ownsArtifact(Session&, int64_t configid);
int64_t artifactLevels(Session&);                 // of all together
void giveArtifact(Session&, artifact::Artifact);  // in place of the one of its kind
// A row of TAB_ArtifactTrans, in place of the role's skin of that kind; the client is told. A timed one makes a timed
// one last longer, and beside a permanent one it gives its `u_Return` instead.
std::vector<item::Award> giveArtifactSkin(Session&, int64_t skinid);
}  // namespace practice
