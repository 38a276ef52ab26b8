// Tests tools/words in a small project. The tool writes the words of a text behind its id.
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>

namespace fs = std::filesystem;

class WordsBehindIds : public testing::Test {
protected:
    const fs::path project = fs::temp_directory_path() / ("words_" + std::to_string(getpid()));

    WordsBehindIds() {
        for (const char* folder : {"src/tables", "src/data", "practice", "tests", "tools"})
            fs::create_directories(project / folder);
        for (const char* file : {"tools/words", "src/tables/ids.h"}) fs::copy_file(file, project / file);
        write("src/data/TAB_Describe_1", R"(TAB_Describe[-1]={"s_Describe_cn"}
TAB_Describe[1]={"城"}
TAB_Describe[2]={"%s级*/后\n#C(#0E8A54)开"}
TAB_Describe[3]={"一二三四五六七八九十一二三"}
)");
        write("src/data/TAB_Rule_1", "TAB_Rule[7]={{{1,2,3}}}\n");
        write("src/ask.h", R"(#include "tables/ids.h"
struct Ask {
    int64_t price = 0;
    TextId toast = 0;
};
void say(int64_t times, TextId text, RuleId rule = 7);
)");
    }

    ~WordsBehindIds() override { fs::remove_all(project); }

    void write(const char* file, const std::string& text) { std::ofstream(project / file) << text; }

    std::string read(const char* file) {
        std::ifstream in(project / file);
        return {std::istreambuf_iterator<char>(in), {}};
    }

    bool run(const std::string& option = "") {
        return std::system(("perl " + (project / "tools/words").string() + option + " > /dev/null 2>&1").c_str()) == 0;
    }
};

TEST_F(WordsBehindIds, FollowFromTheDeclarations) {
    write("src/a.cpp", R"source(#include "ask.h"
constexpr TextId FIRST = 1, LIST[] = {2, 3};
constexpr std::pair<int, TextId> PAIRS[] = {{1, 1}, {2, 2}};
constexpr Ask ASKS[] = {{1, 1}, {2, 2}};
TextId chosen(int64_t one) { return one == 1 ? 2 : list(1)[1]; }
void all(int64_t one) {
    say(1, one == 1 ? 1 /*old*/ : 2, 7);  // say(1, 1)
    say(2, 1 + one, 1);
    ask("say(1, 1)", {.price = 1, .toast = 3});
}
)source");
    write("src/b.cpp", "void say(int64_t, int64_t);\nvoid other() { say(1, 1 /*城*/); }\n");
    EXPECT_FALSE(run(" --check"));
    ASSERT_TRUE(run());
    EXPECT_TRUE(run(" --check"));
    EXPECT_EQ(read("src/a.cpp"), R"source(#include "ask.h"
constexpr TextId FIRST = 1 /*城*/, LIST[] = {2 /*%s级后 开*/, 3 /*一二三四五六七八九十一二…*/};
constexpr std::pair<int, TextId> PAIRS[] = {{1, 1 /*城*/}, {2, 2 /*%s级后 开*/}};
constexpr Ask ASKS[] = {{1, 1 /*城*/}, {2, 2 /*%s级后 开*/}};
TextId chosen(int64_t one) { return one == 1 ? 2 /*%s级后 开*/ : list(1)[1]; }
void all(int64_t one) {
    say(1, one == 1 ? 1 /*城*/ : 2 /*%s级后 开*/, 7 /*城*/);  // say(1, 1)
    say(2, 1 /*城*/ + one, 1);
    ask("say(1, 1)", {.price = 1, .toast = 3 /*一二三四五六七八九十一二…*/});
}
)source");
    EXPECT_EQ(read("src/b.cpp"), "void say(int64_t, int64_t);\nvoid other() { say(1, 1); }\n")
        << "its `say` takes other numbers";
}
