// Writes one plain struct for every message of the .proto files: messages DESCRIPTORS FOLDER
#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>

#include <fstream>
#include <iostream>
#include <set>
#include <sstream>
using namespace google::protobuf;
static std::string base(std::string name) {
    return name.substr(name.rfind('/') + 1, name.rfind('.') - name.rfind('/') - 1);
}
static std::string cpp(const std::string& full) {  // zentari.shop.Goods -> shop::Goods
    const size_t a = full.find('.'), b = full.find('.', a + 1);
    return full.substr(a + 1, b - a - 1) + "::" + full.substr(b + 1);
}
static std::string unset(const FieldDescriptor& f) {
    return std::to_string(f.cpp_type() == FieldDescriptor::CPPTYPE_INT32   ? f.default_value_int32()
                          : f.cpp_type() == FieldDescriptor::CPPTYPE_INT64 ? f.default_value_int64()
                                                                           : 0);
}
static void write(const std::string& path, const std::string& text) {  // an unchanged file keeps its time
    std::stringstream old;
    old << std::ifstream(path).rdbuf();
    if (old.str() != text) std::ofstream(path) << text;
}
int main(int, char** argv) {
    FileDescriptorSet set;
    std::ifstream in(argv[1], std::ios::binary);
    if (!set.ParseFromIstream(&in)) return std::cerr << argv[1] << " cannot be read\n", 1;
    DescriptorPool pool;
    for (auto& file : set.file())
        if (!pool.BuildFile(file)) return 1;
    const EnumDescriptor* ids = pool.FindEnumTypeByName("zentari.msg.MsgId");
    for (auto& proto : set.file()) {
        const FileDescriptor& file = *pool.FindFileByName(proto.name());
        if (file.message_type_count() == 0) continue;
        const std::string name = base(file.name());
        std::ostringstream h, c;
        h << "#pragma once\n#include \"proto/message.h\"\n";
        for (int i = 0; i < file.dependency_count(); i++)
            h << "#include \"proto/" << base(file.dependency(i)->name()) << ".h\"\n";
        h << "namespace " << name << " {\n";
        c << "#include \"proto/" << name << ".h\"\n#include \"proto/types.h\"\nnamespace " << name << " {\n";
        std::set<const Descriptor*> done;
        const std::function<void(const Descriptor&)> emit = [&](const Descriptor& m) {
            if (!done.insert(&m).second) return;
            for (int i = 0; i < m.field_count(); i++)
                if (auto* t = m.field(i)->message_type(); t && t->file() == &file) emit(*t);
            std::ostringstream fields;
            h << "struct " << m.name() << " {\n";
            for (int i = 0; i < m.field_count(); i++) {
                const FieldDescriptor& f = *m.field(i);
                const bool many = f.is_repeated(), text = f.type() == FieldDescriptor::TYPE_STRING,
                           flag = f.type() == FieldDescriptor::TYPE_BOOL;
                const std::string one = f.message_type() ? cpp(f.message_type()->full_name())
                                        : text           ? "std::string"
                                        : flag && !many  ? "bool"
                                                         : "int64_t";
                h << "    " << (many ? "std::vector<" + one + ">" : one) << ' ' << f.name();
                if (!many && one == "int64_t") h << " = " << (f.has_default_value() ? unset(f) : "0");
                if (!many && one == "bool") h << " = false";
                h << (f.message_type() || text || many ? "{};\n" : ";\n");
                fields << "    {" << f.number() << ", \"" << f.name() << "\", MessageType::"
                       << (f.message_type() ? "Record"
                           : text           ? "Text"
                           : flag && !many  ? "Flag"
                                            : "Number")
                       << (many ? "s" : "") << ", offsetof(" << m.name() << ", " << f.name() << "), "
                       << (f.message_type() ? "&typeOf((" + one + "*)0)" : "nullptr") << ", "
                       << (f.has_default_value() ? unset(f) : "INT64_MIN") << "},\n";
            }
            h << "};\nconst MessageType& typeOf(const " << m.name() << "*);\n";
            int id = 0;
            if (ids && m.name().compare(0, 4, "MSG_") == 0) {
                if (auto* value = ids->FindValueByName("MSGID_" + m.name().substr(4)))
                    id = value->number();
                else
                    std::cerr << file.name() << ": no id MSGID_" << m.name().substr(4) << '\n', exit(1);
            }
            c << "const MessageType& typeOf(const " << m.name() << "*) {\n";
            if (m.field_count())
                c << "    static const MessageType::Field fields[] = {\n" << fields.str() << "    };\n";
            c << "    static const MessageType type = " << (id ? "messageType<" : "recordType<") << m.name() << ">(\""
              << name << "." << m.name() << "\", " << id << ", " << (m.field_count() ? "fields" : "nullptr") << ", "
              << m.field_count() << ");\n    return type;\n}\n";
            if (id)
                c << "static const KnownMessage known" << m.name() << "(" << id << ", [] { return &typeOf((" << m.name()
                  << "*)0); });\n";
        };
        for (int i = 0; i < file.message_type_count(); i++) emit(*file.message_type(i));
        h << "}\n", c << "}\n";
        write(std::string(argv[2]) + "/" + name + ".h", h.str());
        write(std::string(argv[2]) + "/" + name + ".cpp", c.str());
    }
}
