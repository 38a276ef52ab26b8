// Writes one plain struct for every message of the .proto files: messages DESCRIPTORS FOLDER
#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>

#include <fstream>
#include <iostream>
#include <set>
#include <sstream>
#include <string_view>

using namespace google::protobuf;

// The parameter is a view, since newer versions of the library return names as views and older ones as strings.
static std::string base(std::string_view path) {
    return std::string(path.substr(path.rfind('/') + 1, path.rfind('.') - path.rfind('/') - 1));
}

static std::string inCpp(std::string_view full) {  // zentari.shop.Goods -> shop::Goods
    const size_t package = full.find('.') + 1, name = full.find('.', package);
    return std::string(full.substr(package, name - package)).append("::").append(full.substr(name + 1));
}

static void write(const std::string& path, const std::string& text) {  // an unchanged file keeps its time
    std::stringstream old;
    old << std::ifstream(path).rdbuf();
    if (old.str() != text) std::ofstream(path) << text;
}

[[noreturn]] static void fail(const std::string& problem) {
    std::cerr << problem << '\n';
    exit(1);
}

struct Member {
    std::string kind, type, start;

    Member(const FieldDescriptor& field) {
        const bool many = field.is_repeated();
        if (field.message_type()) {
            kind = "Record";
            type = inCpp(field.message_type()->full_name());
        } else if (field.type() == FieldDescriptor::TYPE_STRING) {
            kind = "Text";
            type = "std::string";
        } else if (field.type() == FieldDescriptor::TYPE_BOOL && !many) {
            kind = "Flag";
            type = "bool";
            start = " = false";
        } else {
            kind = "Number";
            type = "int64_t";
            start = " = " + unset(field);
        }
        if (many) {
            kind += "s";
            type = "std::vector<" + type + ">";
        }
        if (many || start.empty()) start = "{}";
    }

    static std::string unset(const FieldDescriptor& field) {
        if (!field.has_default_value()) return "0";
        if (field.type() != FieldDescriptor::TYPE_INT64)
            fail(std::string(field.full_name()) + ": only an int64 may have a default");
        return std::to_string(field.default_value_int64());
    }
};

class Package {
    const FileDescriptor& file;
    const EnumDescriptor& ids;
    std::set<std::string>& used;
    const std::string name = base(file.name());
    std::ostringstream header, source;
    std::set<const Descriptor*> done;

    int idOf(const Descriptor& message) {
        if (message.name().compare(0, 4, "MSG_") != 0) return 0;
        const std::string wanted = "MSGID_" + std::string(message.name().substr(4));
        const EnumValueDescriptor* const id = ids.FindValueByName(wanted);
        if (!id) fail(std::string(file.name()) + ": there is no id " + wanted);
        used.insert(wanted);
        return id->number();
    }

    void add(const Descriptor& message) {
        if (!done.insert(&message).second) return;
        for (int i = 0; i < message.field_count(); i++)
            if (const Descriptor* inner = message.field(i)->message_type(); inner && inner->file() == &file)
                add(*inner);
        const std::string type(message.name());
        const int id = idOf(message);
        header << "struct " << type << " {\n    [[no_unique_address]] FillByName<" << type << "> byName{};\n";
        source << "const MessageType& typeOf(const " << type << "*) {\n";
        if (message.field_count()) source << "    static const MessageType::Field fields[] = {\n";
        for (int i = 0; i < message.field_count(); i++) {
            const FieldDescriptor& field = *message.field(i);
            const Member member(field);
            const std::string record = field.message_type() ? inCpp(field.message_type()->full_name()) : "";
            header << "    " << member.type << ' ' << field.name() << member.start << ";\n";
            source << "        {" << field.number() << ", \"" << field.name() << "\", MessageType::" << member.kind
                   << ", offsetof(" << type << ", " << field.name() << "), "
                   << (record.empty() ? "nullptr" : "&typeOf((" + record + "*)0)") << ", "
                   << (field.has_default_value() ? Member::unset(field) : "INT64_MIN") << "},\n";
        }
        header << "};\nconst MessageType& typeOf(const " << type << "*);\n";
        if (message.field_count()) source << "    };\n";
        source << "    static const auto type = " << (id ? "messageType<" : "recordType<") << type << ">(\"" << name
               << '.' << type << "\", " << id << ", " << (message.field_count() ? "fields" : "nullptr") << ", "
               << message.field_count() << ");\n    return type;\n}\n";
        if (id)
            source << "static const KnownMessage known" << type << "(" << id << ", [] { return &typeOf((" << type
                   << "*)0); });\n";
    }

public:
    Package(const FileDescriptor& file, const EnumDescriptor& ids, std::set<std::string>& used)
        : file(file), ids(ids), used(used) {}

    void writeTo(const std::string& folder) {
        header << "#pragma once\n#include \"proto/message.h\"\n";
        for (int i = 0; i < file.dependency_count(); i++)
            header << "#include \"proto/" << base(file.dependency(i)->name()) << ".h\"\n";
        header << "namespace " << name << " {\n";
        source << "#include \"proto/" << name << ".h\"\n#include \"proto/types.h\"\nnamespace " << name << " {\n";
        for (int i = 0; i < file.enum_type_count(); i++) {
            header << "enum " << file.enum_type(i)->name() << " {";
            for (int n = 0; n < file.enum_type(i)->value_count(); n++)
                header << (n ? ", " : " ") << file.enum_type(i)->value(n)->name() << " = "
                       << file.enum_type(i)->value(n)->number();
            header << " };\n";
        }
        for (int i = 0; i < file.message_type_count(); i++) add(*file.message_type(i));
        header << "}\n";
        source << "}\n";
        write(folder + "/" + name + ".h", header.str());
        write(folder + "/" + name + ".cpp", source.str());
    }
};

int main(int count, char** words) {
    if (count != 3) fail("messages DESCRIPTORS FOLDER");
    FileDescriptorSet files;
    std::ifstream in(words[1], std::ios::binary);
    if (!files.ParseFromIstream(&in)) fail(std::string(words[1]) + " cannot be read");
    DescriptorPool pool;
    for (auto& file : files.file())
        if (!pool.BuildFile(file)) return 1;
    const EnumDescriptor* const ids = pool.FindEnumTypeByName("zentari.msg.MsgId");
    if (!ids) fail("there is no list of ids");
    std::set<std::string> used{"MSGID_NONE"};
    for (auto& file : files.file())
        if (file.message_type_size()) Package(*pool.FindFileByName(file.name()), *ids, used).writeTo(words[2]);
    for (int i = 0; i < ids->value_count(); i++)
        if (const std::string id(ids->value(i)->name()); !used.count(id)) fail("no message belongs to " + id);
}
