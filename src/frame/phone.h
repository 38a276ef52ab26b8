#pragma once
#include <optional>

#include "frame/value.h"
#include "platform/words.h"

// The interface to the phone: the publisher's accounts, payments and reports, and a few services of the device. On the
// desktop these functions do nothing. docs/phones.md tells how to plug in a phone's native layer.

// One static method of the Android activity or of the iOS application controller.
struct PhoneCall {
    std::string method;
    Value arguments;                    // Android: a list. iOS: nothing, a record or a text
    std::optional<Value::Kind> result;  // type of the method's result, if the client reads it
    bool ofRootView = false;            // iOS: a method of the root view controller instead
};

struct PhoneLayer {
    virtual ~PhoneLayer() = default;
    // Never blocks: a result that takes time arrives through phoneCallback. Returns an empty Value if the call fails.
    virtual Value call(const PhoneCall&) = 0;
};

extern PhoneLayer* phoneLayer;  // null on the desktop

// Calls the method that does an operation on this platform and in this build, if there is one.
Value callPhone(std::string_view operation, const Value& argument = {});
// For Android: the fields as one text, with commas between them. Commas inside a field become full-width commas.
std::string commaRecord(std::initializer_list<Words> fields);

// The publisher's account.
void sdk_Init();
void sdk_UserLogin();
void sdk_UserLoginOut();
void sdk_showUserCenter();
void sdk_showFloatView();
void sdk_hideFloatView();

// Called while the client starts. The results arrive as callbacks.
void sdk_getChannelId();
void sdk_getObbPath();
void sdk_getIosDevice();

// Services of the device.
void sdk_copy(const std::string& text);
void sdk_openUrl(const std::string& url);     // nothing but http and https addresses
bool sdk_show_service(const Value& contact);  // {url, key, qq}; false: there is no address, or a dangerous one
void sdk_showService();                       // the publisher's own customer service
void sdk_share();
void sdk_restart();
bool sdk_is_in_wifi();  // false where the phone does not tell
