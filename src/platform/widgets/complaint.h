#pragma once
#include "platform/words.h"

class Node;

// Reports what a widget can't do, with the line of its layout: "res/ccs/UIMail.xml:12: ListView_mail has no cell". A
// widget without a name is spoken of as the nearest one around it; one that code has made has no line.
void complainOf(const Node&, const Words& problem);
