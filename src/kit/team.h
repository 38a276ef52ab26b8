#pragma once
#include "kit/players.h"

// Draws a team. Roles of the panel: those of drawPlayer, and
//   "slot1" … "slot9"  the grid, by the slots of the line-up
//   "grid"             an empty square panel that becomes such a grid facing right; "gridLeft" faces left
//   "heroes"           a list for the strip, the reinforcement last; its cell is the slot
//   "help"             the slot of the reinforcement
//   "artifact"         an Image, hidden without one
// A tap on a hero calls `tap`, or else opens his details by showHeroOf. The player's head takes no taps: see
// drawPlayer.
using HeroTap = std::function<void(const hero::Hero&)>;
void drawTeam(Node& panel, const Team&, HeroTap tap = nullptr);

// Opens the details of a team's hero. The heroes of a computer player have none, and the player is told so.
void showHeroOf(const Team&, const hero::Hero&);
