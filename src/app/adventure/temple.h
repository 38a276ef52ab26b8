#pragma once
#include "proto/temple.h"

class Node;

// What the screens of the hall of heroes share.
void standOnSeat(Node& holder, const temple::Seat&, float scale);  // the player who holds the seat, or its guard
std::string seatName(const temple::Seat&);                         // the holder's name, or that of the seat
void drawHonour(Node& panel, int64_t title);                       // into the roles "honour" (its picture) and "title"
