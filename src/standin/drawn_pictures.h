#pragma once
#include <string_view>

#include "platform/paint/shapes.h"

// Every picture that has no file is drawn by its path, always the same: items by their type, heads and portraits by the
// number of the hero, marks, cells and buttons as the look has them. `density`: pixels for each design unit.
// The groups of res/look/ can be named too ("look/star-gold"), and its scenes ("scene/arena", "header/arena").
// A feature adds its own with <Picture> (look_book.h) or PICTURES (picture_family.h).
Drawing drawnPicture(std::string_view path, float density);
bool isDrawn(std::string_view path);  // false where nobody knows what it shows, and a mark stands for it
