#pragma once
#include "kit/icon.h"

// The icon of any fighter. Monsters are drawn from their rows where `monster` is set, with the stars that those give.
std::unique_ptr<Node> warriorIcon(int64_t wtype, int64_t configid, bool monster, IconOf);
std::string artifactPicture(int64_t configid, int64_t skinid);
int64_t campOf(int64_t wtype, int64_t configid);  // of a hero or a monster
