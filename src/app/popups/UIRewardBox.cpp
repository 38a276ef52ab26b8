#include "frame/frame.h"
#include "kit/rewards.h"

// Shows what a box or a step gives. Opened with a list: rewards, text or data, call, caller. For two pages of the
// activities, OK claims the reward: it passes the data to `call`. For other callers OK only closes the popup.
class UIRewardBox : public UIBase {
    const std::string caller = _args[3].toText();
    const Value claim = _args[2];

    void onInit() override {
        if (_args[1] && !_args[1].is(Value::Kind::Record)) nodes["Text_7"].setText(_args[1].toText());
        nodes["Button_Sure"].onTap([this] {
            if (caller == "UIActivityParty" || caller == "UIActivityCaden") claim.call(_args[1]);
            close();
        });
        showRewards(nodes["ListView_reward"], rewardsOf(_args[0]));
    }
};
SCREEN(UIRewardBox)
SAMPLE(UIRewardBox, Value::list({Value::list({{{"configid", DIAMONDS}, {"count", 100}},
                                              {{"configid", SENIOR_SCROLL}, {"count", 2}},
                                              {{"configid", GOLD}, {"count", 50000}}}),
                                 "达到前三名可获得"}))
