#pragma once
#include <string_view>

#include "platform/widgets/node.h"

// Runs a line of rich text once through the label's parent, from right to left. It needs four seconds for the parent's
// width. Then it calls `then`.
void runLine(Node& label, std::string_view line, Fn then);

// Moves the widget of a running line to a place where it covers no text. That is below the holdings in the title bar,
// or at the top of the screen if that bar is hidden. With `second` it stands below another line.
void placeLine(Node& line, bool second = false);

bool isSummonShown();  // lines must wait meanwhile, or they would cover the cards and the title

// The rich text of a server-wide announcement. `configid` is its template, a row of TAB_WorldBulletin. `content` has
// the values for the template's slots, separated by "=".
std::string bulletinLine(int64_t configid, const std::string& content);
