#pragma once
#include "frame/ui_base.h"

// UIBag as the guides see it.
class ItemBag : public UIBase {
public:
    virtual Node* getItemNode() = 0;  // the cell that the running step of the strong guide names; null without one
};
