#pragma once
#include <string_view>

#include "platform/widgets/node.h"

// A line of rich text that runs through the widget around its label, from the right edge to beyond the left one, and
// crosses the width of that widget in four seconds.
void runLine(Node& label, std::string_view line, Fn then);

// Puts such a widget where no page has words: below the holdings in the title bar, or at the very top of a page without
// that bar. While another line runs there, it stands below that.
void placeLine(Node& line, bool second = false);

bool isSummonShown();  // its cards and its title stand where lines run, and are to be seen first

// A line that the server tells everybody, as rich text: the template's slots take what `content` holds between "=".
std::string bulletinLine(int64_t configid, const std::string& content);
