#pragma once
#include "cache/TreasureCache.h"
#include "cache/bag.h"
#include "cache/owned.h"

// Saving treasure schemes and putting them on. The requests of one action go out back to back, and the server handles
// them in that order; the screens draw again on the answers.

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
void askToSaveScheme(const treasure::Scheme&, const TreasureSet&, const Releases&);  // reminds where any is released

Items wornElsewhere(const treasure::Scheme&, int64_t heroid);
// `takenOff` leave their wearers one by one, unless another hero wears the whole scheme.
void applyScheme(const treasure::Scheme&, int64_t heroid, const Items& takenOff);

// The player can switch each reminder off until the first login of the next day.
enum class Reminder : uint8_t { Saving, Applying };
bool isSilenced(Reminder);
void silence(Reminder, bool);
