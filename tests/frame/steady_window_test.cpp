#include "client.h"
#include "platform/xml.h"

namespace {
// A window that grows when it is tapped. Afterwards one of its buttons is gone.
class UITestGrowing : public UIBase {
    void onInit() override {
        const auto layout = readLayout(XmlFile("growing", R"(<Layout>
            <Panel name="Panel_window" arrange="column" width="400">
              <Button name="Button_upper" width="200" height="60"/>
              <Panel name="Panel_rows" width="400" height="200"/>
              <Button name="Button_stays" width="200" height="60"/>
              <Button name="Button_lower" width="200" height="60"/>
            </Panel></Layout>)"));
        _root.add(layout->children[0]->take());
        for (const char* button : {"Button_upper", "Button_stays", "Button_lower"})
            nodes[button].onTap([this, button] {
                nodes["Panel_rows"].setSize(400, nodes["Panel_rows"].size().height + 100);
                if (button != std::string("Button_stays")) nodes[button].remove();
            });
    }
};
LAYOUT(UITestGrowing, "")
SCREEN(UITestGrowing)
}  // namespace

TEST(SteadyWindow, KeepsWhatWasTappedUnderTheFingerOrElseTheNearerEdge) {
    Client client;
    client.open("UITestGrowing").advance(.5);
    const Node& window = client.widget("Panel_window");
    const auto foot = [&window] { return window.toStage({0, 0}).y; };
    const auto top = [&window] { return window.toStage({0, window.size().height}).y; };

    const float button = client.widget("Button_stays").centre().y;
    client.tap("Button_stays").advance(.1);
    EXPECT_NEAR(client.widget("Button_stays").centre().y, button, 1);
    const float lower = foot();
    client.tap("Button_lower").advance(.1);
    EXPECT_NEAR(foot(), lower, 1);
    const float upper = top();
    client.tap("Button_upper").advance(.1);
    EXPECT_NEAR(top(), upper, 1);
}
