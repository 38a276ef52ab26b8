#include "app/mainhome/main_screens.h"

#include "cache/PlayerCache.h"
#include "frame/frame.h"
#include "tables/source.h"

void openMainScreens() {
    if (DlgManager::isBuilt("UICityActivity")) g_openDlgWithName("UICityActivity", DlgManager::_ui, {}, 999);
    g_openDlgWithName("UIMainHomeTitle");
    g_openDlgWithName("UIMainHome");
    g_openDlgWithName("UICity", DlgManager::_view);
    g_openDlgWithName("UIMainHomeChat");
    showChatButton();
}
void showChatButton() {
    if (UIBase* chat = g_manager->find("UIMainHomeChat"))
        g_player.lv < g_tab<TAB_Source>(74)->NeedPlayerLv || g_is_ios_check ? chat->hide() : chat->show();
}
