// Notices of a player who has come some way, and the banners while their lines run.
#include "cache/PlayerCache.h"
#include "frame/frame.h"
#include "pages/page.h"

PAGE(levelup) {
    g_player.last_lv = 19, g_player.lv = 20;
    g_openDlgWithName("UIPlayerLevelUp");
}
PAGE(levelup_last) {
    g_player.last_lv = 79, g_player.lv = 80;
    g_openDlgWithName("UIPlayerLevelUp");
}
PAGE(vip) {
    g_player.vipLv = 7;
    g_openDlgWithName("UIVipLevelUp");
}
PAGE(worldlevel) {
    g_player.worldLv = 86;
    g_openDlgWithName("UIWorldLv");
}
PAGE(functions) {
    g_player.lv = 12, g_player.funid = 0b101;
    g_openDlgWithName("UIOpenSystem");
}
PAGE(stage_rewards) {
    g_player.hangup_chapter = 1, g_player.levelid = 1;
    g_openDlgWithName("UILevelRewardBox");
}
PAGE(marquee) {
    g_openDlgWithName("UIMail", DlgManager::_ui);
    g_openDlgWithName("UIBulletin", DlgManager::_border).setData("恭喜灯下小满召唤到#C(#F69D1E)晨羽");
    PlayerCache->consolePushInfo = {{.id = 1, .expiretime = g_server_time + 60, .content = "今晚八点开启双倍活动"}};
    g_openDlgWithName("UIRaceLampConsole", DlgManager::_border).setData({});
}
PAGE(levelup_fight) {
    g_player.last_lv = 19, g_player.lv = 20;
    g_openDlgWithName("UILevelUp");
}
