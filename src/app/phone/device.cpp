#include "app/phone/device.h"

#include <algorithm>
#include <array>

#include "app/login/start.h"
#include "cache/ChapterCache.h"
#include "cache/ChatCahe.h"
#include "frame/frame.h"
#include "frame/phone.h"
#include "platform/device/sound.h"
#include "platform/widgets/notch.h"
#include "platform/widgets/stage.h"

using Version = std::array<int64_t, 3>;

static Version numbersOf(const std::string& version) {  // missing numbers are 0
    Version numbers{};
    const std::vector<std::string_view> parts = splitText(version, ".");
    for (size_t i = 0; i < std::min(parts.size(), numbers.size()); i++)
        numbers[i] = g_wholeNumber(parts[i]).value_or(0);
    return numbers;
}

void getIsLiuhaiping() {
    if (platform == Platform::Android)
        sdk_initBangs(g_getBigVersionId());
    else
        callPhone("getIsLiuhaiping");
}

void sdk_initBangs(const std::string& packageVersion) {
    constexpr Version LAST_WITHOUT_QUERY{1, 2, 13};
    if (numbersOf(packageVersion) <= LAST_WITHOUT_QUERY) return;
    const Value notched = callPhone("sdk_initBangs");
    if (!notched) return;
    isliuhaiping = notched.toBool();
    if (isliuhaiping) _bangsSize = callPhone("sdk_getBangsSize").toInt(_bangsSize);
    keepClearOfNotch();
}

void keepClearOfNotch() {
    if (!g_manager) return;
    constexpr float DESIGNED = 1280, MOST = 100;
    const float spare = g_manager->stage->size().height - DESIGNED;
    notchHeight = isliuhaiping ? std::clamp(float(sdk_getBangsSize()), 0.f, std::clamp(spare, 0.f, MOST)) : 0;
}

int64_t sdk_getBangsSize() {
    if (platform == Platform::Ios) return 79;
    return _bangsSize ? _bangsSize : 44;
}

void sdk_setDeviceKinds(const std::string& model) {
    static constexpr std::string_view OLD[] = {"iPhone 1G",        "iPhone 3G",     "iPhone 3GS", "iPhone 4",
                                               "Verizon iPhone 4", "iPhone 4S",     "iPhone 5",   "iPhone 5C",
                                               "iPhone 5S",        "iPhone 6 Plus", "iPhone 6",   "iPhone 6s",
                                               "iPhone 6s Plus",   "iPhone SE",     "iPhone 7"};
    if (model.find("iPhone") == model.npos || std::count(std::begin(OLD), std::end(OLD), model)) g_is_low_ios = true;
}

void sdk_pause_all_Sound() {
    sound->pause();
    if (ChatCahe.operator->()) ChatCahe->saveLocalChatInfo();  // the system may end a paused client without notice
    if (!g_manager || !g_manager->find("UIHook")) return;
    g_is_game_back_in = true;
    tell("UIHook.paseBgAciton");
}

void sdk_resumeAll_Sound() {
    sound->resume();
    g_is_game_back_in = false;  // even if the idle stage has closed meanwhile
    if (g_manager) tell("UIHook.gameBackIn");
}
