#include "frame/value.h"

#include <algorithm>
#include <cmath>
#include <variant>

struct Value::Data {
    struct Object {
        std::shared_ptr<void> pointer;
        const void* type;
    };
    // in the order of Value::Kind
    std::variant<bool, int64_t, double, std::string, Function, std::vector<Value>, std::vector<Field>, Object> is;

    template <class T>
    static const T* as(const Value& value) {
        return value.data ? std::get_if<T>(&value.data->is) : nullptr;
    }
};
template <class T>
static const T& emptyOr(const T* found) {
    static const T none{};
    return found ? *found : none;
}

Value::Value(bool b) : data(new Data{b}) {}
Value::Value(int n) : Value(int64_t(n)) {}
Value::Value(int64_t n) : data(new Data{n}) {}
Value::Value(size_t n) : Value(int64_t(n)) {}
Value::Value(double n) : data(new Data{n}) {}
Value::Value(const char* text) : Value(std::string(text)) {}
Value::Value(std::string_view text) : Value(std::string(text)) {}
Value::Value(std::string text) : data(new Data{std::move(text)}) {}
Value::Value(Function function) : data(new Data{std::move(function)}) {}
Value::Value(std::shared_ptr<void> object, const void* type) {
    if (object) data.reset(new Data{Data::Object{std::move(object), type}});
}
Value::Value(std::initializer_list<Field> fields) : data(new Data{std::vector<Field>(fields)}) {}
Value Value::record(std::vector<Field> fields) {
    Value made;
    made.data.reset(new Data{std::move(fields)});
    return made;
}
Value Value::list(std::vector<Value> items) {
    Value made;
    made.data.reset(new Data{std::move(items)});
    return made;
}

const std::vector<Value>& Value::items() const { return emptyOr(Data::as<std::vector<Value>>(*this)); }
const std::vector<Value::Field>& Value::fields() const { return emptyOr(Data::as<std::vector<Field>>(*this)); }
size_t Value::size() const { return items().size() + fields().size(); }
const Value& Value::operator[](std::string_view name) const {
    for (const Field& field : fields())
        if (field.name == name) return field.value;
    return emptyOr<Value>(nullptr);
}
const Value& Value::operator[](int index) const {
    return index >= 0 && size_t(index) < items().size() ? items()[size_t(index)] : emptyOr<Value>(nullptr);
}
bool Value::is(Kind kind) const { return data && data->is.index() == size_t(kind); }
bool Value::has(std::string_view name) const { return bool((*this)[name]); }
Value Value::with(std::string_view name, Value value) const {
    std::vector<Field> record = fields();
    const auto known = std::find_if(record.begin(), record.end(), [&](const Field& f) { return f.name == name; });
    if (known == record.end())
        record.push_back({std::string(name), std::move(value)});
    else
        known->value = std::move(value);
    return Value::record(std::move(record));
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
    return real && std::abs(*real) < 9e18 ? int64_t(*real) : missing;
}
bool Value::toBool() const { return toInt() != 0; }
double Value::toReal() const {
    auto* real = Data::as<double>(*this);
    return real ? *real : double(toInt());
}
std::string Value::toText() const {
    if (auto* number = Data::as<int64_t>(*this)) return std::to_string(*number);
    return emptyOr(Data::as<std::string>(*this));
}
void Value::call(const Value& argument) const {
    if (auto* function = Data::as<Function>(*this)) (*function)(argument);
}
std::shared_ptr<void> Value::toObject(const void* type) const {
    auto* object = Data::as<Data::Object>(*this);
    return object && object->type == type ? object->pointer : nullptr;
}
