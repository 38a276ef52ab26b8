#include "app/campaign/idle_widgets.h"
#include "cache/ChapterCache.h"
#include "frame/frame.h"
#include "tables/campaign.h"

// Shown for a moment after a victory: the idle income of the stage that was reached, and of the next one.
class UIHookExp : public UIBase {
    void onInit() override {
        nodes["Text_title"].setText(g_tab<TAB_Level>(seenStage())->s_Name);
        drawIncome(nodes, seenStage());
        drawIncome(nodes, seenStage() + 1, "Text_drop_next_");
        for (int slot = 1; Node* arrow = _root.role(Words{"rise", slot}.text); slot++) {
            Node& next = nodes[{"Text_drop_next_", slot}];
            const bool rises = next.text() != nodes[{"Text_drop_", slot}].text();
            arrow->setVisible(rises);
            next.setVisible(rises);
        }
        delayFunc([this] { close(); }, 1.5);
    }
};
SCREEN(UIHookExp)
