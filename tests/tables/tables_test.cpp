#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "client.h"
#include "tables/load.h"

struct TAB_Sample : Row {
    COLUMN(s_Name);
    COLUMN(Number);
    COLUMN(u_List);
    COLUMN(f_Real);
};
DEFINE_TABLE(TAB_Sample)

namespace {
// Writes modules into a folder of its own and loads them.
class Tables : public testing::Test {
protected:
    const std::string folder = testing::TempDir() + "tables_" + std::to_string(getpid());
    const std::string head =
        "TAB_Sample=TAB_Sample or {}\nTAB_Sample[-1]={\"s_Name\",\"Number\",\"u_List\",\"f_Real\"}\n";

    void SetUp() override {
        std::filesystem::create_directories(folder);
        TableOf<TAB_Sample>::table.setRows(nullptr, 0);
        load(head);  // otherwise the loader skips a table whose files are those of the last test
        std::filesystem::remove(folder + "/TAB_Sample_1");
    }

    void TearDown() override { std::filesystem::remove_all(folder); }

    std::string load(const std::string& text, int part = 1) {
        std::ofstream(folder + "/TAB_Sample_" + std::to_string(part), std::ios::binary) << text;
        std::string faults;
        for (const std::string& fault : loadTables({folder}))
            faults += (faults.empty() ? "" : "\n") + fault.substr(folder.size() + 1);
        return faults;
    }
};
}  // namespace

TEST_F(Tables, ShippedModulesLoadWithoutAMessage) {
    for (const std::string& fault : loadTables({"src/data"})) ADD_FAILURE() << fault;
}

TEST_F(Tables, ReadEveryKindOfCell) {
    EXPECT_EQ(load(head + R"(TAB_Sample[7]={"a\"b\nc\194\160d",-5,{{8001,100}, {},{8002,{1,2}}},1.25}
TAB_Sample[0]={0,14406110111,{},3}

TAB_Sample[3]={'x',0,{{}},0}
TAB_Sample[90000000]={"",1,{guide,"你好",2.5},0.0}
)"),
              "");
    const auto row = g_tab<TAB_Sample>(7);
    EXPECT_EQ(row->s_Name, "a\"b\nc\u00A0d");
    EXPECT_EQ(row->Number, -5);
    EXPECT_EQ(row->f_Real, 1.25);
    EXPECT_EQ(row->u_List.size(), 3u);
    EXPECT_EQ(row->u_List[2][1][1], 2);
    EXPECT_EQ(row->u_List[2][5][1], 0);
    EXPECT_EQ(row->u_List.pairs().size(), 2u);
    EXPECT_EQ(g_tab<TAB_Sample>(0)->s_Name, "0");  // a number in a text column
    EXPECT_EQ(g_tab<TAB_Sample>(0)->Number, 14406110111);
    EXPECT_EQ(g_tab<TAB_Sample>(0)->f_Real, 3);
    EXPECT_EQ(g_tab<TAB_Sample>(0)->u_List.size(), 0u);
    EXPECT_EQ(g_tab<TAB_Sample>(3)->u_List.size(), 1u);
    EXPECT_TRUE(g_tab<TAB_Sample>(3)->u_List.pairs().empty());
    const List texts = g_tab<TAB_Sample>(90000000)->u_List;
    EXPECT_EQ(texts[0].text(), "guide");
    EXPECT_EQ(texts[1].text(), "你好");
    EXPECT_EQ(texts[2].real(), 2.5);

    EXPECT_FALSE(g_tab<TAB_Sample>(8));
    EXPECT_EQ(g_tab<TAB_Sample>(8)->s_Name, "");
    std::vector<int64_t> ids;
    for (const TAB_Sample& each : g_tabSrc<TAB_Sample>()) ids.push_back(each.id);
    EXPECT_EQ(ids, (std::vector<int64_t>{0, 3, 7, 90000000}));

    EXPECT_EQ(g_tab("TAB_Sample", 7, "s_Name")->text(), row->s_Name);
    EXPECT_EQ(*g_tab("TAB_Sample", 7, "Number"), -5);
    EXPECT_EQ(g_tab("TAB_Sample", 7, "f_Real")->real(), 1.25);
    EXPECT_EQ(g_tab("TAB_Sample", 7, "u_List")->size(), 3u);
    EXPECT_FALSE(g_tab("TAB_Sample", 7, "f_Value") || g_tab("TAB_Sample", 8, "Number") ||
                 g_tab("TAB_None", 7, "Number"));
}

