#include "app/adventure/invasion.h"
#include "frame/frame.h"

// The choice between the easy and the hard form of the invasion's last layer.
class UIChampionDifficulty : public UIBase {
    void onInit() override {
        nodes["Panel_easy"]["Button_sure"].onTap([this] { choose(invasion::EASY_LAYER); });
        nodes["Panel_difficulties"]["Button_sure"].onTap([this] { choose(invasion::HARD_LAYER); });
    }

    void choose(int64_t layer) { submit(planewar::MSG_PLANEWAR_NEXTLAYER_REQ{.layer = layer}, {.hide = true}); }
};
SCREEN(UIChampionDifficulty)
