#include "proto/message.h"

#include <cstring>
#include <map>
#include <utility>

#include "proto/answer.h"
#include "proto/team.h"
#include "proto/types.h"

template <class T>
static T& at(void* message, size_t offset) {
    return *reinterpret_cast<T*>(static_cast<char*>(message) + offset);
}

template <class T>
static const T& at(const void* message, size_t offset) {
    return at<T>(const_cast<void*>(message), offset);
}

namespace {
// How a field's value is encoded. Each field begins with a number that combines this and the field's own number.
enum Wire : uint32_t { VARINT = 0, EIGHT_BYTES = 1, IN_LENGTH = 2, FOUR_BYTES = 5 };

// Writes everything into one buffer. A record's length is inserted before it when the record is complete.
class Writer {
    static constexpr size_t MOST = 20;  // the largest size of two numbers, in bytes
    std::vector<char>& buffer;
    size_t size = 0;

    char* room(size_t more) {
        if (buffer.size() - size < more) buffer.resize(2 * buffer.size() + more);
        return &buffer[size];
    }

    static uint32_t tag(int field, Wire wire) { return uint32_t(field) << 3 | wire; }

    static char* add(char* to, uint64_t number) {
        for (; number >= 128; number >>= 7) *to++ = char(number | 128);
        *to++ = char(number);
        return to;
    }

    void number(int field, int64_t value) {
        char* const to = room(MOST);
        size += size_t(add(add(to, tag(field, VARINT)), uint64_t(value)) - to);
    }

    static size_t head(int field, size_t length, char* to) {
        return size_t(add(add(to, tag(field, IN_LENGTH)), length) - to);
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
// Two received bytes can stand for an empty record that takes a kilobyte. So the memory of a message is limited while
// reading.
class Reader {
    const char *next, *end;  // the rest of the record that is being read
    size_t room = size_t(64) << 20;

    bool take(size_t bytes) {
        if (bytes > room) return false;
        room -= bytes;
        return true;
    }

    bool skip(uint64_t bytes) {
        if (bytes > uint64_t(end - next)) return false;
        next += bytes;
        return true;
    }

    static const MessageType::Field* find(const MessageType& type, size_t number) {
        if (number - 1 < type.count && type.fields[number - 1].number == int(number)) return type.fields + number - 1;
        for (const MessageType::Field* field = type.fields; field != type.fields + type.count; field++)
            if (field->number == int(number)) return field;
        return nullptr;
    }

    static bool isNumber(const MessageType::Field& field) {
        return field.kind == MessageType::Number || field.kind == MessageType::Flag ||
               field.kind == MessageType::Numbers;
    }

    bool varint(uint64_t& value) {
        if (next != end && uint8_t(*next) < 128) {  // most numbers have only one byte
            value = uint8_t(*next++);
            return true;
        }
        const char* from = next;
        value = 0;
        for (int shift = 0; shift < 64 && from != end; shift += 7) {
            const auto byte = uint8_t(*from++);
            value |= uint64_t(byte & 127) << shift;
            if (byte < 128) {
                next = from;
                return true;
            }
        }
        return false;
    }

    bool number(const MessageType::Field& field, void* to) {
        uint64_t value;
        if (!varint(value)) return false;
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

    bool text(std::string& to) {
        if (!take(size_t(end - next))) return false;
        to.assign(next, end);
        next = end;
        return true;
    }

    bool upToEnd(const MessageType::Field& field, void* to) {  // a text, a record or packed numbers
        switch (field.kind) {
            case MessageType::Text:
                return text(at<std::string>(to, 0));
            case MessageType::Texts:
                return take(sizeof(std::string)) && text(at<std::vector<std::string>>(to, 0).emplace_back());
            case MessageType::Record:
                return read(*field.record, to);
            case MessageType::Records:
                return take(field.record->size) && read(*field.record, field.record->append(to));
            default:
                while (next != end)
                    if (!number(field, to)) return false;
                return true;
        }
    }

    // Skips the value if the field is unknown or of another type.
    bool value(const MessageType::Field* field, Wire wire, void* to) {
        uint64_t length;
        switch (wire) {
            case VARINT:
                return field && isNumber(*field) ? number(*field, to) : varint(length);
            case EIGHT_BYTES:
                return skip(8);
            case FOUR_BYTES:
                return skip(4);
            case IN_LENGTH: {
                if (!varint(length)) return false;
                const char* const begin = next;
                if (!skip(length)) return false;
                if (!field || (isNumber(*field) && field->kind != MessageType::Numbers)) return true;
                const char* const rest = std::exchange(end, next);
                next = begin;
                const bool read = upToEnd(*field, to);
                end = rest;
                return read;
            }
        }
        return false;
    }

public:
    explicit Reader(std::string_view bytes) : next(bytes.data()), end(next + bytes.size()) {}

    bool read(const MessageType& type, void* message) {
        while (next != end) {
            uint64_t tag;
            if (!varint(tag) || tag < 8 || tag > UINT32_MAX) return false;
            const MessageType::Field* const field = find(type, tag >> 3);
            if (!value(field, Wire(tag & 7), field ? &at<char>(message, field->offset) : nullptr)) return false;
        }
        return true;
    }
};
}  // namespace

bool decode(const MessageType& type, std::string_view bytes, void* message) {
    return Reader(bytes).read(type, message);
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

const MessageType* answerTo(const MessageType& request) {
    // The message with the number of its answer is a push: it says that there is a new fight to look at.
    return &request == &typeOf<team::MSG_TEAM_FIGHTLOG_REQ>() ? nullptr : MessageType::find(request.id + 10000);
}
