#pragma once
#include "cache/report.h"
#include "kit/team.h"

// Which side of a report stands on the left.
enum class Left : uint8_t { Attacker, Own };

// Draws the report of a battle. Roles of the row:
//   "left", "right"  the sides, each with the roles of drawTeam and "result" (an Image: won or lost)
//   "outcome"        how it ended for the player: attack won or lost, defence held or lost
//   "change"         of points or places: + if the player has won, - if he has lost
//   "time", "rounds" ("3/20回合"), and the buttons "replay" and "statistics"
void drawReport(Node& row, const Report&, Left = Left::Attacker);
// Fills the list of role "reports" in `area`. `more` can change a row after that, also what its buttons do. `index`
// counts from 0.
using MoreOfReport = std::function<void(Node& row, const Report&, int index)>;
void drawReports(Node& area, std::vector<Report>, Left = Left::Attacker, MoreOfReport more = nullptr);

// Opens the statistics of a battle, UIFightData. If the report lacks them, the battle is requested first.
void openStatistics(const Report&);
