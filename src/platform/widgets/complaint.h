#pragma once
#include "platform/words.h"

class Node;

// Reports a wrong use of a widget, with its line in the layout: "res/ccs/UIMail.xml:12: ListView_mail has no cell". For
// a widget without a name, the report names the nearest parent that has one. A widget created by code has no line.
void complainOf(const Node&, const Words& problem);
