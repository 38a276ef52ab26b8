#pragma once
#include "frame/dlg_manager.h"

// What the constructor of UIBase gets for the screen that is opening.
struct DlgManager::Opening {
    Node& root;
    Value args;
};
