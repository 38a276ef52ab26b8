#pragma once
#include "frame/ui_base.h"

// The health notice.
struct Logo : UIBase {
    void playAcitonHealthyEnd();     // fades out; then the update server is asked
    void playAcitonHealthyEndIOS();  // the same a second later, by the road of the platform and the build

private:
    Node& _picture = nodes["Image_notice"];
    void onInit() override;
    void fadeOut(double wait, Fn then);
};
