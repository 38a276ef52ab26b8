#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/words.h"

// Clips: the named animations of models and effects. Their lengths and events decide when things happen in a battle,
// so they are data that can be asked for without a node, a picture or a window. clip_player.h shows them.
//
// A model's own file is res/F/F_ID.clip, F being the folder of its kind. Models without a file, and clips that a file
// lacks, come from the stand-ins in res/clips/.
enum class ClipKind : uint8_t {
    Body,       // sbody
    Effect,     // seffect
    Buff,       // sbuff
    Anim,       // sanim
    Interface,  // uieffect
    Stay        // sstay
};

// What a battle uses an effect for. It chooses the stand-in, and the event that the clip surely has: `qishou` of a
// cast, `hit` of a hit, `back` of a supporter's cast. An effect that nothing waits for has no use.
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

// A point of a model at rest, from its feet and with y upwards: "head", "body", "foot", and "hand", where what it
// throws starts.
Point clipAnchor(ClipKind, std::string_view id, std::string_view name);
