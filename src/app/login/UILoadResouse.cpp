#include "frame/frame.h"

// Gets the resources ready and goes on to the version check. They are used as they are stored, so that there is nothing
// to unpack; it stays until the login opens.
class UILoadResouse : public UIBase {
    void onInit() override {
        delayFunc([] {
            if (g_getUpdateResHttpInfo) g_getUpdateResHttpInfo();
        });
    }
};
SCREEN(UILoadResouse)