TEST_F(Tables, ABrokenRowIsToldAndTheRestLoads) {
    load(head + "TAB_Sample[1]={\"old\",1,{},0}\n");
    const std::string deep = std::string(10000, '{') + std::string(10000, '}');

    const struct {
        std::string row, fault;
    } cases[] = {
        {R"(TAB_Sample[1]={"new",2,)", "24: the line ends within a row"},
        {R"(TAB_Sample[1]={"new)", "16: the text does not end"},
        {R"(TAB_Sample[1]={"new\)", "16: the text does not end"},
        {R"(TAB_Sample[1]={"new",2,{{1,2})", "30: , or } is missing"},
        {R"(TAB_Sample[1]={"new",2,{}})", "26: 3 cells, 4 columns"},
        {R"(TAB_Sample[1]={"new",2,"more",{},0})", "35: 5 cells, 4 columns"},
        {R"(TAB_Sample[1]={"new","two",{},0})", "22: a whole number belongs here"},
        {R"(TAB_Sample[1]={"new",2.5,{},0})", "22: a whole number belongs here"},
        {R"(TAB_Sample[1]={"new",2,0,0})", "24: a list belongs here"},
        {R"(TAB_Sample[1]={{},2,{},0})", "16: a text belongs here"},
        {R"(TAB_Sample[1]={"new",1234567890123456789,{},0})", "22: the number is too long"},
        {R"(TAB_Sample[1]={"new",2,{os.exit()},0})", "27: , or } is missing"},
        {R"(TAB_Sample[1]={"new",2,{1,,2},0})", "27: a number, a text or a list is missing"},
        {R"(TAB_Sample[1]={"new",2,{},0} os.exit())", "30: the line should end here"},
        {R"(TAB_Sample[1]={"new\256",2,{},0})", "21: no byte has this value"},
        {"TAB_Sample[1]={\"\xC0\xAF\",2,{},0}", "16: the text is not UTF-8"},
        {"TAB_Sample[1]={\"new\",2," + deep + ",0}", "40: lists are nested too deep"},
        {R"(TAB_Sample[x]={"new",2,{},0})", "12: a number, a text or a list is missing"},
        {R"(TAB_Sample[4294967297]={"new",2,{},0})", "1: the id is too large"},
        {R"(TAB_Other[1]={"new",2,{},0})", "1: no line of this table"},
        {"os.exit()", "1: no line of this table"},
        {"\xFF\xFET", "1: the text is not UTF-8"},
    };

    int64_t id = 100;
    for (const auto& each : cases) {
        const std::string next = "\nTAB_Sample[" + std::to_string(++id) + "]={\"next\",1,{},0}";
        EXPECT_EQ(load(head + each.row + next), "TAB_Sample_1:3:" + each.fault);
        EXPECT_EQ(g_tab<TAB_Sample>(1)->s_Name, "old") << each.row;
        EXPECT_EQ(g_tab<TAB_Sample>(id)->s_Name, "next") << each.row;
    }
}

