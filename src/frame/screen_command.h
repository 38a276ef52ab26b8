#pragma once
#include <optional>

#include "frame/dlg_manager.h"

// A command in a text of a table, which opens or closes one screen. It is parsed by a small grammar of its own, and
// never executed as code:
//     g_openDlgWithName('UIWelfareTitle',DlgManager._ui,{guide = true, activityid = 7002},9999)
//     g_openDlgWithName(%s,DlgManager._view):guideBgMove({-999,-998})     %s: the caller gives the screen's name
//     g_closeDlgWithName('UIGuide')
struct ScreenCommand {
    bool close = false;
    std::string screen;
    DlgManager::Layer layer = DlgManager::_window;
    Value args;
    int z = 0;
    std::string method;            // a method of the screen, called when it is open
    std::vector<int64_t> numbers;  // the method's arguments
};

std::optional<ScreenCommand> readCommand(std::string_view text, std::string_view screen = "");
void runCommand(const ScreenCommand&);  // opens or closes the screen; the caller runs `method`
