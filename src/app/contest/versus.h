#pragma once
#include "platform/widgets/node.h"
#include "proto/compet.h"

// One side of a versus in the roles of drawTeam ("grid" or "gridLeft", and "help"), each hero with its health before
// the battle or, once it is `fought`, after it.
void drawVersusSide(Node& panel, const compet::VersusActor&, bool fought);
