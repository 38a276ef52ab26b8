#pragma once
#include <vector>

#include "cache/attempts.h"
#include "platform/words.h"
#include "proto/player.h"
#include "tables/table.h"

class Node;
class UIBase;

// What the screens of both towers show of their floors.

// From the top: the locked one, the one to fight and all that are cleared; at least three, at most `height`.
std::vector<int64_t> floorsInSight(int64_t cleared, size_t height);
void showOwnFloor(Node& list, int64_t cleared);
void drawMonsters(Node& list, const List& monsters);  // the list is hidden without any
void redrawTowerChoice();

// Lists the rewards of a win. Unless `cleared`, those of the first clear come first and show the role "first".
void showFloorRewards(Node& list, int64_t firstDrop, int64_t resDrop, bool cleared);

// --- the climb tower ---
enum : int64_t { CLIMB_PLAN = 2, CLIMB_PASS_PLAN = 9 };
player::Plan planOf(int64_t tid);  // an empty one where the server has none
Attempts climbSweeps();
// The buttons of a floor: role "challenge", Button_raiding, and Button_raiding_cost with Text_raiding_cost.
void drawClimbButtons(UIBase& screen, Node& holder, int64_t layer, Fn challenge);

// --- the purgatory tower ---
void drawStar(Node& holder, int64_t slot, bool lit);  // Image_star_light_N or Image_star_dark_N
void drawConditions(Node& holder, int64_t layer, const std::vector<int64_t>& met);  // Text_cond_N beside their stars
void openPurgatoryFloor(int64_t layer, int64_t stars);
