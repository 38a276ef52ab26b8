#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

#include "frame/settings_file.h"
#include "frame/value.h"
#include "platform/device/files.h"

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

namespace {
// Builds the value while the text is read. The time grows only with the length of the text.
class Reader : public nlohmann::json_sax<Json> {
public:
    Value whole;
    size_t wrongAt = 0;  // position of the error
    std::string wrong;   // the library's message about it

    bool null() override { return put({}); }
    bool boolean(bool yes) override { return put(yes); }
    bool number_integer(int64_t number) override { return put(number); }

    bool number_unsigned(uint64_t number) override {
        return put(number > INT64_MAX ? Value(double(number)) : Value(int64_t(number)));
    }

    bool number_float(double number, const std::string&) override { return put(number); }
    bool string(std::string& text) override { return put(std::move(text)); }
    bool binary(binary_t&) override { return false; }
    bool start_object(size_t) override { return begin(true); }
    bool start_array(size_t) override { return begin(false); }
    bool end_object() override { return end(); }
    bool end_array() override { return end(); }

    bool key(std::string& name) override {
        if (!_skipped) _open.back().name = std::move(name);
        return true;
    }

    bool parse_error(size_t at, const std::string&, const Json::exception& why) override {
        wrongAt = at;
        wrong = why.what();
        return false;
    }

private:
    static constexpr size_t DEEPEST = 64;  // what lies deeper is left out: the text may come from another player

    struct Unfinished {
        bool isRecord;
        std::vector<Value> items;
        std::vector<Value::Field> fields;
        std::map<std::string, size_t> places;  // index of each field by its name
        std::string name;                      // of the next field
    };

    std::vector<Unfinished> _open;
    size_t _skipped = 0;  // number of open lists and records that are left out

    bool begin(bool isRecord) {
        if (_open.size() < DEEPEST)
            _open.push_back({isRecord});
        else
            _skipped++;
        return true;
    }

    bool end() {
        if (_skipped) {
            _skipped--;
            return true;
        }
        Unfinished done = std::move(_open.back());
        _open.pop_back();
        return put(done.isRecord ? Value::record(std::move(done.fields)) : Value::list(std::move(done.items)));
    }

    bool put(Value value) {
        if (_skipped) return true;
        if (_open.empty()) {
            whole = std::move(value);
            return true;
        }
        Unfinished& in = _open.back();
        if (!in.isRecord) {
            in.items.push_back(std::move(value));
            return true;
        }
        const auto [place, isNew] = in.places.emplace(in.name, in.fields.size());
        if (isNew) in.fields.push_back({in.name, {}});
        in.fields[place->second].value = std::move(value);  // of two fields with one name, the later one counts
        return true;
    }
};
}  // namespace

std::string tableToStr(const Value& value) {
    return toJson(value).dump(-1, ' ', false, Json::error_handler_t::replace);
}

Value strToTable(std::string_view text) {
    Reader reader;
    return Json::sax_parse(text, &reader) ? reader.whole : Value();
}

// --- files -----------------------------------------------------------------------------------------------------------
static std::string placeIn(const std::string& name, const std::string& text, size_t at) {
    const auto end = text.begin() + ptrdiff_t(std::min(at, text.size()));
    return name + ":" + std::to_string(std::count(text.begin(), end, '\n') + 1);
}

SettingsFile::SettingsFile(const std::string& file) : _name(file), _text(file.empty() ? "" : contentOf(file)) {
    Reader reader;
    if (Json::sax_parse(_text, &reader)) {
        content = reader.whole;
        return;
    }
    if (_text.empty() && !file.empty()) report({file, " is missing or empty"});
    if (_text.empty()) return;
    const size_t reason = reader.wrong.find(": ");  // after the library's name for the error and the position
    report({placeIn(_name, _text, reader.wrongAt ? reader.wrongAt - 1 : 0), ": ",
            reason == std::string::npos ? reader.wrong : reader.wrong.substr(reason + 2)});
}

void SettingsFile::complain(std::initializer_list<std::string_view> keys, const Words& what) const {
    size_t at = 0;
    for (const std::string_view key : keys) at = std::min(_text.find("\"" + std::string(key) + "\"", at), _text.size());
    report({placeIn(_name, _text, at), ": ", what});
}
