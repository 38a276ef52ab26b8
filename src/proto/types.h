#pragma once
#include "proto/message.h"
// What the generated sources share.
template <class T>
MessageType messageType(const char* name, int id, const MessageType::Field* fields, size_t count) {
    return {name,    id,     fields, count, [] { return (void*)new T; }, [](void* m) { delete static_cast<T*>(m); },
            nullptr, nullptr};
}
template <class T>
MessageType recordType(const char* name, int id, const MessageType::Field* fields, size_t count) {
    return {name,
            id,
            fields,
            count,
            nullptr,
            nullptr,
            [](void* list) { return (void*)&static_cast<std::vector<T>*>(list)->emplace_back(); },
            [](const void* list, size_t i) {
                auto& all = *static_cast<const std::vector<T>*>(list);
                return (const void*)(i < all.size() ? &all[i] : nullptr);
            }};
}
struct KnownMessage {
    KnownMessage(int id, const MessageType* (*type)());
};
