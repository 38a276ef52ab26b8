#include "frame/record_value.h"

#include <algorithm>

template <class T>
static Value listOf(const void* field) {
    const auto& all = *static_cast<const std::vector<T>*>(field);
    return all.empty() ? Value() : Value::list({all.begin(), all.end()});
}

static Value valueOf(const MessageType::Field& field, const void* held) {
    switch (field.kind) {
        case MessageType::Number: {
            // `unset` is INT64_MIN if the .proto file declares no default value. The default is 0 then.
            const int64_t number = *static_cast<const int64_t*>(held);
            return number == (field.unset == INT64_MIN ? 0 : field.unset) ? Value() : Value(number);
        }
        case MessageType::Flag:
            return *static_cast<const bool*>(held) ? Value(true) : Value();
        case MessageType::Text: {
            const auto& text = *static_cast<const std::string*>(held);
            return text.empty() ? Value() : Value(text);
        }
        case MessageType::Record:
            return recordToValue(*field.record, held);
        case MessageType::Numbers:
            return listOf<int64_t>(held);
        case MessageType::Texts:
            return listOf<std::string>(held);
        case MessageType::Records:
            break;
    }
    std::vector<Value> items;
    while (const void* record = field.record->at(held, items.size()))
        items.push_back(recordToValue(*field.record, record));
    return items.empty() ? Value() : Value::list(std::move(items));
}

static void read(const MessageType::Field& field, void* held, const Value& value) {
    constexpr size_t LONGEST = 200;
    switch (field.kind) {
        case MessageType::Number:
            if (value.is(Value::Kind::Int)) *static_cast<int64_t*>(held) = value.toInt();
            return;
        case MessageType::Flag:
            if (value.is(Value::Kind::Bool)) *static_cast<bool*>(held) = value.toBool();
            return;
        case MessageType::Text:
            if (value.is(Value::Kind::Text)) *static_cast<std::string*>(held) = value.toText();
            return;
        case MessageType::Record:
            return recordFromValue(*field.record, held, value);
        default:
            break;
    }
    const std::vector<Value>& items = value.items();
    for (size_t i = 0; i < std::min(items.size(), LONGEST); i++)
        if (field.kind == MessageType::Numbers)
            static_cast<std::vector<int64_t>*>(held)->push_back(items[i].toInt());
        else if (field.kind == MessageType::Texts)
            static_cast<std::vector<std::string>*>(held)->push_back(items[i].toText());
        else
            recordFromValue(*field.record, field.record->append(held), items[i]);
}

Value recordToValue(const MessageType& type, const void* record) {
    std::vector<Value::Field> fields;
    for (const MessageType::Field* field = type.fields; field != type.fields + type.count; field++)
        if (Value value = valueOf(*field, static_cast<const char*>(record) + field->offset))
            fields.push_back({field->name, std::move(value)});
    return Value::record(std::move(fields));
}

void recordFromValue(const MessageType& type, void* record, const Value& value) {
    for (const MessageType::Field* field = type.fields; field != type.fields + type.count; field++)
        read(*field, static_cast<char*>(record) + field->offset, value[field->name]);
}
