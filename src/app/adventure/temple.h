#pragma once
#include "proto/temple.h"

class Node;

// What the screens of the hall of heroes share.
void standOnSeat(Node& holder, const temple::Seat&, float scale);  // its holder, else its guard
std::string seatName(const temple::Seat&);                         // the holder's, else its own
void drawHonour(Node& panel, int64_t title);                       // into the roles "honour" (its picture) and "title"
