#include "frame/frame.h"

// Goes on to the version check. Resources are used as they are stored, so there is nothing to unpack here. The screen
// stays until the login screen opens.
class UILoadResouse : public UIBase {
    void onInit() override {
        delayFunc([] {
            if (g_getUpdateResHttpInfo) g_getUpdateResHttpInfo();
        });
    }
};
SCREEN(UILoadResouse)
