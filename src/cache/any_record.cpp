#include "cache/any_record.h"

AnyRecord AnyRecord::withPrefix(const char* prefix) const {
    AnyRecord same = *this;
    same._prefix = prefix;
    return same;
}

const MessageType::Field* AnyRecord::field(Names names) const {
    const std::string_view prefix = _prefix;
    for (const std::string_view name : names)
        for (const MessageType::Field* one = _type->fields; one != _type->fields + _type->count; one++) {
            const std::string_view own = one->name;
            if (own.substr(0, prefix.size()) == prefix && own.substr(prefix.size()) == name) return one;
        }
    return nullptr;
}

bool AnyRecord::has(std::string_view name) const { return field({name}); }

int64_t AnyRecord::number(Names names) const {
    const MessageType::Field* found = field(names);
    if (found && found->kind == MessageType::Flag) return *static_cast<const bool*>(at(*found));
    return found && found->kind == MessageType::Number ? *static_cast<const int64_t*>(at(*found)) : 0;
}

std::string AnyRecord::text(Names names) const {
    const MessageType::Field* found = field(names);
    return found && found->kind == MessageType::Text ? *static_cast<const std::string*>(at(*found)) : "";
}

std::optional<AnyRecord> AnyRecord::part(Names names) const {
    const MessageType::Field* found = field(names);
    if (!found || found->kind != MessageType::Record) return std::nullopt;
    return AnyRecord(*found->record, at(*found));
}

std::vector<const void*> AnyRecord::records(Names names, const MessageType& type) const {
    const MessageType::Field* found = field(names);
    if (!found || found->record != &type) return {};
    if (found->kind == MessageType::Record) return {at(*found)};
    std::vector<const void*> all;
    while (const void* one = type.at(at(*found), all.size())) all.push_back(one);
    return all;
}
