#pragma once
#include "frame/week.h"
#include "platform/words.h"

class Node;

// What the contest's screens say alike.
std::string serverLabel(int64_t serverid);  // "[3区]"
std::string roadName(int64_t road);         // of its army: "左路军"
void drawRoadTitle(Node&, int64_t road);    // of a window about one of them
std::string phaseText(const Phase&);        // with the time that is left; the battle with the time that it has run
