#include <deque>

#include "frame/frame.h"
#include "kit/marquee.h"

// Announcements to all players. They run over all screens, each once, in the order in which they came; setData adds
// one. They wait while a summons is shown: an announcement could name the hero before his card is turned.
class UIBulletin : public UIBase {
    std::deque<std::string> strList;  // the first one runs
    bool isHaveAction = false;

    void onInit() override { nodes["Panel_line"].setVisible(false); }
    void setData(const Value& line) override { strList.push_back(line.toText()); }

    void beginRun() {
        nodes["Panel_line"].setVisible(isHaveAction = true);
        Node& label = nodes["Text_des"];
        runLine(label, strList.front(), [this, &label] {
            strList.pop_front();
            if (!strList.empty()) return void(label.after(1, [this] { beginRun(); }));
            nodes["Panel_line"].setVisible(isHaveAction = false);
        });
    }

    void update() override {  // the lines go on while the panel is hidden
        placeLine(nodes["Panel_line"]);
        if (g_manager->find("UILoading") || g_manager->find("UILoginMain"))
            hide();
        else
            show();
        if (isSummonShown()) {
            nodes["Text_des"].stopAll();
            nodes["Panel_line"].setVisible(isHaveAction = false);
        } else if (!isHaveAction && !strList.empty()) {
            beginRun();
        }
    }
};
SCREEN(UIBulletin)
KIND(UIBulletin, Always)
SAMPLE(UIBulletin, "恭喜灯下小满召唤到#C(#F69D1E)晨羽")
