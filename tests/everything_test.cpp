// What must hold for everything that exists; nothing here lists a screen, a message or a table.
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/util/message_differencer.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <sstream>

#include "client.h"

std::vector<std::string> screenNames();
std::vector<int> messageIds();

static void checkBoxes(const std::string& screen, const Node& node, float x, float y) {
    if (!node.visible()) return;
    x += node.x, y += node.y;
    const bool inside = x >= -1 && y >= -1 && x + node.width <= 721 && y + node.height <= 1281;
    if (node.kind == "Text" || node.kind == "Button")
        EXPECT_TRUE(inside) << screen << ": " << node.name << " leaves the screen";
    if (node.kind == "Text")
        EXPECT_LE(node.textWidth(), node.width + 1)
            << screen << ": " << node.name << " is wider than its box: " << node.text();
    for (auto& child : node.children) checkBoxes(screen, *child, x, y);
}
TEST(Everything, EveryScreenOpensAndTakesEveryMessage) {
    for (const char* edition : {"", "marlo"}) {
        Client client(edition);
        for (const std::string& name : screenNames()) {
            client.open(name);
            if (UIBase* open = g_manager->find(name)) checkBoxes(name, open->root(), 0, 0);
        }
        for (int id : messageIds())
            if (id >= 10000) g_manager->deliver(id, "");
        client.advance(1);
    }
}

static std::string read(const std::filesystem::path& path) {
    std::stringstream text;
    text << std::ifstream(path).rdbuf();
    return text.str();
}
static std::set<std::string> matches(const std::string& text, const char* pattern) {
    const std::regex wanted(pattern);
    std::set<std::string> all;
    for (std::sregex_iterator at(text.begin(), text.end(), wanted), end; at != end; ++at) all.insert((*at)[1]);
    return all;
}
TEST(Everything, LayoutsHaveTheWidgetsThatTheSourcesName) {
    std::map<std::string, std::set<std::string>> layouts;  // by file name, all editions; widgets of icons under ""
    for (auto& file : std::filesystem::recursive_directory_iterator("res")) {
        if (file.path().extension() != ".xml") continue;
        const std::string name = file.path().stem();
        layouts[name.compare(0, 2, "UI") ? "" : name].merge(matches(read(file.path()), " name=\"(\\w+)\""));
    }
    for (auto& file : std::filesystem::recursive_directory_iterator("src/app")) {
        const std::string name = file.path().stem();
        if (!layouts.count(name)) continue;
        for (const std::string& widget : matches(read(file.path()), "\\[\"([A-Z]\\w+_\\w+)\"\\]"))
            EXPECT_TRUE(layouts[name].count(widget) || layouts[""].count(widget))
                << name << " has no widget " << widget;
    }
}

TEST(Everything, MessagesTravelAsTheirProtoFilesSay) {
    using namespace google::protobuf;
    FileDescriptorSet files;
    std::ifstream in(DESCRIPTORS, std::ios::binary);
    ASSERT_TRUE(files.ParseFromIstream(&in));
    DescriptorPool pool;
    for (auto& file : files.file()) pool.BuildFile(file);
    DynamicMessageFactory factory(&pool);
    int64_t next = 1;
    const std::function<void(Message&)> fillIn = [&](Message& m) {
        for (int i = 0; i < m.GetDescriptor()->field_count(); i++) {
            const FieldDescriptor* f = m.GetDescriptor()->field(i);
            const Reflection& r = *m.GetReflection();
            next = next * 37 % 1000003;
            for (int n = f->is_repeated() ? 2 : 1; n; n--) switch (f->cpp_type()) {
#define SET(Type, value)                                                      \
    f->is_repeated() ? r.Add##Type(&m, f, value) : r.Set##Type(&m, f, value); \
    break
                    case FieldDescriptor::CPPTYPE_INT64:
                        SET(Int64, next << 20);
                    case FieldDescriptor::CPPTYPE_UINT64:
                        SET(UInt64, uint64_t(next) << 20);
                    case FieldDescriptor::CPPTYPE_INT32:
                        SET(Int32, int32_t(-next));
                    case FieldDescriptor::CPPTYPE_UINT32:
                        SET(UInt32, uint32_t(next));
                    case FieldDescriptor::CPPTYPE_BOOL:
                        SET(Bool, true);
                    case FieldDescriptor::CPPTYPE_STRING:
                        SET(String, std::to_string(next));
                    default:
                        fillIn(f->is_repeated() ? *r.AddMessage(&m, f) : *r.MutableMessage(&m, f));
                }
        }
    };
    for (int id : messageIds()) {
        const MessageType& type = *MessageType::find(id);
        const Message& prototype =
            *factory.GetPrototype(pool.FindMessageTypeByName(std::string("zentari.") + type.name));
        std::unique_ptr<Message> peer(prototype.New()), back(prototype.New());
        fillIn(*peer);
        void* ours = type.make();
        EXPECT_TRUE(decode(type, peer->SerializeAsString(), ours)) << type.name;
        EXPECT_TRUE(back->ParseFromString(encode(type, ours)) && util::MessageDifferencer::Equals(*peer, *back))
            << type.name;
        type.free(ours);
    }
}

#include "proto/shop.h"
TEST(Everything, AFieldWithADefaultStaysAtHomeUntilItIsSet) {
    const MessageType& type = typeOf((item::Award*)nullptr);
    EXPECT_EQ(item::Award().star, -1);
    EXPECT_EQ(encode(type, std::make_unique<item::Award>().get()).size(), 12u);  // six numbers of two bytes
    const item::Award none{.star = 0};
    item::Award back;
    EXPECT_TRUE(decode(type, encode(type, &none), &back));
    EXPECT_EQ(back.star, 0);
}
