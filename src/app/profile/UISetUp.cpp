#include "app/profile/UISetUp.h"

#include "cache/account.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "frame/phone.h"
#include "proto/login.h"

namespace {
void toggle(const char* setting) {
    GameUserDefault::setString(setting, GameUserDefault::isOpen(setting) ? "close" : "open");
}

void setHighPicSetting() { toggle("highPic"); }
void setHurtNumSetting() { toggle("hurtNum"); }

struct Switch {
    const char *widget, *setting;
    void (*toggle)();
    bool inReview = true;
    bool works() const { return inReview || !g_is_ios_check; }
};

constexpr Switch SWITCHES[] = {{"music", "music", GameUserDefault::setMusicSetting},
                               {"sound", "effect", GameUserDefault::setEffectSetting},
                               {"frame", "highPic", setHighPicSetting, false},
                               {"num", "hurtNum", setHurtNumSetting}};

void backToAccounts() {
    send(login::MSG_LOGIN_BACK_REQ{});
    g_manager->backLogin({{"switchAcount", true}});
    g_openDlgWithName("UILogin");
}
}  // namespace

void UISetUp::onInit() {
    for (const Switch& one : SWITCHES)
        nodes[{"CheckBox_", one.widget}].setTouchable(one.works()).onChecked([this, one](bool) {
            one.toggle();
            drawUI();
        });
    drawUI();
}

void UISetUp::drawUI() {
    for (const Switch& one : SWITCHES) {
        const bool on = GameUserDefault::isOpen(one.setting);
        if (one.works()) nodes[{"CheckBox_", one.widget}].setChecked(on);
        nodes[{"Text_", one.widget}].setText(on ? "开" : "关");
    }
}

void UISetUp::showService() { sdk_showService(); }

void UISetUp::swithFunc() {
    if (platform == Platform::Desktop) return backToAccounts();
    if (g_sdkChannelId == "95") {
        g_sdkValidated = false;
        return g_manager->backLogin({{"switchAcount", true}});
    }
    if (FAXINGNAME == "dorv") {
        sdk_UserLoginOut();
    } else if (FAXINGNAME != "taskoir" || !g_is_ios_check) {
        const bool hasUserCenter = FAXINGNAME == "morvella" || FAXINGNAME == "taskoir";
        return hasUserCenter ? sdk_showUserCenter() : sdk_UserLoginOut();
    }
    g_sdkValidated = false;
    backToAccounts();
}
SCREEN(UISetUp)
