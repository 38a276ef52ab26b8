// Notices in states that their samples do not show.
#include "cache/PlayerCache.h"
#include "frame/frame.h"
#include "pages/page.h"

PAGE(levelup_last) {
    g_player.last_lv = 79;
    g_player.lv = 80;
    g_openDlgWithName("UIPlayerLevelUp");
}

PAGE(marquee) {
    g_openDlgWithName("UIMail", DlgManager::_ui);
    g_openDlgWithName("UIBulletin", DlgManager::_border).setData("恭喜灯下小满召唤到#C(#F69D1E)晨羽");
    PlayerCache->consolePushInfo = {{.id = 1, .expiretime = g_server_time + 60, .content = "今晚八点开启双倍活动"}};
    g_openDlgWithName("UIRaceLampConsole", DlgManager::_border).setData({});
}
