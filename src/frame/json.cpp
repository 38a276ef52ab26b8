#include <nlohmann/json.hpp>

#include "frame/value.h"

using Json = nlohmann::ordered_json;

static Json toJson(const Value& value) {
    if (value.is(Value::Kind::Bool)) return value.toBool();
    if (value.is(Value::Kind::Int)) return value.toInt();
    if (value.is(Value::Kind::Real)) return value.toReal();
    if (value.is(Value::Kind::Text)) return value.toText();
    if (value.is(Value::Kind::List)) {
        Json list = Json::array();
        for (const Value& item : value.items()) list.push_back(toJson(item));
        return list;
    }
    if (value.is(Value::Kind::Record)) {
        Json record = Json::object();
        for (const Value::Field& field : value.fields()) record[field.name] = toJson(field.value);
        return record;
    }
    return nullptr;
}
static Value fromJson(const Json& json) {
    if (json.is_boolean()) return json.get<bool>();
    if (json.is_number_unsigned() && json.get<uint64_t>() > INT64_MAX) return json.get<double>();
    if (json.is_number_integer()) return json.get<int64_t>();
    if (json.is_number()) return json.get<double>();
    if (json.is_string()) return json.get<std::string>();
    if (json.is_array()) {
        std::vector<Value> items;
        for (const Json& item : json) items.push_back(fromJson(item));
        return Value::list(std::move(items));
    }
    if (!json.is_object()) return {};
    std::vector<Value::Field> fields;
    for (const auto& [name, value] : json.items()) fields.push_back({name, fromJson(value)});
    return Value::record(std::move(fields));
}

std::string tableToStr(const Value& value) {
    return toJson(value).dump(-1, ' ', false, Json::error_handler_t::replace);
}
Value strToTable(std::string_view text) {
    constexpr int DEEPEST = 64;  // what lies deeper is left out: the text may come from another player
    return fromJson(Json::parse(
        text, [](int depth, Json::parse_event_t, Json&) { return depth < DEEPEST; }, false));
}
