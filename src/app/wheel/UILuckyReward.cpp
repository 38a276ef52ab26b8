#include "app/wheel/lucky_wheel.h"
#include "cache/held.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/celebrate.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "kit/rewards.h"

// The `reward` of a spin in the mode `chooseType`, single (`indexType` 1) or multi (2). It offers the same spin again
// for as long as the wheel is open.
class UILuckyReward : public UIBase {
    const std::vector<item::Award> reward = rewardsOf(_args["reward"]);
    const Spin shown{_args["chooseType"].toInt(), _args["indexType"].toInt()};

    static LuckyWheel* wheel() { return g_manager->find<LuckyWheel>("UILucky"); }

    void onInit() override {
        AudioUtils::playEffect("ui_getgoodsmall");
        holdEffect(nodes["Panel_title_effect"], REWARD_TITLE, "animation_1");
        celebrate(_root);
        Node& list = nodes["ListView_reward"];
        showRewards(list, reward);
        if (reward.size() > 4) list.after(1, [&list] { list.scrollTo(100, .3); });
        nodes["Text_again"].setText(g_getStrById(119 /*再抽%s次*/, {shown.draws()}));
        nodes["Button_1_0"].onTap([this] { goFunc(); });
        nodes["Button_sure"].onTap([this] { closeUI(); });
        update();
    }

    void update() override { nodes["Button_1_0"].setBright(wheel()); }

    void goFunc() {
        if (!wheel()) return;
        const int64_t item = Spin{shown.mode}.item();
        if (heldOf(item) >= shown.cost()) return wheel()->spin(shown);
        g_showItemNotEnough(item, 0, reward.size() == 1 ? 0 : shown.cost());
    }
};
SAMPLE(UILuckyReward,
       {{"reward", Value::list({{{"configid", SENIOR_SCROLL}, {"count", 1}}})}, {"chooseType", 1}, {"indexType", 1}})
SCREEN(UILuckyReward)
KIND(UILuckyReward, Result)
