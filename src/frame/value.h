#pragma once
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/source_place.h"

// A record, a list, a text, a number, a function or a live object. The arguments of screens and the data on the device
// are Values. Reading never fails: if a value is missing or of another kind, you get the default. Values never change;
// `with` returns a changed copy.
class Value {
public:
    struct Field;
    Value() = default;
    Value(bool);
    Value(int);
    Value(int64_t);
    Value(size_t);
    Value(double);
    Value(const char*);
    Value(std::string);
    Value(std::string_view);
    Value(std::initializer_list<Field>);  // {{"buyid", ARENA_TICKET}, {"call", [this] { buy(); }}}
    static Value list(std::vector<Value> items);
    static Value record(std::vector<Field> fields);
    template <class T>
    Value(std::shared_ptr<T> object) : Value(std::shared_ptr<void>(std::move(object)), typeTag<T>()) {}
    template <class F, std::enable_if_t<std::is_invocable_v<F&>, int> = 0>
    Value(F function) : Value(Function([function](const Value&) { function(); })) {}
    template <class F, std::enable_if_t<std::is_invocable_v<F&, const Value&> && !std::is_invocable_v<F&>, int> = 0>
    Value(F function) : Value(Function(std::move(function))) {}

    bool has(std::string_view field) const;
    const Value& operator[](std::string_view field) const;
    const Value& operator[](int index) const;  // from 0
    size_t size() const;                       // of a list or a record
    const std::vector<Value>& items() const;   // of a list
    const std::vector<Field>& fields() const;  // of a record, in the order in which they were set
    explicit operator bool() const { return _data != nullptr; }

    Value with(std::string_view field, Value value) const;  // a record with this field
    Value with(Value item) const;                           // a list with one more item at its end

    enum class Kind { Bool, Int, Real, Text, Function, List, Record, Object };
    bool is(Kind) const;  // for code that stores or prints values
    bool toBool() const;
    int64_t toInt(int64_t missing = 0) const;
    double toReal() const;
    std::string toText() const;
    void call(const Value& argument = {}) const;  // does nothing when there is no function

    template <class T>
    bool holds() const {  // a live object of this type
        return toObject(typeTag<T>()) != nullptr;
    }

    // Never null: returns a new T if the value is empty or holds something else. The latter is reported.
    template <class T>
    std::shared_ptr<T> to(SourcePlace place = {}) const {
        if (auto object = toObject(typeTag<T>())) return std::static_pointer_cast<T>(object);
        if (_data) reportOtherType(place);
        return std::make_shared<T>();
    }

    // A record or a list remembers which of its fields or items were read: an argument that its screen has never read
    // is reported when the screen closes.
    void ignore(std::string_view field) const { (*this)[field]; }  // for an argument that this screen doesn't need
    void ignore(int index) const { (*this)[index]; }
    Value offered() const;       // a copy whose unread parts aren't reported, for a caller of different screens
    std::string unread() const;  // "from, level" or "[2]"; "" when everything was read

private:
    using Function = std::function<void(const Value&)>;
    struct Data;
    std::shared_ptr<const Data> _data;
    explicit Value(Function);
    Value(std::shared_ptr<void>, const void* type);
    std::shared_ptr<void> toObject(const void* type) const;
    static void reportOtherType(SourcePlace);

    template <class T>
    static const void* typeTag() {
        static const char tag = 0;
        return &tag;
    }
};

struct Value::Field {
    std::string name;
    Value value;
};

// Converts a value to JSON and back. Functions and live objects are lost. A text that isn't JSON gives an empty Value.
std::string tableToStr(const Value&);
Value strToTable(std::string_view text);
