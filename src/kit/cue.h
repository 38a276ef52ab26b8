#pragma once
#include "platform/widgets/node.h"

// A step that waits for a named event of the clip that this effect or model has just begun. An art pack's clip may lack
// the event: `then` runs exactly once all the same, at the event or else at the end of the round.
//     onCue(playEffect(nodes["Panel_effect"], 1074), "show", bound([this] { showCards(); }));
void onCue(Node& effect, std::string event, Fn then);
