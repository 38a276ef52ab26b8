#pragma once
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// What a message consists of. The build writes one plain struct and one MessageType for every message of the .proto
// files; screens use the structs alone.
struct MessageType {
    enum Kind { Number, Flag, Text, Record, Numbers, Texts, Records };

    struct Field {
        int number;
        const char* name;
        Kind kind;
        size_t offset;
        const MessageType* record;
        int64_t unset;  // the default value in the .proto file; it isn't sent
    };

    const char* name;  // "shop.MSG_SHOP_SIMPLE_BUY_REQ"
    int id;            // its MSGID_, 0 for a record
    const Field* fields;
    size_t count, size;  // fields; bytes of the struct
    void* (*make)();
    void (*free)(void*);
    void* (*append)(void* vector);
    const void* (*at)(const void* vector, size_t index);  // null if the index is too large

    static const MessageType* find(int id);
};

template <class Message>
const MessageType& typeOf() {  // typeOf<mail::Mail>(); with a message at hand, typeOf(&message)
    return typeOf(static_cast<const Message*>(nullptr));
}

// The first member of every generated struct: only Mail{.id = 1} compiles, not Mail{1}, so that fields may be put in
// anywhere. It takes no space.
template <class Message>
struct FillByName {
    explicit FillByName() {}  // not constexpr, since clang 14 crashes on constants that have an empty member and a text
};

constexpr int64_t ERR_PLAYER_NO_EXIST = 1006;  // the account has no role on this server yet

std::string encode(const MessageType&, const void* message);  // writes all fields, even zeros
// False if the bytes aren't such a message or would take more than 64 MB. `message` is then partly filled.
bool decode(const MessageType&, std::string_view bytes, void* message);
std::string print(const MessageType&, const void* message);  // "MSG_SHOP_SIMPLE_BUY_REQ configid: 1007 num: 3"
int64_t returncode(const MessageType&, const void* message);
std::vector<int> messageIds();
