#pragma once
#include "cache/PlanewarCache.h"
#include "frame/numbers.h"
#include "frame/ui_base.h"
#include "tables/adventure.h"
#include "tables/monster.h"

// What the screens of the otherworld invasion share.

// What the relic popup needs from the map, UIChampion.
struct InvasionMap {
    virtual ~InvasionMap() = default;
    virtual void lizhi(Point onStage, Fn arrived) = 0;  // lets a relic fly from there into the bag
};

inline const planewar::Grid& cellAt(int64_t location) { return orEmpty(PlanewarCache->cell(location)); }
List::Pair mineBoss(const planewar::Grid&);  // its row of TAB_Monster and its slot
bool skipsInvasionBattles();
void setSkipsInvasionBattles(bool);

RowOf<TAB_ConquerSkill> relicRow(int64_t skillId);
void drawRelic(Node& card, int64_t skillId);  // fills an empty card with res/ccs/RelicCard.xml

// For SAMPLE: the first cell of a kind on the player's map; 0 without one.
int64_t sampleLocation(invasion::GridType);
