#pragma once
#include "platform/clips/clip.h"
#include "platform/widgets/node.h"

// Effects in the middle of a panel: interface effects unless another kind is named. One without a file is played by its
// stand-in, so whatever waits for its end goes on.
// Once; it goes with its end, and `then` runs.
Node& playEffect(Node& place, const Words& id, std::string_view clip = "animation", Fn then = nullptr,
                 ClipKind = ClipKind::Interface);
// Once, and its last picture stays.
Node& holdEffect(Node& place, const Words& id, std::string_view clip);
Node& loopEffect(Node& place, const Words& id, std::string_view clip = "animation", ClipKind = ClipKind::Interface);
