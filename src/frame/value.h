#pragma once
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>

// What a screen is opened with: a record, a list, a text, a number, a function or a live object. Reading never fails:
// what is missing or of another kind reads as the default.
class Value {
public:
    struct Field;
    Value() = default;
    Value(bool);
    Value(int);
    Value(int64_t);
    Value(double);
    Value(const char*);
    Value(std::string);
    Value(std::function<void()>);
    Value(std::initializer_list<Field>);  // {{"buyid", 1007}, {"canbuynum", 5}}
    static Value list(std::initializer_list<Value>);
    template <class T>
    Value(std::shared_ptr<T> object) : Value(std::shared_ptr<void>(object), typeTag<T>()) {}

    bool has(std::string_view field) const;
    const Value& operator[](std::string_view field) const;
    const Value& operator[](int index) const;  // from 0
    size_t size() const;

    bool toBool() const;
    int64_t toInt(int64_t missing = 0) const;
    double toReal() const;
    std::string toText() const;
    void call() const;  // does nothing when there is no function
    template <class T>
    std::shared_ptr<T> to() const {  // never null: a new T when there is none
        auto object = std::static_pointer_cast<T>(toObject(typeTag<T>()));
        return object ? object : std::make_shared<T>();
    }

private:
    struct Data;
    std::shared_ptr<const Data> data;
    Value(std::shared_ptr<void>, const void* type);
    std::shared_ptr<void> toObject(const void* type) const;
    template <class T>
    static const void* typeTag() {
        static const char tag = 0;
        return &tag;
    }
};
struct Value::Field {
    const char* name;
    Value value;
};
