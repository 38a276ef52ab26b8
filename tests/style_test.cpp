// The names in the sources must follow the rules in CONTRIBUTING.md. The sources are formatted, so the indentation of a
// line shows which block it is in.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>
#include <set>
#include <utility>

#include "platform/words.h"
#include "sources.h"

namespace {
const std::vector<const std::vector<SourceFile>*>& allSources() {
    static const std::vector<const std::vector<SourceFile>*> folders = {&sourcesIn("src"), &sourcesIn("practice"),
                                                                        &sourcesIn("tests"), &sourcesIn("tools")};
    return folders;
}

struct Line {
    std::string_view text;  // without its indentation
    size_t indent, at;
    bool begins(std::string_view word) const { return text.substr(0, word.size()) == word; }

    bool beginsWithAny(std::initializer_list<std::string_view> words) const {
        return std::any_of(words.begin(), words.end(), [this](std::string_view word) { return begins(word); });
    }
};

std::vector<Line> linesOf(const SourceFile& file) {  // that hold code
    std::vector<Line> lines;
    for (size_t at = 0, end; at < file.text.size(); at = end + 1) {
        end = std::min(file.text.find('\n', at), file.text.size());
        const size_t first = std::min(file.text.find_first_not_of(' ', at), end);
        const Line line{std::string_view(file.text).substr(first, end - first), first - at, first};
        if (!line.text.empty() && !line.beginsWithAny({"//", "#"})) lines.push_back(line);
    }
    return lines;
}

bool isWord(char c) { return isalnum(uint8_t(c)) || c == '_'; }

// The variables that a line declares: "a" and "b" for "static std::map<int, int> a = {{1, 2}}, b;". None for a
// function.
std::vector<std::string_view> variablesIn(std::string_view line) {
    std::vector<std::string_view> names;
    std::string_view name;
    int depth = 0, words = 0;
    bool named = false;  // whether its value has begun
    for (size_t i = 0; i < line.size(); i++) {
        const char c = line[i], before = i ? line[i - 1] : ' ';
        if (c == '"') {
            while (++i < line.size() && line[i] != '"') i += line[i] == '\\';
        } else if (c == '/' && before == '/') {
            break;
        } else if (strchr("({[", c) || (c == '<' && before != ' ' && before != '<')) {
            if (c == '(' && depth == 0 && !named) return {};
            if (c != '<') named |= depth == 0;
            depth++;
        } else if (strchr(")}]", c) || (c == '>' && before != ' ' && before != '-')) {
            depth--;
        } else if (depth == 0 && c == '=') {
            named = true;
        } else if (depth == 0 && (c == ',' || c == ';')) {
            if (words > 1) names.push_back(name);
            named = false;
            if (c == ';') return names;
        } else if (depth == 0 && !named && isWord(c)) {
            const size_t begin = i;
            while (i + 1 < line.size() && isWord(line[i + 1])) i++;
            name = line.substr(begin, i + 1 - begin);
            words++;
        }
    }
    if (named && words > 1) names.push_back(name);  // its value goes on in the next line
    return names;
}

std::string membersAgainstTheRule(const SourceFile& file) {
    // Names that are given, and those that every screen uses.
    static const std::set<std::string_view> given = {"_args",   "_root",    "_count", "_buyCount",
                                                     "_myrank", "_oldrank", "_redpot"};

    struct Type {
        size_t indent;
        bool isPrivate;
    };

    std::vector<Type> types;
    std::string problems;
    for (const Line& line : linesOf(file)) {
        while (!types.empty() && line.indent <= types.back().indent && line.begins("}")) types.pop_back();
        if (line.beginsWithAny({"class ", "struct "}) && line.text.find(';') == line.text.npos) {
            types.push_back({line.indent, false});
        } else if (!types.empty() && line.indent == types.back().indent &&
                   line.beginsWithAny({"public:", "protected:", "private:"})) {
            types.back().isPrivate = line.begins("private:");
        } else if (!types.empty() && line.indent == types.back().indent + 4 &&
                   !line.beginsWithAny({"static constexpr ", "template ", "using ", "friend ", "enum ", "class ",
                                        "struct ", "}", ":"})) {
            for (const std::string_view name : variablesIn(line.text))
                if ((name[0] == '_') != types.back().isPrivate && !given.count(name))
                    problems += Words{file.place(line.at), ": ", name,
                                      types.back().isPrivate ? " is private and begins without _\n"
                                                             : " begins with _ and does not stand below private:\n"}
                                    .text;
        }
    }
    return problems;
}

std::string constantsAgainstTheRule(const SourceFile& file) {
    std::string problems;
    bool isTemplate = false;
    for (Line line : linesOf(file)) {
        const bool wasTemplate = std::exchange(isTemplate, line.begins("template "));
        for (const std::string_view word : {"static ", "inline "})
            if (line.begins(word)) line.text.remove_prefix(word.size());
        const bool fixed = line.begins("constexpr ");
        if (wasTemplate || line.begins("constexpr struct ") || !(fixed || line.begins("const "))) continue;
        for (const std::string_view name : variablesIn(line.text)) {
            const bool capitals = std::none_of(name.begin(), name.end(), [](char c) { return islower(uint8_t(c)); });
            if (capitals != fixed && name != "GameLineTypeCK")
                problems += Words{file.place(line.at), ": ", name,
                                  fixed ? " is constexpr and not in CAPITALS\n" : " is in CAPITALS and not constexpr\n"}
                                .text;
        }
    }
    return problems;
}

std::string namespacesWithoutTypes(const SourceFile& file) {
    std::string problems;
    size_t begin = 0;
    bool types = false;
    for (const Line& line : linesOf(file)) {
        if (line.indent) continue;
        if (line.text == "namespace {") {
            begin = line.at;
            types = false;
        } else if (line.beginsWithAny({"struct ", "class ", "enum ", "union ", "using "})) {
            types = true;
        } else if (line.text == "}  // namespace" && !types) {
            problems += Words{file.place(begin), ": without a type in it, `static` does the same\n"}.text;
        }
    }
    return problems;
}

std::string inAllSources(std::string (*check)(const SourceFile&)) {
    std::string problems;
    for (const std::vector<SourceFile>* files : allSources())
        for (const SourceFile& file : *files)
            if (file.path.find(".xml") == file.path.npos) problems += check(file);
    return problems;
}
}  // namespace

