#include "frame/frame.h"
class UIReward : public UIBase {
    void onInit() override {
        nodes["Button_sure"].onTap([this] { close(); });
    }
};
SCREEN(UIReward)
class UIGetAway : public UIBase {};
SCREEN(UIGetAway)
class UITipsItem : public UIBase {};
SCREEN(UITipsItem)
class UICallNew : public UIBase {};
SCREEN(UICallNew)
class UIArena : public UIBase {
    void drawUI() override { nodes["Text_drawn"].setText("drawn"); }
};
SCREEN(UIArena)
class UISureAgain : public UIBase {
    Fn ok;
    void onInit() override {
        nodes["Button_Sure"].onTap([this] {
            close();
            ok();
        });
    }
    void setData(const Value& data) override {
        nodes["Text_tips"].setText(data["text"].toText());
        ok = [data] { data["ok"].call(); };
    }
};
SCREEN(UISureAgain)
