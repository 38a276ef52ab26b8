// Whatever the sources call by name exists, exists once, and lies in a layer that they may use.
#include <algorithm>
#include <cstring>
#include <filesystem>
#include <map>
#include <set>

#include "client.h"
#include "frame/state.h"
#include "sources.h"

namespace {
using Problems = std::vector<std::string>;

bool isWord(std::string_view text) {
    return !text.empty() &&
           std::all_of(text.begin(), text.end(), [](char c) { return isalnum(uint8_t(c)) || c == '_'; });
}

// Whether a literal names a question: as the first argument of `ask` or `tell`, or as "Module.question" anywhere, such
// as in tables of red dots.
bool isQuestion(const SourceFile& file, const SourceFile::Literal& literal) {
    const std::string_view text = literal.text;
    if (text.empty() || !isupper(uint8_t(text[0]))) return false;
    const size_t dot = text.find('.');
    if (dot == text.npos) {
        const auto calls = [&](std::string_view function) {
            return file.follows(literal, function) && !isalpha(uint8_t(file.text[literal.at - function.size() - 1]));
        };
        return calls("ask(") || calls("tell(");
    }
    static const std::set<std::string_view> fileKinds = {"csb", "png", "jpg", "xml", "json", "txt",  "zip",
                                                         "mp3", "ogg", "wav", "ttf", "otf",  "plist"};
    return isWord(text.substr(0, dot)) && isWord(text.substr(dot + 1)) && !fileKinds.count(text.substr(dot + 1));
}

Problems unansweredQuestions(const std::vector<SourceFile>& files) {
    Problems problems;
    for (const SourceFile& file : files)
        for (const SourceFile::Literal& literal : file.literals)
            if (isQuestion(file, literal) && !isAnswered(literal.text))
                problems.push_back(Words{file.place(literal.at), ": ", literal.text, " has no ANSWER"}.text);
    return problems;
}

// Only the layers below a module ask it by name, since they may not include it.
Problems modulesAskedByName(const std::vector<SourceFile>& files) {
    Problems problems;
    for (const SourceFile& file : files)
        for (const SourceFile::Literal& literal : file.literals)
            if (isQuestion(file, literal) && literal.text.find("Cache.") != literal.text.npos &&
                file.path.substr(0, 10) != "src/frame/")
                problems.push_back(Words{file.place(literal.at), ": ", literal.text, " can be called"}.text);
    return problems;
}

Problems unknownScreens(const std::vector<SourceFile>& files) {
    std::set<std::string, std::less<>> layouts;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("res/ccs"))
        layouts.insert(entry.path().stem());
    Problems problems;
    for (const SourceFile& file : files)
        for (const SourceFile::Literal& literal : file.literals) {
            const std::string_view name = literal.text.substr(0, literal.text.find('_'));  // "UIBag_Button_sell" too
            if (name.size() < 3 || name.substr(0, 2) != "UI" || !isupper(uint8_t(name[2])) || !isWord(name)) continue;
            if (name == "UITest" || isScreen(name) || layouts.count(name)) continue;
            problems.push_back(Words{file.place(literal.at), ": no screen or layout is called ", name}.text);
        }
    return problems;
}

Problems includesAgainstTheLayers(const std::vector<SourceFile>& files) {
    static constexpr std::string_view LAYERS[] = {"platform", "tables",  "proto", "battle", "frame",
                                                  "cache",    "standin", "kit",   "app"};
    const auto layerOf = [](std::string_view path) {  // after the last layer for paths outside of them
        return size_t(std::find(std::begin(LAYERS), std::end(LAYERS), path.substr(0, path.find('/'))) - LAYERS);
    };
    Problems problems;
    for (const SourceFile& file : files) {
        if (file.path == "src/main.cpp") continue;
        const size_t own = layerOf(std::string_view(file.path).substr(4));
        if (own == std::size(LAYERS)) problems.push_back(file.path + " lies in no layer");
        for (const SourceFile::Literal& literal : file.literals)
            if (file.follows(literal, "#include ") && (layerOf(literal.text) > own || literal.text.back() != 'h'))
                problems.push_back(Words{file.place(literal.at), ": may not include ", literal.text}.text);
    }
    return problems;
}

// What several features need lies in kit/ or cache/. The login and the phone lead into all of them.
Problems includesOfOtherFeatures(const std::vector<SourceFile>& files) {
    const auto featureOf = [](std::string_view path) {  // "app/mail/", or "" elsewhere
        return path.substr(0, 4) == "app/" ? path.substr(0, path.find('/', 4) + 1) : "";
    };
    Problems problems;
    for (const SourceFile& file : files) {
        const std::string_view own = featureOf(std::string_view(file.path).substr(4));
        if (own.empty() || own == "app/login/" || own == "app/phone/") continue;
        for (const SourceFile::Literal& literal : file.literals)
            if (file.follows(literal, "#include ") && !featureOf(literal.text).empty() &&
                featureOf(literal.text) != own)
                problems.push_back(Words{file.place(literal.at), ": includes another feature's ", literal.text}.text);
    }
    return problems;
}

