#include "app/login/Logo.h"

#include "frame/config.h"
#include "frame/frame.h"
#include "frame/phone.h"
#include "platform/device/files.h"

void Logo::onInit() {
    constexpr const char* OWN = "res/images/jiankang.png";
    if (!g_getdecode(OWN).empty()) nodes["Image_own"].setPicture(OWN);
    _picture.setOpacity(0);
    _picture.run(fadeTo(1, 1));
}

void Logo::fadeOut(double seconds, Fn then) {
    _picture.run(sequence({wait(seconds), call([this] {
                               _picture.stopAll();
                               _picture.setOpacity(1);
                               _picture.run(fadeTo(0, 1));
                           })}));
    delayFunc(std::move(then), seconds + 1);
}

static void askVersion() {
    if (g_getUpdateResHttpInfo) g_getUpdateResHttpInfo();
}

void Logo::playAcitonHealthyEnd() { fadeOut(0, askVersion); }

void Logo::playAcitonHealthyEndIOS() {
    fadeOut(1, [] {
        if (platform != Platform::Android) {
            g_openDlgWithName("UILoadResouse");
        } else if (FAXINGNAME == "jov") {
            logLine("start: waits for sdk_setObbPath");
            sdk_getObbPath();
        } else {
            askVersion();
        }
    });
}
SCREEN(Logo)
