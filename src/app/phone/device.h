#pragma once
#include <cstdint>
#include <string>

// What the phone has told of the device.
inline bool isliuhaiping = false;  // its screen has a notch
inline int64_t _bangsSize = 0;     // height of the notch, on Android
inline bool g_is_low_ios = false;  // an old iPhone, or none at all

void getIsLiuhaiping();
void sdk_initBangs(const std::string& packageVersion);  // Android; old packages cannot be asked
int64_t sdk_getBangsSize();
void keepClearOfNotch();  // called when the phone has reported a notch
void sdk_setDeviceKinds(const std::string& model);

// The client leaves the foreground, and comes back.
void sdk_pause_all_Sound();
void sdk_resumeAll_Sound();
