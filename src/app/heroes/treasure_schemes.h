#pragma once
#include "cache/TreasureCache.h"
#include "cache/bag.h"
#include "cache/owned.h"

// Saving treasure schemes and putting them on. One action may send several requests. The server handles them in that
// order, and the screens redraw with the answers.

using TreasureSet = std::vector<int64_t>;  // ids by slot, 0 where one is empty
TreasureSet wornSet(const hero::Hero&);
bool isEmptySet(const TreasureSet&);
bool wearsScheme(const hero::Hero&, const treasure::Scheme&);
Value schemeArgument(const treasure::Scheme&);  // a copy of it, for a screen

// A treasure that leaves the scheme of the number `schme`.
struct Release {
    int64_t schme = 0, itemid = 0;
};

using Releases = std::vector<Release>;
void saveScheme(int64_t configid, const TreasureSet&, const Releases& = {});
// Asks first if another scheme loses a treasure.
void askToSaveScheme(const treasure::Scheme&, const TreasureSet&, const Releases&);

Items wornElsewhere(const treasure::Scheme&, int64_t heroid);
// Puts the treasures of the scheme on a hero. Before that, other heroes take off `takenOff`: one by one, or with a
// single request if one hero wears the whole scheme.
void applyScheme(const treasure::Scheme&, int64_t heroid, const Items& takenOff);

// The player can switch each reminder off until the first login of the next day.
enum class Reminder : uint8_t { Saving, Applying };
bool isSilenced(Reminder);
void silence(Reminder, bool);
