#include "frame/frame.h"
#include "kit/celebrate.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "kit/rewards.h"

// Many rewards under an animated title, five in a row. Opened with their list.
class UIBigReward : public UIBase {
    void onInit() override {
        nodes["Button_sure"].onTap([this] { close(); });
        for (const char* other : {"Button_go", "Image_go_ball", "Text_go_num", "Panel_other_one"})
            nodes[other].setVisible(false);
        playEffect(nodes["Panel_title"], 1074);
        celebrate(_root);
        showRewards(nodes["ListView_sprite"], rewardsOf(_args), [](Node& cell, const item::Award& award, int) {
            const bool stacks = g_tab<TAB_Item>(award.configid)->Stack != 1;
            setMark(cell, Mark::Count, stacks);
        });
    }
};
LAYOUT(UIBigReward, "UIActivityGet")
SCREEN(UIBigReward)
SAMPLE(UIBigReward, sampleOf("UIRewardNew"))
