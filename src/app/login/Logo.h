#pragma once
#include "frame/ui_base.h"

// The health notice.
struct Logo : UIBase {
    void playAcitonHealthyEnd();     // fades out, then asks the update server
    void playAcitonHealthyEndIOS();  // the same a second later; what follows depends on platform and build

private:
    Node& _picture = nodes["Image_notice"];
    void onInit() override;
    void fadeOut(double wait, Fn then);
};