// The arguments after the screen's name in a call that opens it, including those of setData. "" if there is only a
// layer.
std::string argumentsBehind(const SourceFile& file, const SourceFile::Literal& name) {
    std::vector<std::string> parts(1);
    int depth = 0;
    size_t at = name.at + name.text.size() + 2;
    for (; at < file.text.size(); at++) {
        const char c = file.text[at];
        if (c == '(' || c == '{' || c == '[') depth++;
        if ((c == ')' || c == '}' || c == ']') && depth-- == 0) break;
        if (c == ',' && !depth)
            parts.emplace_back();
        else if (!isspace(uint8_t(c)))
            parts.back() += c;
    }
    const auto given = std::find_if(parts.begin() + 1, parts.end(), [](const std::string& part) {
        return part.find("DlgManager::_") == std::string::npos;
    });
    if (given != parts.end() && *given != "{}") return *given;
    const std::string_view told = ").setData(";
    if (file.text.compare(std::min(at, file.text.size()), told.size(), told) != 0) return "";
    at += told.size();
    return file.text.substr(at, file.text.find(')', at) - at);
}

// A screen of another feature must be opened with a function of the kit that knows its arguments, unless its name comes
// from a table. Modules and src/frame may not include the kit. There all calls that open the same screen must be in one
// file.
Problems argumentsWrittenByHand(const std::vector<SourceFile>& files) {
    const auto folderOf = [](const SourceFile& file) { return file.path.substr(0, file.path.find('/', 8)); };
    std::map<std::string, std::string, std::less<>> homes;  // the folder of each screen
    for (const SourceFile& file : files)
        for (size_t at = 0; (at = file.text.find("\nSCREEN", at)) != file.text.npos; at++) {
            const std::string line = file.text.substr(at + 1, file.text.find('\n', at + 1) - at - 1);
            const size_t name = line.find("UI", line.find('"') == line.npos ? 0 : line.find('"'));
            if (name != line.npos) homes[line.substr(name, line.find_first_of("\",)", name) - name)] = folderOf(file);
        }
    std::map<std::string_view, const SourceFile*> below;
    Problems problems;
    for (const SourceFile& file : files)
        for (const SourceFile::Literal& literal : file.literals) {
            const auto home = homes.find(literal.text);
            const std::string folder = folderOf(file);
            if (home == homes.end() || home->second == folder || folder.substr(0, 8) == "src/kit/") continue;
            const auto follows = [&](const char* call) { return file.follows(literal, call); };
            if (follows("find(") || follows("findMore(") || follows("markerOf(") || follows("MoreDlgWithName("))
                continue;
            const size_t before = literal.at ? file.text.find_last_not_of(" \n", literal.at - 1) : file.text.npos;
            if (before == file.text.npos || !strchr("(?:", file.text[before])) continue;  // not an argument of a call
            const std::string arguments = argumentsBehind(file, literal);
            if (arguments.empty()) continue;
            if (folder.substr(0, 8) != "src/app/" && below.insert({literal.text, &file}).first->second == &file)
                continue;
            problems.push_back(Words{file.place(literal.at), ": opens ", literal.text, " with ", arguments,
                                     "; use or add a function in kit/popups.h or kit/openers.h"}
                                   .text);
        }
    return problems;
}

Problems keptScreens(const std::vector<SourceFile>& files) {
    Problems problems;
    for (const SourceFile& file : files)
        for (size_t at = 0; (at = file.text.find("&g_openDlgWithName", at)) != file.text.npos; at++)
            problems.push_back(file.place(at) + ": a screen is kept in a ScreenRef, never by its address");
    return problems;
}

// Finds caches of file contents that an update doesn't empty, because they aren't in a FromFiles. Formatted sources end
// their functions in the first column.
Problems keptOfFiles(const std::vector<SourceFile>& files) {
    Problems problems;
    for (const SourceFile& file : files)
        for (size_t at = 0; (at = file.text.find(" static ", at)) != file.text.npos; at++) {
            const size_t type = at + strlen(" static "), end = file.text.find_first_of("=;{(", type);
            const std::string_view kept = std::string_view(file.text).substr(type, end - type);
            const auto has = [&](const char* word) { return kept.find(word) != kept.npos; };
            if (file.text[end] == '(' || has("FromFiles") || has("constexpr") || has("bool ")) continue;
            const std::string_view rest = std::string_view(file.text).substr(at, file.text.find("\n}", at) - at);
            for (const char* reading :
                 {"filesIn(", "readFile(", "contentOf(", "g_getdecode(", "XmlFile", "loadLayout("})
                if (rest.find(reading) != rest.npos) {
                    problems.push_back(file.place(at) + ": what is made of files is kept in a FromFiles");
                    break;
                }
        }
    return problems;
}

