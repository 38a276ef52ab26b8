#pragma once
#include "frame/dlg_manager.h"

// What the constructor of the screen that opens takes over.
struct DlgManager::Opening {
    Node& root;
    Value args;
};
