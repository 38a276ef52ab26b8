#pragma once
#include "proto/planewar.h"

class Node;

// One cell of the invasion's road, in a copy of "Panel_pos". A cell that is gone is hidden.
void drawTile(Node& tile, const planewar::Grid&);
