#pragma once
#include "platform/clips/clip_costume.h"

// Draws a model in one of its poses, for heads, portraits and banners. `place` converts the model's units to pixels: a
// figure is 240 units high and has its feet at 0,0. The pose "bust" shows head and shoulders.
void drawModel(Drawing& to, const Transform& place, ClipKind, std::string_view id, std::string_view pose = "ready");
// Roughly the area that drawModel covers, in the model's units.
ShapeBox modelBox(ClipKind, std::string_view id, std::string_view pose);

// One part at rest, or the paper rim behind it.
void drawPart(Drawing& to, const Transform& place, const ClipModel::Part&, const Costume&, int look, bool rim);
// The area that drawPart covers, after `turn` if given. Empty when there is nothing to draw.
ShapeBox partBox(const ClipModel::Part&, const Costume&, int look, bool rim, const Transform& turn = {});
