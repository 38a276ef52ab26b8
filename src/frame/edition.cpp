#include "frame/edition.h"

#include "platform/device/files.h"
#include "platform/widgets/node.h"

std::string GAME_NAME, FAXINGNAME = "qorvm", g_language = "zh";
bool g_is_ios_check = false;
Platform platform = Platform::Desktop;

void setEdition(const std::string& name) {
    GAME_NAME = folders.edition = name;
    dropLayouts();
}
