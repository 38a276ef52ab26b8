#include "cache/player.h"
#include "frame/frame.h"
#include "kit/celebrate.h"
#include "kit/effect.h"

// The player has reached a higher VIP level.
class UIVipLevelUp : public UIBase {
    void onInit() override {
        playEffect(nodes["Panel_effect"], 1261);
        celebrate(_root);
        stamp(nodes["AtlasLabel_level"].setText(g_player.vipLv));
    }
};
SCREEN(UIVipLevelUp)
