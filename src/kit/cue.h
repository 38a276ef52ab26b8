#pragma once
#include "platform/widgets/node.h"

// Calls `then` at a named event of the clip that `effect` has just started. If the clip lacks that event, as an art
// pack's may, `then` is called when the clip ends. It is called exactly once.
//     onCue(playEffect(nodes["Panel_effect"], 1074), "show", bound([this] { showCards(); }));
void onCue(Node& effect, std::string event, Fn then);
