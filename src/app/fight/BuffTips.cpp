#include "frame/frame.h"
#include "tables/skill.h"

namespace {
// Explains a buff in a panel. Opened with a list: the panel's position {x, y} and the id of a row of TAB_EffectShow.
class BuffTips : public UIBase {
    void onInit() override {
        const auto effect = g_tab<TAB_EffectShow>(_args[1].toInt());
        nodes["Text_BuffName"].setText(effect->s_EffectName);
        nodes["Text_BuffType"].setText(effect->s_Type);
        nodes["Text_des"].setText(effect->s_Describe);
        nodes["Image_bg"].setPosition(float(_args[0]["x"].toReal()), float(_args[0]["y"].toReal()));
    }
};
}  // namespace
SCREEN(BuffTips)
SAMPLE(BuffTips, Value::list({{{"x", 150}, {"y", 700}}, 101}))
