#include "frame/value.h"

#include <algorithm>
#include <cmath>
#include <variant>

#include "frame/numbers.h"
#include "platform/words.h"

struct Value::Data {
    struct Object {
        std::shared_ptr<void> pointer;
        const void* type;
        mutable std::string name;  // the field under which it was read last, for reports
    };

    // in the order of Value::Kind
    std::variant<bool, int64_t, double, std::string, Function, std::vector<Value>, std::vector<Field>, Object> is;
    mutable uint64_t read = 0;  // a bit for each of the first 64 fields or items
    bool offered = false;

    void markRead(size_t index) const { read |= index < 64 ? uint64_t(1) << index : 0; }
    bool wasRead(size_t index) const { return offered || index >= 64 || read >> index & 1; }

    template <class Name>
    static const Value& named(const Value& found, const Name& name) {
        if (const Object* object = as<Object>(found)) object->name = Words(name).text;
        return found;
    }

    static void refuseObject(const Value& value, std::string_view wanted) {
        if (const Object* object = as<Object>(value))
            report({"the live object \"", object->name, "\" is read as ", wanted, ", which gives nothing"});
    }

    template <class T>
    static const T* as(const Value& value) {
        return value._data ? std::get_if<T>(&value._data->is) : nullptr;
    }
};

Value::Value(bool b) : _data(new Data{b}) {}
Value::Value(int n) : Value(int64_t(n)) {}
Value::Value(int64_t n) : _data(new Data{n}) {}
Value::Value(size_t n) : Value(int64_t(n)) {}
Value::Value(double n) : _data(new Data{n}) {}
Value::Value(const char* text) : Value(std::string(text)) {}
Value::Value(std::string_view text) : Value(std::string(text)) {}
Value::Value(std::string text) : _data(new Data{std::move(text)}) {}
Value::Value(Function function) : _data(new Data{std::move(function)}) {}

Value::Value(std::shared_ptr<void> object, const void* type) {
    if (object) _data.reset(new Data{Data::Object{std::move(object), type}});
}

Value::Value(std::initializer_list<Field> fields) : _data(new Data{std::vector<Field>(fields)}) {}

Value Value::record(std::vector<Field> fields) {
    Value made;
    made._data.reset(new Data{std::move(fields)});
    return made;
}

Value Value::list(std::vector<Value> items) {
    Value made;
    made._data.reset(new Data{std::move(items)});
    return made;
}

const std::vector<Value>& Value::items() const {
    const auto* items = Data::as<std::vector<Value>>(*this);
    if (items) _data->read = ~uint64_t(0);
    return orEmpty(items);
}

const std::vector<Value::Field>& Value::fields() const {
    const auto* fields = Data::as<std::vector<Field>>(*this);
    if (fields) _data->read = ~uint64_t(0);
    return orEmpty(fields);
}

size_t Value::size() const {
    return orEmpty(Data::as<std::vector<Value>>(*this)).size() + orEmpty(Data::as<std::vector<Field>>(*this)).size();
}

const Value& Value::operator[](std::string_view name) const {
    const auto& fields = orEmpty(Data::as<std::vector<Field>>(*this));
    for (size_t i = 0; i < fields.size(); i++)
        if (fields[i].name == name) {
            _data->markRead(i);
            return Data::named(fields[i].value, name);
        }
    return orEmpty<Value>(nullptr);
}

const Value& Value::operator[](int index) const {
    const auto& items = orEmpty(Data::as<std::vector<Value>>(*this));
    if (index < 0 || size_t(index) >= items.size()) return orEmpty<Value>(nullptr);
    _data->markRead(size_t(index));
    return Data::named(items[size_t(index)], index);
}

Value Value::offered() const {
    Value copy;
    if (_data) copy._data.reset(new Data{_data->is, 0, true});
    return copy;
}

std::string Value::unread() const {
    std::string names;
    const auto add = [&](const Words& name) { names += (names.empty() ? "" : ", ") + name.text; };
    const auto& fields = orEmpty(Data::as<std::vector<Field>>(*this));
    for (size_t i = 0; i < fields.size(); i++)
        if (fields[i].value && !_data->wasRead(i)) add(fields[i].name);
    const auto& items = orEmpty(Data::as<std::vector<Value>>(*this));
    for (size_t i = 0; i < items.size(); i++)
        if (items[i] && !_data->wasRead(i)) add({"[", i, "]"});
    return names;
}

bool Value::is(Kind kind) const { return _data && _data->is.index() == size_t(kind); }
bool Value::has(std::string_view name) const { return bool((*this)[name]); }

Value Value::with(std::string_view name, Value value) const {
    std::vector<Field> record = fields();
    const auto known = std::find_if(record.begin(), record.end(), [&](const Field& f) { return f.name == name; });
    if (known == record.end())
        record.push_back({std::string(name), std::move(value)});
    else
        known->value = std::move(value);
    const Value changed = Value::record(std::move(record));
    return _data && _data->offered ? changed.offered() : changed;
}

Value Value::with(Value item) const {
    std::vector<Value> longer = items();
    longer.push_back(std::move(item));
    return list(std::move(longer));
}

int64_t Value::toInt(int64_t missing) const {
    if (auto* number = Data::as<int64_t>(*this)) return *number;
    if (auto* yes = Data::as<bool>(*this)) return *yes;
    auto* real = Data::as<double>(*this);
    if (!real) Data::refuseObject(*this, "a number");
    return real && std::abs(*real) < 9e18 ? int64_t(*real) : missing;
}

bool Value::toBool() const { return toInt() != 0; }

double Value::toReal() const {
    auto* real = Data::as<double>(*this);
    return real ? *real : double(toInt());
}

std::string Value::toText() const {
    if (auto* number = Data::as<int64_t>(*this)) return std::to_string(*number);
    Data::refuseObject(*this, "a text");
    return orEmpty(Data::as<std::string>(*this));
}

void Value::call(const Value& argument) const {
    if (auto* function = Data::as<Function>(*this)) (*function)(argument);
}

std::shared_ptr<void> Value::toObject(const void* type) const {
    auto* object = Data::as<Data::Object>(*this);
    return object && object->type == type ? object->pointer : nullptr;
}

void Value::reportOtherType(SourcePlace place) { report({place.text(), ": to<T>() of a value that holds no T"}); }