// Two types with the same name link without an error, and then each may run the other's code. Formatted sources begin
// the types and namespaces of a file in the first column.
Problems typesOfOneName(std::initializer_list<const std::vector<SourceFile>*> folders) {
    std::map<std::string, std::pair<const SourceFile*, size_t>> defined;
    Problems problems;
    for (const std::vector<SourceFile>* files : folders)
        for (const SourceFile& file : *files) {
            std::vector<std::string> spaces;
            for (const char *line = file.text.c_str(), *end; (end = strchr(line, '\n')); line = end + 1) {
                if (*line == ' ') continue;
                const std::string_view text(line, size_t(end - line));
                const auto begins = [&](std::string_view words) { return text.substr(0, words.size()) == words; };
                const char* const second = line + strcspn(line, " ") + 1;
                if (begins("namespace ") && text.back() == '{') spaces.emplace_back(second, strcspn(second, " {"));
                if (begins("}  // namespace") && !spaces.empty()) spaces.pop_back();
                if (!(begins("class ") || begins("struct ")) || text.find('{') == text.npos) continue;
                if (std::find(spaces.begin(), spaces.end(), "") != spaces.end()) continue;
                std::string name;
                for (const std::string& space : spaces) name += space + "::";
                name.append(second, strcspn(second, " "));
                if (name.find_first_of("<{") != name.npos) continue;  // a specialisation, or without a name
                const size_t at = size_t(line - file.text.c_str());
                if (const auto [first, isNew] = defined.insert({name, {&file, at}}); !isNew)
                    problems.push_back(Words{file.place(at), ": a second type ", name, ", the first is at ",
                                             first->second.first->place(first->second.second),
                                             "; a file's own types stand in an unnamed namespace"}
                                           .text);
            }
        }
    return problems;
}

// If a module handles an answer that nobody requests, it stays empty. Its row in `FETCHES` is missing.
Problems answersNobodyAsksFor(const std::vector<SourceFile>& files) {
    const auto words = [](const SourceFile& file, const std::function<void(const std::string&, size_t)>& take) {
        for (size_t at = 0; (at = file.text.find("MSG_", at)) != file.text.npos;) {
            const size_t end = file.text.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ_0123456789", at);
            take(file.text.substr(at, end - at), at);
            at = end;
        }
    };
    std::set<std::string> unasked;  // requests of the schema that no source file names
    for (const int id : messageIds()) unasked.insert(strchr(MessageType::find(id)->name, '.') + 1);
    for (const SourceFile& file : files) words(file, [&](const std::string& name, size_t) { unasked.erase(name); });
    Problems problems;
    for (const SourceFile& file : files)
        if (file.path.substr(0, 10) == "src/cache/")
            words(file, [&](const std::string& name, size_t at) {
                const size_t kind = name.rfind("RESP");
                if (kind == name.npos || !unasked.count(name.substr(0, kind) + "REQ")) return;
                problems.push_back(Words{file.place(at), ": nobody asks for ", name,
                                         ", as a row in FETCHES of src/cache/enter_scene.cpp would"}
                                       .text);
            });
    return problems;
}

std::string lines(const Problems& problems) {
    std::string all;
    for (const std::string& problem : problems) all += problem + "\n";
    return all;
}

#define EXPECT_NONE(problems) \
    if (const std::string found = lines(problems); !found.empty()) ADD_FAILURE() << found
}  // namespace

TEST(Names, EveryQuestionIsAnswered) { EXPECT_NONE(unansweredQuestions(sourcesIn("src"))); }
TEST(Names, ModulesAreCalledWhereTheLayersAllowIt) { EXPECT_NONE(modulesAskedByName(sourcesIn("src"))); }
TEST(Names, WhatAModuleTakesIsAskedFor) { EXPECT_NONE(answersNobodyAsksFor(sourcesIn("src"))); }
TEST(Names, EveryScreenThatIsNamedExists) { EXPECT_NONE(unknownScreens(sourcesIn("src"))); }
TEST(Names, NothingIsRegisteredTwice) { EXPECT_NONE(registeredTwice()); }
TEST(Names, FoldersIncludeOnlyTheLayersBelowThem) { EXPECT_NONE(includesAgainstTheLayers(sourcesIn("src"))); }
TEST(Names, FeaturesIncludeNoHeadersOfOthers) { EXPECT_NONE(includesOfOtherFeatures(sourcesIn("src"))); }
TEST(Names, ScreensOfOtherFeaturesAreOpenedByFunctions) { EXPECT_NONE(argumentsWrittenByHand(sourcesIn("src"))); }

