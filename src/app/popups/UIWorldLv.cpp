#include "cache/player.h"
#include "frame/frame.h"

// The world's level, and what it does for the player.
class UIWorldLv : public UIBase {
    void onInit() override {
        if (g_player.worldLv) nodes["Text_world_lv"].setText(g_player.worldLv);
    }
};
SCREEN(UIWorldLv)