TEST_F(Tables, ABrokenModuleIsToldAndTheRestLoads) {
    const std::string row = "TAB_Sample[200]={\"a\",1,{},0}\n";
    EXPECT_EQ(load("TAB_Sample=TAB_Sample or {}\n" + row + row),
              "TAB_Sample_1:2:1: the columns are not named yet, the table is left out");
    EXPECT_EQ(load("TAB_Sample[-1]={\"Number\",\"s_New\",\"f_Real\",\"s_Name\"}\nTAB_Sample[200]={5,\"x\",1,\"a\"}"),
              "TAB_Sample_1:1:17: the client has no column s_New\nTAB_Sample_1:1:17: left out, and reads as empty: "
              "column u_List");
    EXPECT_EQ(g_tab<TAB_Sample>(200)->s_Name, "a");
    EXPECT_EQ(g_tab<TAB_Sample>(200)->Number, 5);

    std::ofstream(folder + "/TAB_Sample_2") << "TAB_Sample[201]={\"long\",1,{},0}\n";
    std::filesystem::resize_file(folder + "/TAB_Sample_2", 100 << 20);
    EXPECT_EQ(load(head + "TAB_Sample[202]={\"b\",1,{},0}"), "TAB_Sample_2: larger than 16 MB");
    EXPECT_TRUE(g_tab<TAB_Sample>(202));
    std::filesystem::remove(folder + "/TAB_Sample_2");

    EXPECT_EQ(load(""), "TAB_Sample_1: no row -1 names the columns");
    EXPECT_EQ(load("\xEF\xBB\xBF" + head + "TAB_Sample[203]={\"c\",1,{},0}\r\n"), "") << "as some editors write it";
    EXPECT_EQ(g_tab<TAB_Sample>(203)->s_Name, "c");
    const std::vector<std::string> missing = missingTables({folder});
    EXPECT_TRUE(std::count(missing.begin(), missing.end(), folder + "/TAB_Mail_1 is missing"));
    EXPECT_FALSE(std::count(missing.begin(), missing.end(), folder + "/TAB_Sample_1 is missing"));

    std::ofstream(folder + "/TAB_None_1") << "TAB_None=TAB_None or {}\n";
    EXPECT_EQ(load(head), "TAB_None_1: no table has a file of this name");
}

TEST_F(Tables, ADamagedUpdateGivesWayToTheInstalledTable) {
    const std::string updates = folder + "/updates", row = "TAB_Sample[501]={\"new\",1,{},0}\n";
    std::filesystem::create_directories(updates);

    const struct {
        std::string update, told;  // "" where nothing is damaged
    } cases[] = {
        {head + row + "TAB_Sample[502]={\"breaks o", "4:18: the text does not end"},
        {head + row + "TAB_Sample[502]={\"b\",1,{{1,2}", "4:30: , or } is missing"},
        {head + row + std::string(9, '\0'), "4:1: no line of this table"},
        {row, "1: no row -1 names the columns"},
        {head.substr(0, 60), "2:26: the text does not end"},
        {head, "2: there are no rows"},
        {"", "1: no row -1 names the columns"},
        {head + row, ""},
        {head + row + "TAB_Sample[503]={1}\n", ""},  // a mistake costs that row alone
    };

    int number = 0;
    for (const auto& one : cases) {
        load(head + "TAB_Sample[501]={\"installed\"," + std::to_string(++number) + ",{},0}\n");
        std::ofstream(updates + "/TAB_Sample_1", std::ios::binary) << one.update;
        const std::vector<std::string> told = loadTables({updates, folder});
        const bool damaged = !one.told.empty();
        EXPECT_EQ(g_tab<TAB_Sample>(501)->s_Name, damaged ? "installed" : "new") << one.update;
        if (damaged)
            EXPECT_EQ(told, (std::vector<std::string>{updates + "/TAB_Sample_1:" + one.told +
                                                      "; the installed table is used"}));
    }
    EXPECT_FALSE(g_tab<TAB_Sample>(502));
}

