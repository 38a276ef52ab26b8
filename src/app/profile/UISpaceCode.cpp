#include "frame/frame.h"
#include "proto/activity.h"

// Redeems a gift code, which stays in its field until it was accepted. The reward is shown by UIMessageList.
class UISpaceCode : public UIBase {
    Node& field = nodes["TextField_code"];

    void onInit() override {
        nodes["Button_sure"].onTap([this] {
            if (field.text().empty()) return g_showTipsById(727 /*请输入兑换码*/);
            submit(activity::MSG_ACTIVITY_GETCDK_REQ{.cdk = field.text()}, [this] { field.setText(""); });
        });
    }
};
SCREEN(UISpaceCode)
