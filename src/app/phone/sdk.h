#pragma once
#include "frame/edition.h"
#include "frame/value.h"

// A second way to the phone, for a native layer that takes every request as one JSON text: {funName, data}. The client
// itself goes through frame/phone.h.
class sdk {
public:
    static sdk& getInstance();

    void sendToNative(const Value& request);  // a text is sent as it is
    void onNativeAnswer(const std::string& text);
    void share();
    void video();
    void copy(const std::string& text);

    void initDeviceInfo();
    const Value& getDeviceInfo() const { return _deviceInfo; }  // empty until the phone has sent it

    bool isAndroid() const { return platform == Platform::Android; }
    bool isIos() const { return platform == Platform::Ios; }
    bool isWindows() const { return platform == Platform::Desktop; }

private:
    Value _deviceInfo;
};
