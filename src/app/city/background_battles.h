#pragma once
#include "platform/widgets/node.h"

// What the city shows of the battles that go on while the player stands in it.

void drawEffBattleIn(Node& city);  // a mark on each building in which one is fought

// The notice that the trial waits for a skill pick. A tap opens the pick; in the end a skill is picked at random.
void wireSkillNotice(Node& city);
void updateSkillNotice(Node& city);  // every frame
