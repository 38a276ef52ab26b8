#pragma once
#include <string>
#include <string_view>
#include <vector>

// The phone around the client: the publisher's accounts, payments and reports. The desktop has none, and everything
// that is told to it does nothing.
struct PhoneLayer {
    virtual ~PhoneLayer() = default;
    virtual void call(std::string_view method, const std::vector<std::string>& arguments) = 0;
};
extern PhoneLayer* phoneLayer;  // null on the desktop
void tellPhone(std::string_view method, const std::vector<std::string>& arguments = {});
// Counts an event for the publisher: "marriage". TAB_BuryingPoint lists them.
void g_sdk_uploadDatasByServer(const std::string& event);
