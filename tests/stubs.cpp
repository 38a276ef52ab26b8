#include "frame/frame.h"
class UIReward : public UIBase {};
SCREEN(UIReward)
class UIGetAway : public UIBase {};
SCREEN(UIGetAway)
class UITipsItem : public UIBase {};
SCREEN(UITipsItem)
class UICallNew : public UIBase {};
SCREEN(UICallNew)
class UIArena : public UIBase {
    int drawn = 0;
    void drawUI() override { nodes["Text_drawn"].setText(++drawn); }
};
SCREEN(UIArena)
class UISureAgain : public UIBase {
    void onInit() override {
        nodes["Text_des"].setText(_args["text"].toText());
        nodes["Button_sure"].onTap([this] {
            _args["ok"].call();
            close();
        });
    }
};
SCREEN(UISureAgain)
