#include "frame/frame.h"

// The help of the summoning hall.
class UICallTips : public UIBase {
    void onInit() override {
        for (const char* look : {"Button_base_look", "Button_friend_look", "Button_high_look", "Button_int_look"})
            nodes[look].onTap([] { g_showListTips(g_getStrById(161)); });
    }
};
SCREEN(UICallTips)
