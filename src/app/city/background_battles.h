#pragma once
#include "platform/widgets/node.h"

// What the city shows of the battles that go on while the player stands in it.

void drawEffBattleIn(Node& city);  // a mark on each building in which one is fought

// The trial waits for a skill pick: a tap leads to it, and when the notice has run out chance picks.
void wireSkillNotice(Node& city);
void updateSkillNotice(Node& city);  // every frame
