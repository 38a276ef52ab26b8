#pragma once
#include "battle/staging.h"
#include "platform/clips/clip.h"
#include "platform/widgets/node.h"

// Shared by battles and the skirmishes of the idle stage.

int rowOf(int64_t place);                // 1 to 3, where 3 is the nearest to the viewer
FieldPoints fieldPointsOf(Node& field);  // reads the panel that holds "Panel_hero_1" to 18 and the points between them

// Plays an effect once and removes it.
Node& addFieldEffect(Node& layer, ClipUse, int64_t id, int64_t order, const std::string& clip, Point at);

// How a projectile flies.
struct Flight {
    Point from, to;
    int side = 1;  // the shooter's side: 1 left, -1 right
    float scale = 1;
    double seconds = .2;
};

// Shows the flight. `arrived` is called when the projectile reaches `to`.
void flyShot(Node& layer, const TAB_EffectPerfor&, const Flight&, Fn arrived = nullptr);
