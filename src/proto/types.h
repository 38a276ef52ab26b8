#pragma once
#include "proto/message.h"

// What the generated sources share.
template <class T>
MessageType messageType(const char* name, int id, const MessageType::Field* fields, size_t count) {
    return {name,
            id,
            fields,
            count,
            sizeof(T),
            [] { return static_cast<void*>(new T); },
            [](void* message) { delete static_cast<T*>(message); },
            nullptr,
            nullptr};
}

template <class T>
MessageType recordType(const char* name, int id, const MessageType::Field* fields, size_t count) {
    return {name,
            id,
            fields,
            count,
            sizeof(T),
            nullptr,
            nullptr,
            [](void* list) { return static_cast<void*>(&static_cast<std::vector<T>*>(list)->emplace_back()); },
            [](const void* list, size_t index) {
                auto& all = *static_cast<const std::vector<T>*>(list);
                return static_cast<const void*>(index < all.size() ? &all[index] : nullptr);
            }};
}

struct KnownMessage {
    KnownMessage(int id, const MessageType* (*type)());
};
