#pragma once
#include "kit/icon.h"

// The icon of any fighter: a hero, a monster, an artifact or a supporter. With `monster`, its picture and stars come
// from its row of TAB_Monster. For a hero or an item use itemIcon (kit/icon.h).
std::unique_ptr<Node> warriorIcon(int64_t wtype, int64_t configid, bool monster, IconOf);
std::string artifactPicture(int64_t configid, int64_t skinid);
int64_t campOf(int64_t wtype, int64_t configid);  // of a hero or a monster
