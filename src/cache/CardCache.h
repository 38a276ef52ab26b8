#pragma once
#include "cache/growth_step.h"
#include "frame/state.h"
#include "proto/totem.h"
#include "tables/collection.h"

using TotemCard = totem::Totem;

// How a card grows: level by level, and by a grade at the last level of each grade.
RowOf<TAB_TotemLevel> cardLevel(const TotemCard&, int64_t ahead = 0);
RowOf<TAB_TotemGrade> cardGrade(const TotemCard&, int64_t ahead = 0);
bool mustGradeUp(const TotemCard&);
GrowthStep cardStep(const TotemCard&);
std::vector<List::Pair> cardSpent(const TotemCard&);  // the prices of all steps taken, one after the other

// The cards that the player owns, one of a type.
struct CardState : Listener {
    std::vector<TotemCard> info;

    CardState();
    bool owns(int64_t configid) const;
    TotemCard getCard(int64_t configid) const;  // at level and grade 1 when it is not owned
    bool hasFree() const;                       // one that nobody wears

private:
    void updateTotem(const TotemCard&);
};
extern Module<CardState> CardCache;
