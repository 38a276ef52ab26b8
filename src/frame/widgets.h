#pragma once
#include "frame/value.h"
#include "platform/node.h"

// What many screens show in the same way.
Color g_getColor(int64_t index);  // of TAB_Color; screens pass a quality, or a quality + 1
constexpr Color RED{255, 0, 0}, GREEN{41, 190, 101};

// A tap on it shows the item's details. `item` is its config id, or a record {configid, netData, star, nogetway,
// heroData, item, scheme, uiFrom} that the popup is opened with.
void g_showItemTips(Node& widget, const Value& item);
void g_addShowSkillInfoTouch(Node& widget, int64_t skillId);
