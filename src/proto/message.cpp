#include "proto/message.h"

#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/wire_format_lite.h>

#include <cstring>
#include <map>

#include "proto/types.h"

using google::protobuf::internal::WireFormatLite;
using google::protobuf::io::CodedInputStream;

template <class T>
static T& at(void* message, size_t offset) {
    return *reinterpret_cast<T*>(static_cast<char*>(message) + offset);
}
template <class T>
static const T& at(const void* message, size_t offset) {
    return at<T>(const_cast<void*>(message), offset);
}

namespace {
// Writes all into one buffer: the length of a record goes before it once it is there.
class Writer {
    static constexpr size_t MOST = 20;  // bytes of two numbers
    std::vector<char>& buffer;
    size_t size = 0;

    char* room(size_t more) {
        if (buffer.size() - size < more) buffer.resize(2 * buffer.size() + more);
        return &buffer[size];
    }
    static char* add(char* to, uint64_t number) {
        for (; number >= 128; number >>= 7) *to++ = char(number | 128);
        *to++ = char(number);
        return to;
    }
    void number(int field, int64_t value) {
        char* const to = room(MOST);
        const uint32_t tag = WireFormatLite::MakeTag(field, WireFormatLite::WIRETYPE_VARINT);
        size += size_t(add(add(to, tag), uint64_t(value)) - to);
    }
    static size_t head(int field, size_t length, char* to) {
        const uint32_t tag = WireFormatLite::MakeTag(field, WireFormatLite::WIRETYPE_LENGTH_DELIMITED);
        return size_t(add(add(to, tag), length) - to);
    }
    void text(int field, const std::string& text) {
        size += head(field, text.size(), room(MOST));
        text.copy(room(text.size() + 1), text.size());
        size += text.size();
    }
    void record(int field, const MessageType& type, const void* message) {
        const size_t start = size;
        write(type, message);
        char before[MOST];
        const size_t length = size - start, more = head(field, length, before);
        room(more);
        char* const begin = buffer.data() + start;
        memmove(begin + more, begin, length);
        memcpy(begin, before, more);
        size += more;
    }

public:
    explicit Writer(std::vector<char>& buffer) : buffer(buffer) {}
    std::string written() const { return {buffer.data(), size}; }
    void write(const MessageType& type, const void* message) {
        for (const MessageType::Field* field = type.fields; field != type.fields + type.count; field++) {
            const char* const value = &at<char>(message, field->offset);
            switch (field->kind) {
                case MessageType::Number:
                    if (at<int64_t>(value, 0) != field->unset) number(field->number, at<int64_t>(value, 0));
                    break;
                case MessageType::Flag:
                    number(field->number, at<bool>(value, 0));
                    break;
                case MessageType::Text:
                    text(field->number, at<std::string>(value, 0));
                    break;
                case MessageType::Record:
                    record(field->number, *field->record, value);
                    break;
                case MessageType::Numbers:
                    for (int64_t each : at<std::vector<int64_t>>(value, 0)) number(field->number, each);
                    break;
                case MessageType::Texts:
                    for (auto& each : at<std::vector<std::string>>(value, 0)) text(field->number, each);
                    break;
                case MessageType::Records:
                    for (size_t i = 0; const void* each = field->record->at(value, i); i++)
                        record(field->number, *field->record, each);
            }
        }
    }
};
}  // namespace
std::string encode(const MessageType& type, const void* message) {
    static thread_local std::vector<char> buffer(1 << 10);  // grows to the longest message
    Writer writer(buffer);
    writer.write(type, message);
    return writer.written();
}

namespace {
// Two bytes can stand for an empty record of a kilobyte: what a message takes in memory is counted while it is read.
class Reader {
    CodedInputStream in;
    size_t room = size_t(64) << 20;

