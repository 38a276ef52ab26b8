#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/effect.h"

// Announces a gain of battle power and closes by itself. Opened with a list: the power before and after.
class UIFightUp : public UIBase {
    void onInit() override {
        const int64_t before = _args[0].toInt(), gain = _args[1].toInt() - before;
        loopEffect(nodes["Panel_effect_fight"], 16);
        nodes["AtlasLabel_num"].setText(before);
        nodes["AtlasLabel_addNum"].setText({"+", gain});
        _root.play("show_fight", [this](const std::string& event) {
            if (event == "fade_end") close();
        });
        AudioUtils::playEffect("ui_herolevelup");
    }
};
SCREEN(UIFightUp)
SAMPLE(UIFightUp, Value::list({128600, 131250}))
