#pragma once
#include "app/phone/callbacks.h"
#include "cache/account.h"
#include "cache/player.h"
#include "client.h"
#include "frame/config.h"
#include "practice/fake_phone.h"

// A client on a fake phone.
struct OnPhone : Client {
    practice::FakePhone phone;

    OnPhone(Platform on, const char* build, const Value& answers = practice::FakePhone::shippedAnswers())
        : phone(answers) {
        platform = on;
        FAXINGNAME = build;
        useServer("http://127.0.0.1");
    }

    OnPhone& says(std::string_view callback, const std::string& text = "") {
        EXPECT_TRUE(phoneCallback(callback, text)) << callback;
        return *this;
    }

    static bool covered() { return g_manager->root.find("LoadingImg"); }
};

inline size_t timesIn(const std::string& text, const std::string& part) {
    size_t times = 0;
    for (size_t at = 0; (at = text.find(part, at)) != text.npos; at++) times++;
    return times;
}
