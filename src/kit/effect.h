#pragma once
#include "platform/clips/clip.h"
#include "platform/widgets/node.h"

// These play an effect in the middle of `place`. An effect without a file is replaced by a default one, so `then` is
// always called.
// Plays the effect once, removes it and calls `then`.
Node& playEffect(Node& place, const Words& id, std::string_view clip = "animation", Fn then = nullptr);
// Plays the effect once. Its last frame stays.
Node& holdEffect(Node& place, const Words& id, std::string_view clip);
// Plays the effect again and again, until the returned node is removed.
Node& loopEffect(Node& place, const Words& id, std::string_view clip = "animation", ClipKind = ClipKind::Interface);

// Effects that several screens play.
constexpr int64_t REWARD_TITLE = 6, SHINE = 13, CLAIM_GLOW = 26, ITEM_GLOW = 39, SELECTED_GLOW = 40, VICTORY_TITLE = 59,
                  FINGER = 61, BOX_READY = 94, HERO_LIGHTS = 100;
