#pragma once
#include "kit/attributes.h"

namespace hero {
struct Hero;
}

Attributes baseValues(const hero::Hero&);  // life, attack, defence and speed

// Shows for a moment what an upgrade has added, in up to four lines. It replaces what is still shown of the last one.
void flashGains(const Attributes&);
void flashGains(const hero::Hero& before, const hero::Hero& now);  // the change of the base values
void hideGains();                                                  // call this when another hero is shown