TEST_F(Tables, AnOperatorsOwnRowsMayLackTheNewestColumns) {
    load(head + "TAB_Sample[601]={\"a\",1,{},0}\n");
    const std::string older = "TAB_Sample[602]={\"b\",2}\nTAB_Sample[603]={\"c\",3}\n";
    EXPECT_EQ(load(older + "TAB_Sample[604]={4}", 90),
              "TAB_Sample_90:1:23: 2 cells, 4 columns: the last ones read as empty\n"
              "TAB_Sample_90:3:19: 1 cells, 4 columns: the last ones read as empty");
    EXPECT_EQ(g_tab<TAB_Sample>(603)->Number, 3);
    EXPECT_EQ(g_tab<TAB_Sample>(603)->u_List.size(), 0u);

    const std::string updates = folder + "/updates";
    std::filesystem::create_directories(updates);
    std::ofstream(updates + "/TAB_Sample_90") << "TAB_Sample[603]={\"updated\",5}";
    loadTables({updates, folder});
    EXPECT_EQ(g_tab<TAB_Sample>(603)->Number, 5);
}

TEST_F(Tables, ASecondRowOfAnIdInOneModuleIsTold) {
    EXPECT_EQ(load(head + "TAB_Sample[401]={\"a\",1,{},0}\nTAB_Sample[400]={\"b\",1,{},0}\n"
                          "TAB_Sample[401]={\"c\",1,{},0}\n"),
              "TAB_Sample_1:5:1: a second row TAB_Sample[401]");
    EXPECT_EQ(g_tab<TAB_Sample>(401)->s_Name, "c");
    EXPECT_EQ(load(head + "TAB_Sample[401]={\"a\",1,{},0}\n"), "");
    EXPECT_EQ(load("TAB_Sample[401]={\"an operator's\",1,{},0}\n", 2), "");
}

// As after a hot update and a restart from the logo.
TEST_F(Tables, WhatWasReadAheadGivesWayToAnUpdateAndKeepsItsFaults) {
    const std::string faulty = head + "TAB_Sample[401]={\"kept\",1,{},0}\nTAB_Sample[402]={1}\n";
    std::ofstream(folder + "/TAB_Sample_1") << faulty;
    readTablesAhead({folder});
    EXPECT_NE(load(faulty), "");
    EXPECT_EQ(g_tab<TAB_Sample>(401)->s_Name, "kept");

    std::ofstream(folder + "/TAB_Sample_1") << head + "TAB_Sample[403]={\"withdrawn\",1,{},0}\n";
    readTablesAhead({folder});
    EXPECT_EQ(load(head + "TAB_Sample[404]={\"new\",1,{},0}\n"), "");
    EXPECT_FALSE(g_tab<TAB_Sample>(403));
    EXPECT_EQ(g_tab<TAB_Sample>(404)->s_Name, "new");
}

TEST_F(Tables, LoadingAgainReplacesRowsAndRemovesNone) {
    load("TAB_Sample[302]={\"b\",2,{},0}\nTAB_Sample[301]={\"part 2\",2,{},0}\n", 2);
    load("TAB_Sample[310]={\"part 10\",2,{},0}\nTAB_Sample[301]={\"part 10\",2,{},0}\n", 10);
    load(head + "TAB_Sample[303]={\"c\",3,{{8001,7}},0}\nTAB_Sample[301]={\"part 1\",1,{},0}\n");
    const TAB_Sample& held = *g_tab<TAB_Sample>(303);
    EXPECT_EQ(g_tab<TAB_Sample>(301)->s_Name, "part 10");

    load(head + "TAB_Sample[303]={\"new\",4,{},0}\n");
    EXPECT_EQ(g_tab<TAB_Sample>(303)->s_Name, "new");
    load(head + "TAB_Sample[303]={\"now\",4,{},0}\n");  // the file has the same size and time as before
    EXPECT_EQ(g_tab<TAB_Sample>(303)->s_Name, "now");
    EXPECT_EQ(g_tab<TAB_Sample>(302)->s_Name, "b");
    EXPECT_EQ(held.s_Name, "c");
    EXPECT_EQ(held.u_List.pairs()[0].count, 7);

    const TAB_Sample* unchanged = &*g_tab<TAB_Sample>(303);
    EXPECT_EQ(loadTables({folder}).size(), 0u);
    EXPECT_EQ(unchanged, &*g_tab<TAB_Sample>(303));
}
