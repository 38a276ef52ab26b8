#pragma once
#include "cache/report.h"
#include "kit/team.h"

// Which side of a report stands on the left.
enum class Left : uint8_t { Attacker, Own };

// Shows a battle in the roles that the row has:
//   "left", "right"  the sides, each with the roles of drawTeam and "result" (an Image: won or lost)
//   "rival"          the same of the side that is not the player's
//   "outcome"        the player's: attack won or lost, defence held or lost
//   "change"         with its sign, by whether the player has won
//   "time", "rounds" ("3/20回合"), and the buttons "replay" and "statistics"
void drawReport(Node& row, const Report&, Left = Left::Attacker);
// The list of role "reports" in `area`, and "none" while it is empty. `more` adds to a row or changes it, and may give
// its buttons other tasks; `index` counts from 0.
using MoreOfReport = std::function<void(Node& row, const Report&, int index)>;
void drawReports(Node& area, std::vector<Report>, Left = Left::Attacker, MoreOfReport more = nullptr);

// Opens UIFightData. Where the report has no notes, the battle is fetched first.
void openStatistics(const Report&);
