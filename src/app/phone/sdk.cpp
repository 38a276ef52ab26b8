#include "app/phone/sdk.h"

#include "frame/config.h"
#include "frame/phone.h"

sdk& sdk::getInstance() {
    static sdk instance;
    return instance;
}

void sdk::sendToNative(const Value& request) {
    const Value text = request.is(Value::Kind::Text) ? request : Value(tableToStr(request));
    const Value answer = [this](const Value& answered) { onNativeAnswer(answered.toText()); };
    const Value arguments = isIos() ? Value{{"data", text}, {"func", answer}} : Value::list({text, answer});
    if (!callPhone("sendToNative", arguments)) logLine("the phone has not taken a message");
}

void sdk::onNativeAnswer(const std::string& text) {
    if (!strToTable(text).is(Value::Kind::Record)) logLine("the phone has answered a message with no record");
}

void sdk::share() { sendToNative({{"funName", "share"}, {"data", Value::record({})}}); }
void sdk::video() { sendToNative({{"funName", "video"}, {"data", {{"videotype", "1"}}}}); }
void sdk::copy(const std::string& text) { sendToNative({{"funName", "copy"}, {"data", {{"text", text}}}}); }

void sdk::initDeviceInfo() {
    const Value told = callPhone("initDeviceInfo", isIos() ? Value{{"func", [] {}}} : Value());
    if (const Value info = strToTable(told.toText()))
        _deviceInfo = info;
    else
        logLine("the phone has told nothing of the device");
}
