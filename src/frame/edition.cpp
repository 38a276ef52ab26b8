#include "frame/edition.h"

#include "platform/files.h"
#include "platform/node.h"

std::string GAME_NAME, FAXINGNAME = "qorvm", g_language = "zh";
bool g_is_ios_check = false;
Platform platform = Platform::Desktop;

void setEdition(const std::string& name) {
    GAME_NAME = folders.edition = name;
    dropLayouts();
}
