#include "frame/frame.h"
class UIReward : public UIBase {
    void onInit() override {
        nodes["Button_sure"].onTap([this] { close(); });
    }
};
SCREEN(UIReward)
class UITipsItem : public UIBase {};
SCREEN(UITipsItem)
class UICallNew : public UIBase {};
SCREEN(UICallNew)
class UIArena : public UIBase {
    void drawUI() override { nodes["Text_drawn"].setText("drawn"); }
};
SCREEN(UIArena)
