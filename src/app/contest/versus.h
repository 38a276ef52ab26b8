#pragma once
#include "platform/widgets/node.h"
#include "proto/compet.h"

// Draws one side of a match into the roles of drawTeam ("grid" or "gridLeft", and "help"). Each hero has a bar with its
// health before the battle, or with `fought` after it.
void drawVersusSide(Node& panel, const compet::VersusActor&, bool fought);