    bool take(size_t bytes) {
        if (bytes > room) return false;
        room -= bytes;
        return true;
    }
    static const MessageType::Field* find(const MessageType& type, size_t number) {
        if (number - 1 < type.count && type.fields[number - 1].number == int(number)) return type.fields + number - 1;
        for (const MessageType::Field* field = type.fields; field != type.fields + type.count; field++)
            if (field->number == int(number)) return field;
        return nullptr;
    }
    bool number(const MessageType::Field& field, void* to) {
        uint64_t value;
        if (!in.ReadVarint64(&value)) return false;
        if (int64_t(value) == INT64_MIN) value++;  // the one number that cannot be negated, or divided by -1
        if (field.kind == MessageType::Flag) {
            at<bool>(to, 0) = value != 0;
        } else if (field.kind == MessageType::Number) {
            at<int64_t>(to, 0) = int64_t(value);
        } else {
            if (!take(sizeof value)) return false;
            at<std::vector<int64_t>>(to, 0).push_back(int64_t(value));
        }
        return true;
    }
    bool text(std::string& to, int length) { return take(size_t(length)) && in.ReadString(&to, length); }
    bool record(const MessageType::Field& field, void* to) {
        if (field.kind == MessageType::Record) return read(*field.record, to);
        return take(field.record->size) && read(*field.record, field.record->append(to));
    }
    bool inLength(const MessageType::Field& field, void* to) {  // a text, a record or packed numbers
        uint32_t length;
        if (!in.ReadVarint32(&length) || length > uint32_t(in.BytesUntilLimit())) return false;
        if (field.kind == MessageType::Text) return text(at<std::string>(to, 0), int(length));
        if (field.kind == MessageType::Texts)
            return take(sizeof(std::string)) && text(at<std::vector<std::string>>(to, 0).emplace_back(), int(length));
        const auto limit = in.PushLimit(int(length));
        if (field.record) {
            if (!record(field, to)) return false;
        } else {
            while (in.BytesUntilLimit() > 0)
                if (!number(field, to)) return false;
        }
        in.PopLimit(limit);
        return true;
    }

public:
    explicit Reader(std::string_view bytes) : in(reinterpret_cast<const uint8_t*>(bytes.data()), int(bytes.size())) {
        in.PushLimit(int(bytes.size()));
    }
    bool read(const MessageType& type, void* message) {
        while (const uint32_t tag = in.ReadTag()) {
            const auto wire = WireFormatLite::GetTagWireType(tag);
            const MessageType::Field* const field = find(type, size_t(WireFormatLite::GetTagFieldNumber(tag)));
            void* const to = field ? &at<char>(message, field->offset) : nullptr;
            const bool numbers =
                field && !field->record && field->kind != MessageType::Text && field->kind != MessageType::Texts;
            if (numbers && wire == WireFormatLite::WIRETYPE_VARINT) {
                if (!number(*field, to)) return false;
            } else if (field && wire == WireFormatLite::WIRETYPE_LENGTH_DELIMITED &&
                       (!numbers || field->kind == MessageType::Numbers)) {
                if (!inLength(*field, to)) return false;
            } else if (!WireFormatLite::SkipField(&in, tag)) {
                return false;
            }
        }
        return in.ConsumedEntireMessage();
    }
};
}  // namespace
bool decode(const MessageType& type, std::string_view bytes, void* message) {
    return bytes.size() < INT32_MAX && Reader(bytes).read(type, message);
}

static void show(const MessageType& type, const void* message, std::string& out) {
    for (const MessageType::Field* field = type.fields; field != type.fields + type.count; field++) {
        const char* const value = &at<char>(message, field->offset);
        const auto add = [&](const std::string& text) { out += " " + std::string(field->name) + text; };
        const auto record = [&](const void* inner) {
            std::string text;
            show(*field->record, inner, text);
            return " {" + text + " }";
        };
        switch (field->kind) {
            case MessageType::Number:
                if (const int64_t number = at<int64_t>(value, 0); number && number != field->unset)
                    add(": " + std::to_string(number));
                break;
            case MessageType::Flag:
                if (at<bool>(value, 0)) add(": true");
                break;
            case MessageType::Text:
                if (!at<std::string>(value, 0).empty()) add(": \"" + at<std::string>(value, 0) + '"');
                break;
            case MessageType::Record:
                if (const std::string text = record(value); text != " { }") add(text);
                break;
            case MessageType::Numbers:
                for (int64_t number : at<std::vector<int64_t>>(value, 0)) add(": " + std::to_string(number));
                break;
            case MessageType::Texts:
                for (auto& text : at<std::vector<std::string>>(value, 0)) add(": \"" + text + '"');
                break;
            case MessageType::Records:
                for (size_t i = 0; const void* inner = field->record->at(value, i); i++) add(record(inner));
        }
    }
}
std::string print(const MessageType& type, const void* message) {
    std::string out = strrchr(type.name, '.') + 1;
    show(type, message, out);
    return out;
}
int64_t returncode(const MessageType& type, const void* message) {  // the first field wherever there is one
    const MessageType::Field* const first = type.fields;
    const bool there = type.count && first->kind == MessageType::Number && !strcmp(first->name, "returncode");
    return there ? at<int64_t>(message, first->offset) : 0;
}

static std::map<int, const MessageType* (*)()>& known() {
    static std::map<int, const MessageType* (*)()> all;
    return all;
}
KnownMessage::KnownMessage(int id, const MessageType* (*type)()) { known()[id] = type; }
std::vector<int> messageIds() {
    std::vector<int> ids;
    for (auto& [id, type] : known()) ids.push_back(id);
    return ids;
}
const MessageType* MessageType::find(int id) {
    const auto found = known().find(id);
    return found == known().end() ? nullptr : found->second();
}
