#include "frame/frame.h"
#include "proto/activity.h"

// Redeems a gift code. The reward is shown by UIMessageList.
class UISpaceCode : public UIBase {
    Node& field = nodes["TextField_code"];

    void onInit() override {
        nodes["Button_sure"].onTap([this] {
            if (field.text().empty()) return g_showTipsById(727);
            submit(activity::MSG_ACTIVITY_GETCDK_REQ{.cdk = field.text()});
        });
        onAny([this](const activity::MSG_ACTIVITY_GETCDK_RESP&) { field.setText(""); });
    }
};
SCREEN(UISpaceCode)
