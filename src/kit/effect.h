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

// Those that several screens play.
constexpr int64_t REWARD_TITLE = 6, SHINE = 13, CLAIM_GLOW = 26, ITEM_GLOW = 39, SELECTED_GLOW = 40, VICTORY_TITLE = 59,
                  FINGER = 61, BOX_READY = 94, HERO_LIGHTS = 100;
