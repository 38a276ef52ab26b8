#include <deque>

#include "frame/frame.h"
#include "kit/marquee.h"

// Lines that the whole world is told run over all screens, each once, in the order in which they came. setData takes
// the next one.
class UIBulletin : public UIBase {
    std::deque<std::string> strList;  // the first one runs
    bool isHaveAction = false;

    void onInit() override { nodes["Panel_line"].setVisible(false); }
    void setData(const Value& line) override {
        strList.push_back(line.toText());
        if (!isHaveAction) beginRun();
    }
    void beginRun() {
        isHaveAction = true;
        nodes["Panel_line"].setVisible(true);
        runLine(nodes["Text_des"], strList.front(), [this] {
            strList.pop_front();
            if (!strList.empty()) return delayFunc([this] { beginRun(); }, 1);
            isHaveAction = false;
            nodes["Panel_line"].setVisible(false);
        });
    }
    void update() override {  // out of sight, the lines go on
        g_manager->find("UILoading") || g_manager->find("UILoginMain") ? hide() : show();
    }
};
SCREEN(UIBulletin)
KIND(UIBulletin, Always)
SAMPLE(UIBulletin, "恭喜灯下小满召唤到#C(#F69D1E)晨羽")
