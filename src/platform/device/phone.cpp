#include "platform/device/phone.h"

PhoneLayer* phoneLayer = nullptr;
void tellPhone(std::string_view method, const std::vector<std::string>& arguments) {
    if (phoneLayer) phoneLayer->call(method, arguments);
}
void g_sdk_uploadDatasByServer(const std::string& event) { tellPhone("sdk_uploadDatas", {event}); }
