#include "frame/frame.h"
class UITipsItem : public UIBase {};
SCREEN(UITipsItem)
class UICallNew : public UIBase {};
SCREEN(UICallNew)
class UIArena : public UIBase {
    void drawUI() override { nodes["Text_drawn"].setText("drawn"); }
};
SCREEN(UIArena)
class UIHighCall : public UIBase {
    void setData(const Value& data) override {
        if (data["callHero"].toBool()) g_openTips("再次召唤");
    }
};
LAYOUT(UIHighCall, "")
SCREEN(UIHighCall)
