#include "frame/value.h"

#include <variant>
#include <vector>

struct Object {
    std::shared_ptr<void> pointer;
    const void* type;
};
struct Value::Data {
    std::variant<bool, int64_t, double, std::string, std::function<void()>, std::vector<Value>,
                 std::vector<std::pair<std::string, Value>>, Object>
        is;
};
static const Value none;

Value::Value(bool b) : data(new Data{b}) {}
Value::Value(int n) : Value(int64_t(n)) {}
Value::Value(int64_t n) : data(new Data{n}) {}
Value::Value(double n) : data(new Data{n}) {}
Value::Value(const char* text) : Value(std::string(text)) {}
Value::Value(std::function<void()> f) : data(new Data{std::move(f)}) {}
Value::Value(std::string text) : data(new Data{std::move(text)}) {}
Value::Value(std::shared_ptr<void> object, const void* type) : data(new Data{Object{std::move(object), type}}) {}
Value::Value(std::initializer_list<Field> fields) {
    std::vector<std::pair<std::string, Value>> record;
    for (const Field& field : fields) record.emplace_back(field.name, field.value);
    data.reset(new Data{std::move(record)});
}
Value Value::list(std::initializer_list<Value> items) {
    Value made;
    made.data.reset(new Data{std::vector<Value>(items)});
    return made;
}
#define AS(T) (data ? std::get_if<T>(&data->is) : nullptr)
const Value& Value::operator[](std::string_view name) const {
    if (auto* record = AS(decltype(std::vector<std::pair<std::string, Value>>())))
        for (auto& [key, value] : *record)
            if (key == name) return value;
    return none;
}
bool Value::has(std::string_view name) const { return (*this)[name].data != nullptr; }
const Value& Value::operator[](int index) const {
    auto* list = AS(std::vector<Value>);
    return list && index >= 0 && size_t(index) < list->size() ? (*list)[index] : none;
}
size_t Value::size() const {
    auto* list = AS(std::vector<Value>);
    return list ? list->size() : 0;
}
bool Value::toBool() const {
    auto* b = AS(bool);
    return b ? *b : toInt() != 0;
}
int64_t Value::toInt(int64_t missing) const {
    if (auto* n = AS(int64_t)) return *n;
    auto* real = AS(double);
    return real ? int64_t(*real) : missing;
}
void Value::call() const {
    if (auto* f = AS(std::function<void()>)) (*f)();
}
double Value::toReal() const {
    auto* real = AS(double);
    return real ? *real : double(toInt());
}
std::string Value::toText() const {
    if (auto* text = AS(std::string)) return *text;
    auto* n = AS(int64_t);
    return n ? std::to_string(*n) : "";
}
std::shared_ptr<void> Value::toObject(const void* type) const {
    auto* object = AS(Object);
    return object && object->type == type ? object->pointer : nullptr;
}
