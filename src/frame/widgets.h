#pragma once
#include "frame/value.h"
#include "platform/widgets/node.h"

// What many screens show in the same way.
Color g_getColor(int64_t index);  // a row of TAB_Color; for an item its Quality + 1
constexpr Color RED{255, 0, 0}, GREEN{41, 190, 101};

// 1 to 5 gold stars, 6 to 9 as 1 to 4 violet ones, from 10 a red one and the number.
void g_setStar(Node& row, int64_t stars);
void g_setPlayerIcon(Node& image, int64_t headId, int64_t frameId, int64_t level = 0);
void g_loadRankImage(Node& image, int64_t place);    // the medals of the first three
void g_setBaoWuName(Node& label, int64_t configid);  // of a treasure, in the colour of its quality
std::string_view g_Modelid(int64_t modelid);         // the clip of a player's figure

constexpr int64_t SECOND_DETAILS = 5792421;  // the `moreUIType` of details that open from other details
const char* itemPopup(int64_t configid);     // the screen that shows an item's details, by its kind
// A tap on the widget shows the item's details. `item` is the item's config id, or a record with the popup's arguments.
// The file of each popup describes them, for example app/details/UITipsItem.cpp.
void g_showItemTips(Node& widget, const Value& item);
