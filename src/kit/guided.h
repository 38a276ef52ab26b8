#pragma once
#include <cstdint>

class Node;

// A screen with a list, in which the guides can point at a cell. `key` comes from the guides' table. In the bag it is
// an item's config id. In the hero list it is a place from 1, or from 10000 on a hero's config id.
struct GuidedList {
    virtual ~GuidedList() = default;
    virtual Node* getItemNode(int64_t key) = 0;  // scrolls to the cell; null if there is none
};
