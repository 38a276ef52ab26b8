#pragma once
#include "platform/clips/clip_costume.h"

// Draws a model in one of its poses, as pictures of heroes show it: heads, portraits, banners. `place` takes the
// model's own units to pixels: a puppet is 240 high, its feet at 0,0. The pose "bust" is a head with shoulders.
void drawModel(Drawing& to, const Transform& place, ClipKind, std::string_view id, std::string_view pose = "ready");
ShapeBox modelBox(ClipKind, std::string_view id, std::string_view pose);  // about what that covers, in its own units

// One part at rest, or the paper rim behind it.
void drawPart(Drawing& to, const Transform& place, const ClipModel::Part&, const Costume&, int look, bool rim);
// What that covers, or what it would if it were turned; empty when there is nothing to draw.
ShapeBox partBox(const ClipModel::Part&, const Costume&, int look, bool rim, const Transform& turn = {});
