#pragma once
#include <initializer_list>
#include <optional>

#include "proto/message.h"

// Reads any message record by the names of its fields, because messages describe players, teams and battles in forty
// ways. It points into the record and must not outlive it. Given several names, it reads the first field that exists.
class AnyRecord {
public:
    using Names = std::initializer_list<std::string_view>;

    template <class Record>
    AnyRecord(const Record& record) : _type(&typeOf(&record)), _record(&record) {}
    AnyRecord withPrefix(const char* prefix) const;  // "atk_": `name` reads atk_name

    bool has(std::string_view name) const;
    int64_t number(Names) const;  // a flag reads as 1 or 0; 0 when there is none
    std::string text(Names) const;
    std::optional<AnyRecord> part(Names) const;  // a record inside it

    // The records of one type in a field, be it a list or a single one.
    template <class Record>
    std::vector<Record> all(Names names) const {
        std::vector<Record> found;
        for (const void* one : records(names, typeOf<Record>())) found.push_back(*static_cast<const Record*>(one));
        return found;
    }

private:
    const MessageType* _type;
    const void* _record;
    const char* _prefix = "";

    AnyRecord(const MessageType& type, const void* record) : _type(&type), _record(record) {}
    const MessageType::Field* field(Names) const;
    const void* at(const MessageType::Field& field) const { return static_cast<const char*>(_record) + field.offset; }
    std::vector<const void*> records(Names, const MessageType&) const;
};
