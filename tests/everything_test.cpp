// What must hold for everything that exists; nothing here lists a screen, a message or a table.
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <sstream>

#include "client.h"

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

// The arguments of a call in a source text, from behind its opening bracket; of a list from behind its brace.
static std::vector<std::string> argumentsAt(const std::string& text, size_t at) {
    std::vector<std::string> all(1);
    for (int depth = 0; at < text.size(); at++) {
        const char c = text[at];
        if (strchr("({[", c)) depth++;
        if (strchr(")}]", c) && depth-- == 0) break;
        if (c == ',' && depth == 0)
            all.emplace_back();
        else if (!isspace(uint8_t(c)) || !all.back().empty())
            all.back() += c;
    }
    return all;
}
static size_t slots(std::string_view text) {
    size_t count = 0;
    for (size_t at = 0; (at = text.find('%', at)) != text.npos; at++)
        count += text[at + 1] == 's' || text[at + 1] == 'd';
    return count;
}
TEST(Everything, TextsAndValuesThatTheSourcesNameExist) {
    Client client;
    for (auto& file : std::filesystem::recursive_directory_iterator("src")) {
        if (file.path().extension() != ".cpp" && file.path().extension() != ".h") continue;
        const std::string text = read(file.path());
        for (const std::string call : {"g_getStrById(", "g_showTipsById(", "globalValue("})
            for (size_t at = 0; (at = text.find(call, at)) != text.npos;) {
                const auto arguments = argumentsAt(text, at += call.size());
                const bool filled = arguments.size() > 1 && arguments[1][0] == '{';
                const size_t values = filled ? argumentsAt(arguments[1], 1).size() : 0;
                for (const std::string& number : matches(arguments[0], "(?:^|[?:] )(\\d+)")) {  // read ? 846 : 126
                    const int64_t id = std::stoll(number);
                    const auto words = g_tab<TAB_Describe>(id);
                    if (call == "globalValue(")
                        EXPECT_TRUE(g_tab<TAB_GlobleValue>(id)) << file.path() << " reads value " << id;
                    else
                        EXPECT_TRUE(words && (!filled || slots(words->s_Describe_cn) == values))
                            << file.path() << " shows text " << id << ": " << words->s_Describe_cn;
                }
            }
    }
}
