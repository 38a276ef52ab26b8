// What must hold for everything that exists; nothing here lists a screen, a message or a table.
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <sstream>

#include "client.h"

static void checkBoxes(const std::string& screen, const Node& node, bool scrolls) {
    if (!node.visible()) return;
    const bool text = node.kind == Node::Kind::Text, button = node.kind == Node::Kind::Button;
    if (text || button) {
        const Size all = Stage::current()->size(), own = node.size();
        const Point low = node.toStage({0, 0}), high = node.toStage({own.width, own.height});
        const bool inside = low.x >= -1 && low.y >= -1 && high.x <= all.width + 1 && high.y <= all.height + 1;
        EXPECT_TRUE(inside || scrolls) << screen << ": " << node.name << " leaves the screen";
        EXPECT_FALSE(node.cut()) << screen << ": " << node.name << " is too small for " << node.text();
    }
    for (auto& child : node.children) checkBoxes(screen, *child, scrolls || node.clips());
}
TEST(Everything, EveryScreenOpensAndTakesEveryMessage) {
    for (const char* edition : {"", "marlo"}) {
        Client client(edition);
        for (const std::string& name : screenNames()) {
            client.open(name, sampleOf(name));
            if (UIBase* open = g_manager->find(name)) checkBoxes(name, open->root(), false);
        }
        for (int id : messageIds())
            if (id >= 10000) deliver(id, "");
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
