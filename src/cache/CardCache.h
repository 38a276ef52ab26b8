#pragma once
#include "cache/growth_step.h"
#include "frame/state.h"
#include "proto/totem.h"
#include "tables/collection.h"

using TotemCard = totem::Totem;

// A card rises level by level. At the last level of a grade it needs the next grade first. `ahead` reads a later row.
RowOf<TAB_TotemLevel> cardLevel(const TotemCard&, int64_t ahead = 0);
RowOf<TAB_TotemGrade> cardGrade(const TotemCard&, int64_t ahead = 0);
bool mustGradeUp(const TotemCard&);
GrowthStep cardStep(const TotemCard&);
std::vector<List::Pair> cardSpent(const TotemCard&);  // the costs of all steps so far, not summed up

// The cards that the player owns, at most one of each type.
struct CardState : Listener {
    std::vector<TotemCard> info;

    CardState();
    bool owns(int64_t configid) const;
    TotemCard getCard(int64_t configid) const;  // at level and grade 1 when it is not owned
    bool hasFree() const;                       // a card that no hero wears

private:
    void updateTotem(const TotemCard&);
};

extern Module<CardState> CardCache;
