#pragma once
#include <optional>

#include "frame/dlg_manager.h"

// What tables may ask for in text: to open or to close one screen. It is read by its own small grammar and nothing else
// is ever done with it:
//     g_openDlgWithName('UIWelfareTitle',DlgManager._ui,{guide = true, activityid = 7002},9999)
//     g_openDlgWithName(%s,DlgManager._view):guideBgMove({-999,-998})     the screen's name comes beside the text
//     g_closeDlgWithName('UIGuide')
struct ScreenCommand {
    bool close = false;
    std::string screen;
    DlgManager::Layer layer = DlgManager::_window;
    Value args;
    int z = 0;
    std::string method;            // to be called on the open screen
    std::vector<int64_t> numbers;  // the method's arguments
};
std::optional<ScreenCommand> readCommand(std::string_view text, std::string_view screen = "");
void runCommand(const ScreenCommand&);  // opens or closes the screen; the caller runs `method`