TEST(StyleOfNames, OnlyPrivateMembersBeginWithAnUnderscore) { EXPECT_EQ(inAllSources(membersAgainstTheRule), ""); }
TEST(StyleOfNames, WhatIsFixedAtCompileTimeIsInCapitals) { EXPECT_EQ(inAllSources(constantsAgainstTheRule), ""); }
TEST(StyleOfNames, UnnamedNamespacesAreForTypes) { EXPECT_EQ(inAllSources(namespacesWithoutTypes), ""); }

TEST(StyleOfNames, MistakesAreNamedWithTheirLines) {
    const SourceFile file = {"a.cpp",
                             "class Mail {\n"
                             "public:\n"
                             "    int64_t count = 0, _rest = 0;\n"
                             "    bool empty() const { return _rest == 0; }\n"
                             "\n"
                             "private:\n"
                             "    static constexpr int MOST = 3, least = 1;\n"
                             "    std::map<int, std::vector<int>> _open, closed = {{1, {2}}};  // by day, hour\n"
                             "    std::function<void(int)> later;\n"
                             "};\n"
                             "const std::string NAME = \"mail\", other;\n"
                             "namespace {\n"
                             "Mail hidden;\n"
                             "}  // namespace\n",
                             {}};
    EXPECT_EQ(membersAgainstTheRule(file),
              "a.cpp:3: _rest begins with _ and does not stand below private:\n"
              "a.cpp:8: closed is private and begins without _\n"
              "a.cpp:9: later is private and begins without _\n");
    EXPECT_EQ(constantsAgainstTheRule(file),
              "a.cpp:7: least is constexpr and not in CAPITALS\n"
              "a.cpp:11: NAME is in CAPITALS and not constexpr\n");
    EXPECT_EQ(namespacesWithoutTypes(file), "a.cpp:12: without a type in it, `static` does the same\n");
}