TEST(Names, NoTwoTypesShareOne) {
    EXPECT_NONE(typesOfOneName({&sourcesIn("src"), &sourcesIn("practice"), &sourcesIn("tests"), &sourcesIn("tools")}));
}

TEST(Names, NoScreenIsKeptByItsAddress) { EXPECT_NONE(keptScreens(sourcesIn("src"))); }

TEST(Names, WhatIsMadeOfFilesIsKeptSoThatAnUpdateReplacesIt) { EXPECT_NONE(keptOfFiles(sourcesIn("src"))); }

TEST(Names, MistakesInASourceAreNamedWithTheirLines) {
    std::vector<SourceFile> files = {{"src/cache/Wrong.cpp", R"(#include "kit/icon.h"
        // ask("InAComment.only") and '"' hide nothing
        ask("GuideCache.screenOpened"), tell("GuideCache.screenOpen");
        UIBase* kept = &g_openDlgWithName("UIMial");)"}};
    files[0].findLiterals();
    EXPECT_EQ(lines(unansweredQuestions(files)), "src/cache/Wrong.cpp:3: GuideCache.screenOpen has no ANSWER\n");
    EXPECT_EQ(modulesAskedByName(files).size(), 2u);
    EXPECT_EQ(lines(unknownScreens(files)).find("src/cache/Wrong.cpp:4: no screen or layout is called UIMial"), 0u);
    EXPECT_EQ(lines(includesAgainstTheLayers(files)), "src/cache/Wrong.cpp:1: may not include kit/icon.h\n");
    EXPECT_EQ(lines(keptScreens(files)).find("src/cache/Wrong.cpp:4: "), 0u);

    const std::vector<SourceFile> keeper = {
        {"a.cpp", "const Book& book() {\n    static const Book all = [] { return Book(XmlFile(\"a\")); }();\n}\n"}};
    EXPECT_EQ(lines(keptOfFiles(keeper)), "a.cpp:2: what is made of files is kept in a FromFiles\n");

    std::vector<SourceFile> features = {
        {"src/app/mail/Wrong.cpp", "#include \"app/mail/rows.h\"\n#include \"app/city/town.h\"\n"},
        {"src/app/phone/right.cpp", "#include \"app/login/start.h\"\n"}};
    for (SourceFile& file : features) file.findLiterals();
    EXPECT_EQ(lines(includesOfOtherFeatures(features)),
              "src/app/mail/Wrong.cpp:2: includes another feature's app/city/town.h\n");

    std::vector<SourceFile> openers = {
        {"src/app/mail/Popup.cpp", "\nSCREEN(UIPopup)\ng_openDlgWithName(\"UIPopup\", DlgManager::_ui, 2)"},
        {"src/app/bag/right.cpp", R"(g_openDlgWithName("UIPopup", DlgManager::_ui, {}, 9); find("UIPopup");)"},
        {"src/app/bag/wrong.cpp", R"(leaveFor("UIPopup", DlgManager::_ui,
            {{"id", 1}});
            open(one ? "UIPopup" : "UIOther", 3);
            g_openDlgWithName("UIPopup").setData({{"id", 1}});)"},
        {"src/cache/right.cpp", R"(open("UIPopup", 3); markerOf("UIPopup", "Panel"); open("UIPopup", 4);)"},
        {"src/frame/wrong.cpp", R"(open("UIPopup", 3);)"}};
    for (SourceFile& file : openers) file.findLiterals();
    const Problems byHand = argumentsWrittenByHand(openers);
    EXPECT_EQ(byHand.size(), 4u);
    EXPECT_EQ(lines(byHand).find("src/app/bag/wrong.cpp:1: opens UIPopup with {{\"id\",1}};"), 0u);

    const std::vector<SourceFile> forgetful = {
        {"src/cache/Mail.cpp", "on([](const MSG_MAIL_LOAD_RESP&) {});\non([](const MSG_MAIL_READ_RESP&) {});"},
        {"src/app/mail/UIMail.cpp", "send(MSG_MAIL_READ_REQ{});"}};
    EXPECT_EQ(lines(answersNobodyAsksFor(forgetful)).find("src/cache/Mail.cpp:1: nobody asks for MSG_MAIL_LOAD_RESP"),
              0u);
    EXPECT_EQ(answersNobodyAsksFor(forgetful).size(), 1u);

    const std::vector<SourceFile> types = {
        {"a.cpp", "struct Cell {\n};\n"}, {"b.cpp", "namespace {\nstruct Cell {};\n}  // namespace\nclass Cell {};\n"}};
    EXPECT_EQ(
        lines(typesOfOneName({&types})),
        "b.cpp:4: a second type Cell, the first is at a.cpp:1; a file's own types stand in an unnamed namespace\n");
}
