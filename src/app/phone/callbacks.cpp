#include "app/phone/callbacks.h"

#include "app/login/start.h"
#include "app/phone/device.h"
#include "app/phone/publisher_login.h"
#include "cache/UserDataCache.h"
#include "cache/phone_orders.h"
#include "cache/phone_reports.h"
#include "frame/frame.h"
#include "frame/network.h"
#include "platform/schedule.h"

namespace {
using Text = const std::string&;
struct Callback {
    std::string_view name;
    Platform platform;
    void (*run)(Text);
    bool needsScreens = true;  // it is dropped while there is no g_manager
};

template <void (*run)()>
void plain(Text) {
    run();
}
void ignore(Text) {}
void liftScreens(float height) { g_manager->root.setPosition(0, height); }
void saveProfile(Text) {
    if (UserDataCache.operator->() && UserDataCache->isLoaded()) UserDataCache->save();
}

constexpr Platform Android = Platform::Android, Ios = Platform::Ios;
constexpr Callback CALLBACKS[] = {
    // The account.
    {"sdk_UserLoginResult", Android, sdk_UserLoginResult},
    {"gameLoginBack", Ios, gameLoginBack},
    {"sdk_loginAppBack", Ios, sdk_loginAppBack},
    {"sdk_UserLoginOutLoginSuccess", Android, plain<sdk_LoginAppOut>},
    {"sdk_LoginAppOut", Ios, plain<sdk_LoginAppOut>},
    {"sdk_UserChangeLogin", Android, ignore},
    {"sdk_UserChangeLogin", Ios, ignore},

    // The start.
    {"sdk_begin_game", Android, plain<sdk_begin_game>},
    {"sdk_initResult", Android, ignore},
    {"sdk_setObbPath", Android, sdk_setObbPath},
    {"sdk_setChannelId", Android, sdk_setChannelId, false},
    {"sdk_setChannelId", Ios, ignore},
    {"setIsLiuhaiping", Android, ignore},
    {"setIPhoneAutoHeight", Ios, [](Text answer) { isliuhaiping |= answer == "tooHigh"; }, false},
    {"setNeedAutoLiuhai", Ios, [](Text answer) { isliuhaiping |= answer == "liuhaiping"; }, false},
    {"sdk_setDeviceKinds", Ios, sdk_setDeviceKinds, false},
    {"sdk_setIPhoneDeviceType", Ios, sdk_setDeviceKinds, false},

    // What happens around the client.
    {"sdk_reLogin", Android, [](Text) { NetWorkManager::sharedInstance().reConnect(true); }},
    {"sdk_networkstatus", Android, [](Text) { NetWorkManager::sharedInstance().reConnect(); }},
    {"sdk_KeyBoardShow", Android, [](Text) { liftScreens(300); }},
    {"sdk_KeyBoardHide", Android, [](Text) { liftScreens(0); }},
    {"sdk_pause_all_Sound", Android, plain<sdk_pause_all_Sound>, false},
    {"sdk_resumeAll_Sound", Android, plain<sdk_resumeAll_Sound>, false},
    {"sdk_save_userdata", Android, saveProfile},
    {"sdk_show_no_qq", Android, [](Text) { g_showTipsById(2222); }},
    {"sdk_videoResult", Android, ignore},

    // A purchase. What was bought comes from the game server, whatever the phone says.
    {"sdk_getAndroidIP", Android, [](Text ip) { orderFrom(ip); }},
    {"sdk_setIp", Ios, [](Text ip) { orderFrom(ip); }},
    {"setDeviceIp", Ios, [](Text ip) { orderFrom(ip, true); }},
    {"sdk_Success", Ios, ignore},
    {"sdk_Fail", Ios, ignore},
    {"sdk_MisOk", Android, plain<reportPurchase>},
    {"sdk_purchasePaid", Ios, plain<reportPurchase>},
};
}  // namespace

bool phoneCallback(std::string_view name, const std::string& text) {
    for (const Callback& callback : CALLBACKS) {
        if (callback.name != name || callback.platform != platform) continue;
        if (g_manager || !callback.needsScreens) guarded([&] { callback.run(text); }, std::string(name));
        return true;
    }
    return false;
}
