#pragma once
#include "battle/staging.h"
#include "platform/clips/clip.h"
#include "platform/widgets/node.h"

// What battles and the skirmishes of the idle stage show in the same way.

int rowOf(int64_t place);                // 1 to 3; 3 is the nearest to whoever looks on
FieldPoints fieldPointsOf(Node& field);  // of the panel that holds "Panel_hero_1" to 18 and the points between them

// Plays once, and goes with its end.
Node& addFieldEffect(Node& layer, ClipUse, int64_t id, int64_t order, const std::string& clip, Point at);

// The projectile of a performance.
struct Flight {
    Point from, to;
    int side = 1;  // of whoever has shot it
    float scale = 1;
    double seconds = .2;
};
void flyShot(Node& layer, const TAB_EffectPerfor&, const Flight&, Fn arrived = nullptr);
