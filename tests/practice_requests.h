#pragma once
#include <cstring>
#include <functional>
#include <memory>

#include "practice/answers.h"
#include "practice/rules.h"
#include "proto/message.h"

// Whether the practice game answers this request. It needn't know those that no screen sends.
inline bool isServed(int request) {
    return practice::Handler::find(request) || practice::Answers::of("practice/data")->hasEntry(request);
}

// All requests that a role can send after the login.
inline std::vector<const MessageType*> requestsInTheScene() {
    std::vector<const MessageType*> all;
    for (int id : messageIds())
        if (id < 10000 && isServed(id) && strncmp(MessageType::find(id)->name, "login.", 6) != 0)
            all.push_back(MessageType::find(id));
    return all;
}

// Sets all number fields, with one call of `next` per field. Lists get `entries` equal entries, but lists inside of
// their records only one.
inline void fillNumbers(const MessageType& type, void* message, const std::function<int64_t()>& next, size_t entries) {
    for (const MessageType::Field* field = type.fields; field != type.fields + type.count; field++) {
        void* const place = static_cast<char*>(message) + field->offset;
        if (field->kind == MessageType::Number) *static_cast<int64_t*>(place) = next();
        if (field->kind == MessageType::Numbers) static_cast<std::vector<int64_t>*>(place)->assign(entries, next());
        if (field->kind == MessageType::Record) fillNumbers(*field->record, place, next, entries);
        if (field->kind != MessageType::Records) continue;
        void* const first = field->record->append(place);
        fillNumbers(*field->record, first, next, 1);
        const std::string bytes = encode(*field->record, first);
        for (size_t i = 1; i < entries; i++) decode(*field->record, bytes, field->record->append(place));
    }
}

inline std::string filledRequest(const MessageType& type, const std::function<int64_t()>& next, size_t entries = 1) {
    const std::unique_ptr<void, void (*)(void*)> request(type.make(), type.free);
    fillNumbers(type, request.get(), next, entries);
    return encode(type, request.get());
}
