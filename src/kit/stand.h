#pragma once
#include "platform/widgets/node.h"

// The model of a hero, a monster or an artifact, for ClipPlayer::of to play. In the marlo edition it stands on the
// cloud that TAB_ModelInfo gives it.
std::unique_ptr<Node> makeFigure(std::string_view body);

// A figure that stands idle in the middle of the holder's lower edge, in place of all that the holder held; the same
// body goes on standing there. At a scale of .3 it is as large as on the battle field.
Node& stand(Node& holder, int64_t modelid, float scale);        // of a player: a row of TAB_RoleModel
Node& standBody(Node& holder, const Words& body, float scale);  // of a hero, a monster or an artifact: its RoleShapesID
// Smaller where it would look over the holder's upper edge.
Node& standWithin(Node& holder, const Words& body, float scale);
