#pragma once
#include "frame/ui_base.h"

// UIBag as the guides see it.
class ItemBag : public UIBase {
public:
    virtual Node* getItemNode(int64_t configid) = 0;  // its cell, scrolled into view; null without one
};
