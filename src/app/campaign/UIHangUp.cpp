#include "app/campaign/idle_widgets.h"
#include "cache/ChapterCache.h"
#include "cache/player.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/celebrate.h"
#include "kit/effect.h"
#include "kit/follow.h"
#include "kit/rewards.h"

// What idling has brought. Opened with the list {rewards, unused, kind, idle seconds}.
class UIHangUp : public UIBase {
    enum : int64_t { QUICK_IDLE = 1, IDLE_BOX };
    const std::vector<item::Award> rewards = rewardsOf(_args[0]);
    const int64_t seconds = _args[2].toInt() == QUICK_IDLE ? QUICK_IDLE_MINUTES * 60 : _args[3].toInt();

    void onInit() override {
        _args.ignore(1);
        drawIdleTime(nodes, "Text_hangup_time", seconds);
        holdEffect(nodes["Panel_hangup_effect"], REWARD_TITLE, "animation_1");
        celebrate(_root);
        listRewards();
        showOwnLevel(nodes);
        static constexpr Color WITH_VIP{0x5C, 0xAF, 0x19}, WITHOUT{0xD6, 0xD6, 0xD6};
        follow(
            nodes["Text_vip"], [] { return int64_t(g_player.vipLv); },
            [this](int64_t vip) {
                nodes["Text_vip"].setColor(vip > 0 ? WITH_VIP : WITHOUT).setOpacity(vip > 0 ? 1 : .6f);
            });
    }

    void listRewards() {
        Node& list = nodes["ListView_reward"];
        std::vector<item::Award> shown;
        for (const item::Award& reward : rewards) {
            if (reward.configid) shown.push_back(reward);
            if (reward.configid == PLAYER_EXPERIENCE) AudioUtils::playEffect("ui_getgoodsmall");
        }
        showRewards(list, shown);
        if (shown.size() > 4) delayFunc([&list] { list.scrollTo(100, .3); }, shown.size() > 8 ? .5 : .4);
    }

    void onExit() override { g_checkLevelUp(); }

    void closeUI() override {
        close();
        g_closeWeekGuide();
    }
};
SAMPLE(UIHangUp, Value::list({Value::list({{{"configid", GOLD}, {"count", 20040}},
                                           {{"configid", PLAYER_EXPERIENCE}, {"count", 1080}}}),
                              Value(), 2, 7260}))
SCREEN(UIHangUp)
