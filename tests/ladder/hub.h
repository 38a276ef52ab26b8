#pragma once
#include "client.h"

inline bool says(const std::string& all, const std::string& part) { return all.find(part) != std::string::npos; }

inline void closePopups(Client& client) {
    g_manager->cleanUp(DlgManager::_window);
    client.advance(.1);
}

// The veteran goes from the city to an entry of the cross-server hub.
inline void enterMode(Client& client, const char* when, const char* entry) {
    client.logInVeteran().enterCity().skipTo(when).advance(2);
    closePopups(client);
    client.tap("Button_violent").advance(.5).tap(entry).advance(.5);
}
