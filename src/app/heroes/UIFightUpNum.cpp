#include "frame/frame.h"
#include "kit/gains.h"
#include "proto/hero.h"
#include "tables/attribute.h"

namespace {
// Briefly shows which attributes have risen, then closes by itself. flashGains opens it. The values come from `att`, a
// list of {attribute, amount}, or from `lastHeroData` and `newHeroData`, whose base values are compared.
class UIFightUpNum : public UIBase {
    const Value att = _args["att"];
    const Attributes before = baseValues(*_args["lastHeroData"].to<hero::Hero>());
    const Attributes now = baseValues(*_args["newHeroData"].to<hero::Hero>());

    void onInit() override {
        needPlayUIAction = false;
        nodes["Panel_up"].setVisible(!att);
        nodes["Panel_down"].setVisible(bool(att));
        for (int i = 0; i < 4; i++) {
            line(i + 1, att[i][0].toInt(), att[i][1].toInt()).setVisible(size_t(i) < att.size());
            line(now[size_t(i)].id, now[size_t(i)].id, now[size_t(i)].value - before[size_t(i)].value);
        }
        if (!play("action")) delayFunc([this] { close(); }, 1);
    }

    Node& line(int64_t number, int64_t attribute, int64_t gain) {
        return nodes[{"Text_type_", number}].setText(
            {g_tab<TAB_Attribute>(attribute)->s_Describe, gain < 0 ? "" : "+", attributeText(attribute, gain)});
    }

    void onEvent(const std::string& event) override {
        if (event == "action_over") close();
    }
};
}  // namespace
SAMPLE(UIFightUpNum, {{"att", Value::list({Value::list({19, 120}), Value::list({102, 250})})}})
SCREEN(UIFightUpNum)
