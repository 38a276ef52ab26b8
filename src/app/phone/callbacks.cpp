#include "app/phone/callbacks.h"

#include "app/login/start.h"
#include "app/phone/device.h"
#include "app/phone/publisher_login.h"
#include "cache/Payments.h"
#include "cache/UserDataCache.h"
#include "cache/phone_orders.h"
#include "cache/phone_reports.h"
#include "frame/frame.h"
#include "frame/network.h"
#include "frame/state.h"
#include "platform/schedule.h"
#include "proto/player.h"

namespace {
using Text = const std::string&;

struct Callback {
    std::string_view name;
    Platform platform;
    void (*run)(Text);
    bool needsScreens = true;  // it is dropped while there is no g_manager
};

void noteNotch(bool notched) {
    isliuhaiping |= notched;
    keepClearOfNotch();
}

template <void (*run)()>
void plain(Text) {
    run();
}

void ignore(Text) {}
void liftScreens(float height) { g_manager->root.setPosition(0, height); }

// After a change of networks, the old connection may be dead without any notice. An answer shows that it works.
struct LifeSign : Listener {
    int64_t heard = 0;

    LifeSign() {
        onAny([this](const player::MSG_PLAYER_ONLINE_TIME_RESP&) { heard++; });
    }
};

Module<LifeSign> Line;

void networkChanged() {
    constexpr double PATIENCE = 5;
    NetWorkManager::sharedInstance().reConnect();
    if (wayIn.at != Way::Playing) return;  // during a login the connection is watched already
    send(player::MSG_PLAYER_ONLINE_TIME_REQ{});
    g_manager->after(PATIENCE, [before = Line->heard, step = wayIn.steps] {
        if (Line->heard == before && wayIn.steps == step) NetWorkManager::sharedInstance().reConnect(true);
    });
}

void saveProfile(Text) {
    if (UserDataCache.operator->() && UserDataCache->isLoaded()) UserDataCache->save();
}

constexpr Platform ANDROID = Platform::Android, IOS = Platform::Ios;
constexpr Callback CALLBACKS[] = {
    // The account.
    {"sdk_UserLoginResult", ANDROID, sdk_UserLoginResult},
    {"gameLoginBack", IOS, gameLoginBack},
    {"sdk_loginAppBack", IOS, sdk_loginAppBack},
    {"sdk_UserLoginOutLoginSuccess", ANDROID, plain<sdk_LoginAppOut>},
    {"sdk_LoginAppOut", IOS, plain<sdk_LoginAppOut>},
    {"sdk_UserChangeLogin", ANDROID, ignore},
    {"sdk_UserChangeLogin", IOS, ignore},

    // The start.
    {"sdk_begin_game", ANDROID, plain<sdk_begin_game>},
    {"sdk_initResult", ANDROID, ignore},
    {"sdk_setObbPath", ANDROID, sdk_setObbPath},
    {"sdk_setChannelId", ANDROID, sdk_setChannelId, false},
    {"sdk_setChannelId", IOS, ignore},
    {"setIsLiuhaiping", ANDROID, ignore},
    {"setIPhoneAutoHeight", IOS, [](Text answer) { noteNotch(answer == "tooHigh"); }, false},
    {"setNeedAutoLiuhai", IOS, [](Text answer) { noteNotch(answer == "liuhaiping"); }, false},
    {"sdk_setDeviceKinds", IOS, sdk_setDeviceKinds, false},
    {"sdk_setIPhoneDeviceType", IOS, sdk_setDeviceKinds, false},

    // What happens around the client.
    {"sdk_reLogin", ANDROID, [](Text) { NetWorkManager::sharedInstance().reConnect(true); }},
    {"sdk_networkstatus", ANDROID, plain<networkChanged>},
    {"sdk_KeyBoardShow", ANDROID, [](Text) { liftScreens(300); }},
    {"sdk_KeyBoardHide", ANDROID, [](Text) { liftScreens(0); }},
    {"sdk_pause_all_Sound", ANDROID, plain<sdk_pause_all_Sound>, false},
    {"sdk_resumeAll_Sound", ANDROID, plain<sdk_resumeAll_Sound>, false},
    {"sdk_save_userdata", ANDROID, saveProfile},
    {"sdk_show_no_qq", ANDROID, [](Text) { g_showTipsById(2222 /*请先安装对应的应用*/); }},
    {"sdk_videoResult", ANDROID, ignore},

    // A purchase. What was bought comes from the game server, whatever the phone says.
    {"sdk_getAndroidIP", ANDROID, [](Text ip) { orderFrom(ip); }},
    {"sdk_setIp", IOS, [](Text ip) { orderFrom(ip); }},
    {"setDeviceIp", IOS, [](Text ip) { orderFrom(ip, true); }},
    {"sdk_Success", IOS, ignore},
    {"sdk_Fail", IOS, [](Text) { Payments->fail(); }},
    {"sdk_MisOk", ANDROID, plain<reportPurchase>},
    {"sdk_purchasePaid", IOS, plain<reportPurchase>},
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
