// Checks for all screens, messages and tables. The tests find them by themselves, so none is listed here.
#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "client.h"
#include "sources.h"

static bool isWidgetName(std::string_view text) {  // "Button_buy"
    const size_t mark = text.find('_');
    return mark != text.npos && mark > 1 && mark + 1 < text.size() && isupper(uint8_t(text[0])) &&
           islower(uint8_t(text[1])) &&
           std::all_of(text.begin(), text.end(), [](char c) { return isalnum(uint8_t(c)) || c == '_'; });
}

using Layouts = std::map<std::string, std::set<std::string_view>>;  // names of widgets by file name, all editions

// Adds the layouts of the screens that a source file registers with SCREEN, SCREEN_AS or LAYOUT. A fight mode uses the
// layout of the fight scene.
static void addLayoutsOf(const SourceFile& source, const Layouts& layouts, std::set<std::string>& own) {
    std::istringstream lines(source.text);
    for (std::string line; std::getline(lines, line);) {
        if (line.compare(0, 10, "FIGHT_MODE") == 0) own.insert("UILine");
        if (line.compare(0, 6, "SCREEN") == 0 || line.compare(0, 6, "LAYOUT") == 0) {
            std::replace_if(
                line.begin(), line.end(), [](char c) { return !isalnum(uint8_t(c)) && c != '_'; }, ' ');
            std::istringstream words(line);
            for (std::string word; words >> word;)
                if (layouts.count(word)) own.insert(word);
        }
    }
}

TEST(Everything, LayoutsHaveTheWidgetsThatTheSourcesName) {
    Layouts layouts;
    std::set<std::string_view> parts;  // widgets of icons, rows and other layouts that many screens use
    for (const SourceFile& file : sourcesIn("res")) {
        const std::string name = file.stem();
        std::set<std::string_view>& widgets = name.compare(0, 2, "UI") ? parts : layouts[name];
        for (const char* at = file.text.c_str(); (at = strstr(at, " name=\""));) {
            at += strlen(" name=\"");
            widgets.insert({at, strcspn(at, "\"")});
        }
    }
    std::set<std::string> all;
    for (const auto& [name, widgets] : layouts) all.insert(name);
    std::map<std::string, std::set<std::string>> ofFolders;
    const auto folderOf = [](const SourceFile& file) { return file.path.substr(0, file.path.rfind('/')); };
    for (const SourceFile& file : sourcesIn("src")) addLayoutsOf(file, layouts, ofFolders[folderOf(file)]);
    for (const SourceFile& file : sourcesIn("src")) {
        std::set<std::string> own;
        addLayoutsOf(file, layouts, own);
        if (own.empty()) own = ofFolders[folderOf(file)];
        if (own.empty()) own = all;
        for (const SourceFile::Literal& widget : file.literals)
            if (file.follows(widget, "[") && file.text[widget.at + widget.text.size() + 2] == ']' &&
                isWidgetName(widget.text) && !parts.count(widget.text) &&
                std::none_of(own.begin(), own.end(), [&](auto& name) { return layouts[name].count(widget.text); }))
                ADD_FAILURE() << file.place(widget.at) << ": no widget " << widget.text << " in " << *own.begin()
                              << (own.size() > 1 ? " and the file's other layouts" : "");
    }
}

// The arguments of a call in a source text. `at` is the position after the opening bracket. Also works for a list in
// braces.
static std::vector<std::string> argumentsAt(const std::string& text, size_t at) {
    std::vector<std::string> all(1);
    for (int depth = 0; at < text.size(); at++) {
        if (text.compare(at, 2, "/*") == 0) at = text.find("*/", at) + 2;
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
        count += text.substr(at + 1, 1) == "s" || text.substr(at + 1, 1) == "d";
    return count;
}

// The numbers that an argument can be: 846 and 126 of "read ? 846 : 126".
static std::vector<int64_t> numbersOf(const std::string& argument) {
    std::vector<int64_t> numbers;
    for (size_t at = 0; at < argument.size(); at++)
        if (isdigit(uint8_t(argument[at])) &&
            (at == 0 || (at > 1 && argument[at - 1] == ' ' && strchr("?:", argument[at - 2]))))
            numbers.push_back(atoll(&argument[at]));
    return numbers;
}

TEST(Everything, TextsThatTheSourcesNameExist) {
    Client client;
    for (const SourceFile& file : sourcesIn("src"))
        for (const std::string_view call : {"g_getStrById(", "g_showTipsById(", ".toast = "})
            for (const char* found = file.text.c_str(); (found = strstr(found, call.data()));) {
                const size_t at = size_t((found += call.size()) - file.text.c_str());
                if (file.path == "src/frame/submit.h") continue;  // an example in its comment
                const auto arguments = argumentsAt(file.text, at);
                const bool filled = call.back() == '(' && arguments.size() > 1 && arguments[1][0] == '{';
                const size_t values = filled ? argumentsAt(arguments[1], 1).size() : 0;
                for (const int64_t id : numbersOf(arguments[0])) {
                    const auto words = g_tab<TAB_Describe>(id);
                    if (id != 0 || call.back() == '(')
                        EXPECT_TRUE(words && (!filled || slots(words->s_Describe_cn) == values))
                            << file.place(at) << " shows text " << id << ": " << words->s_Describe_cn;
                }
            }
}

TEST(Everything, ValuesThatHaveANameExist) {
    Client client;
    std::ifstream names("src/tables/global_value.h");
    int found = 0;
    for (std::string line; std::getline(names, line);)
        if (const size_t at = line.find(" = "); line.substr(0, 4) == "    " && at != line.npos) {
            EXPECT_TRUE(g_tab<TAB_GlobleValue>(atoll(&line[at + 3]))) << line;
            found++;
        }
    EXPECT_GT(found, 100);
}

TEST(Everything, TheFeaturesStandInTheirTable) {
    const auto split = [](const std::string& text, char mark) {
        std::vector<std::string> parts;
        std::istringstream left(text);
        for (std::string part; std::getline(left, part, mark);) {
            part.erase(0, part.find_first_not_of(' '));
            parts.push_back(part.substr(0, part.find_last_not_of(' ') + 1));
        }
        return parts;
    };
    const auto exists = [](const std::filesystem::path& path) {  // a folder, or a file of any kind
        if (std::filesystem::is_directory(path)) return true;
        if (!std::filesystem::is_directory(path.parent_path())) return false;
        const std::filesystem::directory_iterator beside(path.parent_path());
        return std::any_of(begin(beside), end(beside),
                           [&](auto& file) { return file.path().stem() == path.filename(); });
    };
    std::ifstream page("docs/features.md");
    std::vector<std::string> folders;  // of the columns
    std::set<std::string> listed;
    for (std::string line; std::getline(page, line);) {
        if (line.compare(0, 2, "| ") != 0) continue;
        const std::vector<std::string> cells = split(line, '|');
        if (folders.empty()) {
            folders = cells;
            continue;
        }
        for (size_t column = 3; column < cells.size(); column++)
            for (const std::string& name : split(cells[column], ',')) {
                if (name.empty()) continue;
                const std::string folder = folders[column].substr(1, folders[column].size() - 2);  // without the quotes
                EXPECT_TRUE(exists(folder + name))
                    << "docs/features.md: there is no " << folder << name << " for " << cells[1];
                if (folder == "src/app/") listed.insert(name.substr(0, name.find('/')));
            }
    }
    for (const auto& feature : std::filesystem::directory_iterator("src/app"))
        EXPECT_TRUE(listed.count(feature.path().filename())) << "docs/features.md has no row for " << feature.path();
}
