#include "cache/round_reminder.h"

#include "frame/frame.h"
#include "frame/state.h"
#include "frame/week.h"
#include "platform/widgets/window_exit.h"

namespace {
struct RoundReminders : Listener {
    std::map<std::string, int64_t> due, declined;  // end times by screen: of the waiting, and of the refusal
};

Module<RoundReminders> reminders;

bool isWindowOpen() {
    if (g_manager->find("UIObtain") || g_manager->find("UIObtainNew") || g_manager->find("UICallShow")) return true;
    for (const int layer : {DlgManager::_window, DlgManager::_border, DlgManager::_tips})
        for (const auto& screen : g_manager->root.children[size_t(layer)]->children)
            if (screen->visible() && backdropOf(*screen)) return true;
    return false;
}

void openOnceFree(const std::string& screen, DlgManager::Layer layer) {
    if (g_server_time >= reminders->due[screen]) return;  // too late; after a logout `due` is 0
    if (isWindowOpen()) return g_manager->after(1, [=] { openOnceFree(screen, layer); });
    reminders->due.erase(screen);
    g_openDlgWithName(screen, layer);
}
}  // namespace

void remindOfRound(const std::string& screen, DlgManager::Layer layer) {
    constexpr int64_t PATIENCE = 60;
    if (g_server_time < reminders->declined[screen]) return;
    reminders->due[screen] = g_server_time + PATIENCE;
    openOnceFree(screen, layer);
}

void declineReminder(const std::string& screen) {
    reminders->declined[screen] = dayStart(g_server_time, 1);
    reminders->due.erase(screen);  // the next round's reminder may be waiting for this one to close
}
