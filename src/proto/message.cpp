#include "proto/message.h"

#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>
#include <google/protobuf/wire_format_lite.h>

#include <cstring>

using google::protobuf::internal::WireFormatLite;
using google::protobuf::io::CodedInputStream;
using google::protobuf::io::CodedOutputStream;
template <class T>
static T& at(void* message, size_t offset) {
    return *reinterpret_cast<T*>(static_cast<char*>(message) + offset);
}
template <class T>
static const T& at(const void* message, size_t offset) {
    return at<T>(const_cast<void*>(message), offset);
}

static void write(const MessageType& type, const void* m, CodedOutputStream& out) {
    const auto bytes = [&](int number, const std::string& text) {
        out.WriteTag(WireFormatLite::MakeTag(number, WireFormatLite::WIRETYPE_LENGTH_DELIMITED));
        out.WriteVarint32(uint32_t(text.size()));
        out.WriteString(text);
    };
    const auto varint = [&](int number, int64_t value) {
        out.WriteTag(WireFormatLite::MakeTag(number, WireFormatLite::WIRETYPE_VARINT));
        out.WriteVarint64(uint64_t(value));
    };
    for (size_t i = 0; i < type.count; i++) {
        const MessageType::Field& f = type.fields[i];
        switch (f.kind) {
            case MessageType::Number:
                if (at<int64_t>(m, f.offset) != f.unset) varint(f.number, at<int64_t>(m, f.offset));
                break;
            case MessageType::Flag:
                varint(f.number, at<bool>(m, f.offset));
                break;
            case MessageType::Text:
                bytes(f.number, at<std::string>(m, f.offset));
                break;
            case MessageType::Record:
                bytes(f.number, encode(*f.record, &at<char>(m, f.offset)));
                break;
            case MessageType::Numbers:
                for (int64_t n : at<std::vector<int64_t>>(m, f.offset)) varint(f.number, n);
                break;
            case MessageType::Texts:
                for (auto& t : at<std::vector<std::string>>(m, f.offset)) bytes(f.number, t);
                break;
            case MessageType::Records:
                for (size_t n = 0; const void* r = f.record->at(&at<char>(m, f.offset), n); n++)
                    bytes(f.number, encode(*f.record, r));
        }
    }
}
std::string encode(const MessageType& type, const void* message) {
    std::string out;
    google::protobuf::io::StringOutputStream stream(&out);
    {
        CodedOutputStream coded(&stream);
        write(type, message, coded);
    }
    return out;
}

static bool read(const MessageType& type, void* m, CodedInputStream& in) {
    while (const uint32_t tag = in.ReadTag()) {
        const int number = WireFormatLite::GetTagFieldNumber(tag), wire = WireFormatLite::GetTagWireType(tag);
        const MessageType::Field* f = type.fields;
        while (f != type.fields + type.count && f->number != number) f++;
        const bool number_ =
            f != type.fields + type.count &&
            (f->kind == MessageType::Number || f->kind == MessageType::Flag || f->kind == MessageType::Numbers);
        if (f == type.fields + type.count || (wire != WireFormatLite::WIRETYPE_LENGTH_DELIMITED &&
                                              !(number_ && wire == WireFormatLite::WIRETYPE_VARINT))) {
            if (!WireFormatLite::SkipField(&in, tag)) return false;
            continue;
        }
        const auto value = [&](uint64_t v) {
            if (f->kind == MessageType::Flag)
                at<bool>(m, f->offset) = v != 0;
            else if (f->kind == MessageType::Number)
                at<int64_t>(m, f->offset) = int64_t(v);
            else
                at<std::vector<int64_t>>(m, f->offset).push_back(int64_t(v));
        };
        uint64_t v;
        if (wire == WireFormatLite::WIRETYPE_VARINT) {
            if (!in.ReadVarint64(&v)) return false;
            value(v);
            continue;
        }
        uint32_t length;
        if (!in.ReadVarint32(&length)) return false;
        if (f->kind == MessageType::Text || f->kind == MessageType::Texts) {
            std::string text;
            if (!in.ReadString(&text, int(length))) return false;
            if (f->kind == MessageType::Text)
                at<std::string>(m, f->offset) = std::move(text);
            else
                at<std::vector<std::string>>(m, f->offset).push_back(std::move(text));
            continue;
        }
        const auto limit = in.PushLimit(int(length));
        if (number_) {
            while (in.BytesUntilLimit() > 0) {
                if (!in.ReadVarint64(&v)) return false;
                value(v);
            }
        } else if (!in.IncrementRecursionDepth() ||
                   !read(*f->record,
                         f->kind == MessageType::Record ? &at<char>(m, f->offset)
                                                        : f->record->append(&at<char>(m, f->offset)),
                         in))
            return false;
        else
            in.DecrementRecursionDepth();
        if (in.BytesUntilLimit() != 0) return false;
        in.PopLimit(limit);
    }
    return in.ConsumedEntireMessage();
}
bool decode(const MessageType& type, std::string_view bytes, void* message) {
    CodedInputStream in(reinterpret_cast<const uint8_t*>(bytes.data()), int(bytes.size()));
    return read(type, message, in);
}

static void show(const MessageType& type, const void* m, std::string& out) {
    const auto add = [&](const char* name, const std::string& value) {
        out += ' ';
        out += name;
        out += ": " + value;
    };
    const auto record = [&](const MessageType::Field& f, const void* r) {
        out += ' ';
        out += f.name;
        out += " {";
        show(*f.record, r, out);
        out += " }";
    };
    for (size_t i = 0; i < type.count; i++) {
        const MessageType::Field& f = type.fields[i];
        switch (f.kind) {
            case MessageType::Number:
                if (at<int64_t>(m, f.offset) && at<int64_t>(m, f.offset) != f.unset)
                    add(f.name, std::to_string(at<int64_t>(m, f.offset)));
                break;
            case MessageType::Flag:
                if (at<bool>(m, f.offset)) add(f.name, "true");
                break;
            case MessageType::Text:
                if (!at<std::string>(m, f.offset).empty()) add(f.name, '"' + at<std::string>(m, f.offset) + '"');
                break;
            case MessageType::Record: {
                std::string inner;
                show(*f.record, &at<char>(m, f.offset), inner);
                if (!inner.empty()) record(f, &at<char>(m, f.offset));
                break;
            }
            case MessageType::Numbers:
                for (int64_t n : at<std::vector<int64_t>>(m, f.offset)) add(f.name, std::to_string(n));
                break;
            case MessageType::Texts:
                for (auto& t : at<std::vector<std::string>>(m, f.offset)) add(f.name, '"' + t + '"');
                break;
            case MessageType::Records:
                for (size_t n = 0; const void* r = f.record->at(&at<char>(m, f.offset), n); n++) record(f, r);
        }
    }
}
std::string print(const MessageType& type, const void* message) {
    std::string out = strrchr(type.name, '.') + 1;
    show(type, message, out);
    return out;
}
int64_t returncode(const MessageType& type, const void* message) {
    for (size_t i = 0; i < type.count; i++)
        if (!strcmp(type.fields[i].name, "returncode") && type.fields[i].kind == MessageType::Number)
            return at<int64_t>(message, type.fields[i].offset);
    return 0;
}

#include <map>

#include "proto/types.h"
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
