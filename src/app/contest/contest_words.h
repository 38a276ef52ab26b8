#pragma once
#include "frame/week.h"
#include "platform/words.h"

class Node;

// Texts that the contest's screens share.
std::string serverLabel(int64_t serverid);  // "[3区]"
std::string roadName(int64_t road);         // of its army: "左路军"
void drawRoadTitle(Node&, int64_t road);    // the title of a window about one road
std::string phaseText(const Phase&);        // with the time that is left; for the battle, the time since it began
