#pragma once
#include "platform/clips/clip.h"
#include "platform/widgets/node.h"

// Makes the model of a hero, a monster or an artifact. Play its clips with ClipPlayer::of. In the marlo edition it
// stands on the cloud that TAB_ModelInfo has for it. If it only has to stand there, use one of the functions below.
std::unique_ptr<Node> makeFigure(std::string_view body, ClipKind = ClipKind::Anim);

// Shows an idle figure in the middle of the holder's lower edge, and removes what the holder had. If the same figure
// stands there already, it stays. A scale of .3 gives the size on the battle field.
Node& stand(Node& holder, int64_t modelid, float scale);        // of a player: a row of TAB_RoleModel
Node& standBody(Node& holder, const Words& body, float scale);  // of a hero, a monster or an artifact: its RoleShapesID
// Shows an idle figure like standBody, but smaller if it is taller than the holder.
Node& standWithin(Node& holder, const Words& body, float scale);
