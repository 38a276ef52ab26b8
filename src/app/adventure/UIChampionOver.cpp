#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/celebrate.h"
#include "kit/effect.h"

// Shown when the player has finished the last layer of the invasion or of the maze.
class UIChampionOver : public UIBase {
    void onInit() override {
        AudioUtils::playEffect("ui_getgoodsmall");
        holdEffect(nodes["Panel_win_effect"], VICTORY_TITLE, "animation_1");
        celebrate(_root);
        nodes["Button_over"].onTap([this] { closeUI(); });
    }
};
SCREEN(UIChampionOver)
