#pragma once
#include <cstdint>

class Node;

// A screen with a list, as the guides see it. They point at one of its cells, by the key in their own table: an item's
// config id in the bag; in the roster a place from 1, or from 10000 a hero's config id.
struct GuidedList {
    virtual ~GuidedList() = default;
    virtual Node* getItemNode(int64_t key) = 0;  // scrolled into view; null without one
};
