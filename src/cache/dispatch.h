#pragma once
#include "cache/owned.h"
#include "tables/adventure.h"

// Who can be sent on a dispatch mission: one hero of its star, and one of each of its camps.
size_t dispatchSlots(const TAB_AdventureMission&);
bool hasStar(const std::vector<HeroPtr>& party, int64_t star);
bool hasCamp(const std::vector<HeroPtr>& party, int64_t camp);
bool meetsStar(const TAB_AdventureMission&, const std::vector<HeroPtr>& party);
int64_t missingCamp(const TAB_AdventureMission&, const std::vector<HeroPtr>& party);  // the first one; 0 for none
// The weakest of these heroes who meet as much of it as they can.
std::vector<HeroPtr> weakestParty(const TAB_AdventureMission&, std::vector<HeroPtr> free);
