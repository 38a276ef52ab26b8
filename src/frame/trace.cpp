#include "frame/trace.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <memory>

#include "frame/record_value.h"

bool tracing = false;

static bool isSecret(std::string_view field) {
    constexpr std::string_view SECRETS[] = {"passwd", "token", "idcard", "cdk"};
    return std::find(std::begin(SECRETS), std::end(SECRETS), field) != std::end(SECRETS);
}

static std::string written(const Value& value) {
    std::string text;
    const auto add = [&text](const std::string& part) { text += (text.empty() ? "" : ", ") + part; };
    if (value.is(Value::Kind::List)) {
        for (const Value& item : value.items()) add(written(item));
        return "[" + text + "]";
    }
    if (!value.is(Value::Kind::Record)) return tableToStr(value);
    for (const auto& [name, held] : value.fields())
        if (const std::string shown = isSecret(name) ? "\"…\"" : written(held); shown != "{}")
            add('"' + name + "\": " + shown);
    return "{" + text + "}";
}

void trace(char way, uint32_t id, std::string_view body) {
    const MessageType* const type = tracing ? MessageType::find(int(id)) : nullptr;
    if (!type) return;
    const std::unique_ptr<void, void (*)(void*)> message(type->make(), type->free);
    if (!decode(*type, body, message.get())) return;  // the receiver reports this
    const std::string fields = written(recordToValue(*type, message.get()));
    printf("%c %s%s\n", way, strchr(type->name, '.') + 1, fields == "{}" ? "" : (" " + fields).c_str());
    fflush(stdout);
}
