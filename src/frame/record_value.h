#pragma once
#include "frame/value.h"
#include "proto/message.h"

// Converts a message record to a Value with the same field names, to store it on the device or to send it in a chat
// line. Fields with their default value are left out.
Value recordToValue(const MessageType&, const void* record);
// Fields that are missing or of another kind don't change. Of a list, the first 200 entries are read.
void recordFromValue(const MessageType&, void* record, const Value&);

template <class Record>
Value toValue(const Record& record) {
    return recordToValue(typeOf(&record), &record);
}

template <class Record>
Value toValue(const std::vector<Record>& records) {
    std::vector<Value> items;
    for (const Record& record : records) items.push_back(toValue(record));
    return Value::list(std::move(items));
}

template <class Record>
Record fromValue(const Value& value) {
    Record record;
    recordFromValue(typeOf(&record), &record, value);
    return record;
}

template <class Record>
std::vector<Record> listFromValue(const Value& list) {
    std::vector<Record> records;
    for (const Value& item : list.items()) records.push_back(fromValue<Record>(item));
    return records;
}
