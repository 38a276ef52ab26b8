#include "practice/fake_phone.h"

#include <utility>

#include "app/phone/callbacks.h"
#include "cache/phone_orders.h"
#include "frame/dlg_manager.h"
#include "frame/edition.h"
#include "frame/listener.h"
#include "frame/settings_file.h"
#include "platform/device/files.h"
#include "proto/recharge.h"

namespace practice {

FakePhone::FakePhone(const Value& answers) : _answers(answers) { phoneLayer = this; }
FakePhone::~FakePhone() { phoneLayer = nullptr; }
Value FakePhone::shippedAnswers() { return SettingsFile(g_getdecode("practice/phone.json")).content; }

void FakePhone::answer(std::string_view method, const Value& entry) {
    _replaced = _replaced.with(method, entry ? entry : Value::record({}));
}

Value FakePhone::entryOf(std::string_view method) const {
    const std::string system = platform == Platform::Android ? "android" : "ios";
    for (const Value& entries : {_replaced, _answers[system + " " + FAXINGNAME], _answers[system]})
        if (entries.has(method)) return entries[method];
    return {};
}

// No money goes anywhere: the practice game gives its own products away.
static void pay() {
    if (g_sdk_pay_args.recharId.rfind(practiceProduct, 0) == 0)
        send(recharge::MSG_RECHARGE_PRACTICE_PAY_REQ{.product = g_sdk_pay_args.recharId});
}

static void perform(const Value& entry) {
    if (entry["pays"].toBool()) pay();
    if (!entry.has("callback")) return;
    g_manager->after(entry["seconds"].toReal(), [entry] {
        const std::string name = entry["callback"].toText();
        if (!phoneCallback(name, entry["text"].toText()))
            report({"the fake phone calls ", name, ", which is no callback"});
    });
}

void FakePhone::start() { perform(entryOf("start")); }

Value FakePhone::call(const PhoneCall& call) {
    _calls.push_back(call);
    const Value entry = entryOf(call.method);
    perform(entry);
    return call.result ? entry["result"] : Value(true);
}

std::string FakePhone::heard() {
    std::string lines;
    for (const PhoneCall& call : std::exchange(_calls, {})) {
        const bool bare = call.arguments.size() == 0 && !call.arguments.is(Value::Kind::Text);
        lines += (lines.empty() ? "" : "\n") + call.method + (bare ? "" : " " + tableToStr(call.arguments));
    }
    return lines;
}
}  // namespace practice
