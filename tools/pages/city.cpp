// The city with all bars, as a player sees it who has come some way.
#include "cache/ActivityCache.h"
#include "cache/player.h"
#include "kit/main_screens.h"
#include "pages/page.h"

PAGE(city) {
    g_player.id = 1;
    g_player.name = "灯下小满";
    g_player.lv = 42;
    g_player.vipLv = 3;
    g_player.configid = 144041;
    g_player.fightpower = 286540;
    g_player.exp = 60000;
    g_player.gold = 1286000;
    g_player.diamond = 3480;
    ActivityCache->g_first_popup_opening = true;  // so that none opens over the city
    openMainScreens();
}
