#pragma once
#include "frame/value.h"
#include "proto/factionwar.h"
#include "tables/ids.h"

// What the screens of the guild war share.

enum WarState : int64_t { OffDay, BeforeWar, WarOpen, WarClosed };
constexpr int64_t FORT_STARS = 3;  // Fort::star counts the stars that were taken; with all 3 the fort is a ruin
constexpr int64_t WAR_BONUS = 3;   // the row of TAB_ExtraAttributes
constexpr TextId ENEMY_VIEW = 1196 /*查看我方*/, OWN_VIEW = 1197 /*查看敌方*/;  // the texts on the map's switch

inline Value fortArgument(const factionwar::Fort& fort) { return std::make_shared<factionwar::Fort>(fort); }
Value sampleFort();
