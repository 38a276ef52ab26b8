#pragma once

class Node;

extern bool (*isUnsaid)(const Node&);  // its words are not drawn now; set by whoever knows what they tell
