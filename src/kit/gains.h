#pragma once
#include "kit/attributes.h"

namespace hero {
struct Hero;
}

Attributes baseValues(const hero::Hero&);  // life, attack, defence and speed

// Flashes what a step has given, up to four lines, in place of a flash that still plays.
void flashGains(const Attributes&);
void flashGains(const hero::Hero& before, const hero::Hero& now);  // of the base values
void hideGains();                                                  // where they would seem to be another's
