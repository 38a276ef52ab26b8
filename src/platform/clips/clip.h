#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/words.h"

// Clips are the named animations of models and effects. Their lengths and events decide when things happen in a battle.
// They are therefore plain data, available without a node, a picture or a window. clip_player.h shows them.
//
// A model's own file is res/F/F_ID.clip, where F is the folder of its kind (see below). Models without a file use a
// default from res/clips/, and so do clips that a file lacks.
enum class ClipKind : uint8_t {
    Body,       // sbody
    Effect,     // seffect
    Buff,       // sbuff
    Anim,       // sanim
    Interface,  // uieffect
    Stay        // sstay
};

// What a battle uses an effect for. This chooses the default file, and the event that the clip is sure to have:
// `qishou` for a cast, `hit` for a hit, `back` for a supporter's cast. Use None for an effect whose events nothing
// waits for.
enum class ClipUse : uint8_t { None, Cast, Shot, Hit, Support };

struct ClipEvent {
    double at;  // seconds from the start
    std::string name;
};

struct ClipInfo {
    double length = 0;  // seconds
    bool loop = false;
    std::vector<ClipEvent> events;  // in the order of time
};

ClipInfo clipInfo(ClipKind, std::string_view id, std::string_view clip, ClipUse = ClipUse::None);

// A point of a model at rest, relative to its feet, with y upwards: "head", "body", "foot" or "hand". What the model
// throws starts at "hand".
Point clipAnchor(ClipKind, std::string_view id, std::string_view name);
