#include "frame/frame.h"
#include "kit/battle_overlays.h"
#include "platform/clips/clip_player.h"

// The portrait of a fighter who uses an ultimate skill, on the colour of his camp between two lights. While one
// portrait is visible, further ones are ignored.
class UIBigMove : public UIBase, public UltimatePortrait {
    void showBigheroByid(const std::string& picture, int64_t camp, double speed) override {
        if (_root.visible()) return;
        for (const auto& [panel, effect] : {std::pair("Panel_effect_up", "55"), {"Panel_effect_down", "56"}}) {
            Node& light = nodes[panel].show(ClipPlayer::make(ClipKind::Interface, effect));
            light.setPosition(nodes[panel].size().width / 2, nodes[panel].size().height / 2);
            ClipPlayer::of(light)->play("animation").speed(speed);
        }
        for (int64_t one = 1; one <= 5; one++) nodes[{"Panel_camp_", one}].setVisible(one == camp);
        nodes["Image_hero_icon"].setPicture({"res/icon/BigMove/bigmove_", picture, ".png"});
        show();
        _root.play("animation0", [this](const std::string& event) {
            if (event == "hide") hide();
        });
    }
};
SCREEN(UIBigMove)
KIND(UIBigMove, Always)
