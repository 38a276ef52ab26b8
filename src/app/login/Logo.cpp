#include "app/login/Logo.h"

#include "frame/frame.h"
#include "frame/phone.h"
#include "platform/device/files.h"

void Logo::onInit() {
    constexpr const char* own = "res/images/jiankang.png";
    if (!g_getdecode(own).empty()) nodes["Image_own"].setPicture(own);
    picture.setOpacity(0);
    picture.run(fadeTo(1, 1));
}
void Logo::fadeOut(double seconds, Fn then) {
    picture.run(sequence({wait(seconds), call([this] {
                              picture.stopAll();
                              picture.setOpacity(1);
                              picture.run(fadeTo(0, 1));
                          })}));
    delayFunc(std::move(then), seconds + 1);
}
static void askVersion() {
    if (g_getUpdateResHttpInfo) g_getUpdateResHttpInfo();
}
void Logo::playAcitonHealthyEnd() { fadeOut(0, askVersion); }
void Logo::playAcitonHealthyEndIOS() {
    fadeOut(1, [] {
        if (platform != Platform::Android)
            g_openDlgWithName("UILoadResouse");
        else if (FAXINGNAME == "jov")
            sdk_getObbPath();
        else
            askVersion();
    });
}
SCREEN(Logo)
