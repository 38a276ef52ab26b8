// Operators add their own files to the game. Mistakes in them are reported with file and line.
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

#include "app/activity/bar_entries.h"
#include "app/activity/games/game_page.h"
#include "app/login/check.h"
#include "app/login/start.h"
#include "battle/battle_table.h"
#include "cache/ActivityCache.h"
#include "cache/player.h"
#include "client.h"
#include "frame/config.h"
#include "frame/settings_file.h"
#include "kit/effect.h"
#include "kit/hero_widgets.h"
#include "kit/items.h"
#include "kit/stand.h"
#include "platform/clips/clip_draw.h"
#include "platform/clips/clip_model.h"
#include "platform/clips/clip_player.h"
#include "platform/device/files.h"
#include "platform/device/folder.h"
#include "platform/device/from_files.h"
#include "platform/device/score.h"
#include "platform/paint/bitmap.h"
#include "platform/paint/canvas.h"
#include "platform/sdl/window.h"
#include "platform/widgets/theme.h"
#include "platform/xml.h"
#include "practice/role.h"
#include "proto/activity.h"
#include "proto/artifact.h"
#include "proto/hero.h"
#include "proto/item.h"
#include "proto/mail.h"
#include "proto/mission.h"
#include "proto/player.h"
#include "standin/look_book.h"
#include "tables/campaign.h"
#include "tables/common.h"
#include "tables/hero.h"
#include "tables/load.h"

namespace {
struct UITestShelf : UIBase {};
LAYOUT(UITestShelf, "")
SCREEN(UITestShelf)

class OperatorFiles : public testing::Test {
protected:
    const std::string place = testing::TempDir() + "operator_" + std::to_string(getpid());
    Client client;

    OperatorFiles() { folders.writable = place; }

    ~OperatorFiles() override {
        folders.writable = "";
        std::filesystem::remove_all(place);
    }

    // Returns what is reported while this file replaces the client's own.
    std::string toldOf(const std::string& file, const std::string& content, const Fn& use) {
        if (!file.empty()) writeFile(file, content);
        std::string told;
        const auto failure = std::exchange(onReport, [&](const std::string& problem) { told += problem + "\n"; });
        use();
        onReport = failure;
        removeFile("res");
        removeFile("src");
        for (size_t at; (at = told.find(place + "/")) != told.npos;) told.erase(at, place.size() + 1);
        return told;
    }
};
}  // namespace

TEST_F(OperatorFiles, TellTheirMistakesByFileAndLine) {
    const std::string mails = "TAB_Mail[-1]={\"s_Title\",\"s_Content\",\"s_From\"}\n";
    const battle::BattleData roundless{.sceneid = 1};
    const auto useInstalled = [](const char* variant) {  // as if the case's file were the installed one
        const std::string before = std::exchange(folders.installed, folders.writable);
        useConfig(variant);
        folders.installed = before;
    };

    const struct {
        const char* file;
        std::string content;
        Fn use;
        const char* told;
    } cases[] = {
        {"src/data/TAB_Mail_1", mails + "TAB_Mail[90001]={\"a\",\"b\",3,4}\n", [] { loadTabToKeyTab("TAB_Mail"); },
         "src/data/TAB_Mail_1:2:29: 4 cells, 3 columns\n"},
        {"src/data/TAB_Mail_1", mails + "\nTAB_Mail[90002]={\"UINobody\",\"\",\"\"}\n",
         [] { g_openDlgWithName("UINobody"); }, "src/data/TAB_Mail_1:3: no screen is called UINobody\n"},
        {"res/ccs/UIMail.xml", "<Layout>\n <Text name='Text_a' widht='3'/>\n</Layout>",
         [] { loadLayout("res/ccs/UIMail.csb"); }, "res/ccs/UIMail.xml:2: no attribute widht\n"},
        {"res/ccs/UIMail.xml", "<Layout>\n <Text text='\xD3\xCA\xBC\xFE'/>\n</Layout>",
         [] { loadLayout("res/ccs/UIMail.csb"); }, "res/ccs/UIMail.xml:2: the text is not UTF-8\n"},
        {"res/ccs/UIMail.xml",
         "<Layout>\n <Panel>\n  <ListView name='ListView_mail'>\n   <Panel/></ListView></Panel>\n</Layout>",
         [] {
             const auto layout = loadLayout("res/ccs/UIMail.csb");
             (*layout)["ListView_mail"].fill(std::vector{1}, [](Node& cell, int) { cell["Text_title"].setText("a"); });
             (*layout)["ListView_mail"].showRow(0);
         },
         "res/ccs/UIMail.xml:3: ListView_mail has no widget Text_title\n"},
        {"res/theme/own.xml", "<Theme>\n<Text name='own' color='rot'/>\n</Theme>",
         [] {
             forgetFiles();
             isStyle("Text", "own");
         },
         "res/theme/own.xml:2: no colour rot\n"},
        {"res/ccs/Own.xml", "<Layout>\n<Panel name='Panel_row'>\n</Layout>",
         [] { (*widgetFrom("res/ccs/Own.csb", "Panel_row"))["Text_name"].setText("missing for the same reason"); },
         "res/ccs/Own.xml:3: Start-end tags mismatch\n"},
        {"res/ccs/Own.xml", "<Layout>\n<Panel name='Panel_row'/>\n</Layout>",
         [] {
             forgetFiles();
             Node cell(Node::Kind::Panel);
             cell.add(widgetFrom("res/ccs/Own.csb", "Panel_row"));
             for (const char* missing : {"Text_name", "Text_place"}) cell[missing].setText("a");
         },
         "res/ccs/Own.xml:2: Panel_row has no widget Text_name\n"
         "res/ccs/Own.xml:2: Panel_row has no widget Text_place\n"},
        {"res/look/own.xml", "<Shapes>\n<Picture name='a' groups='nobody'/>\n</Shapes>",
         [] {
             LookBook book;
             for (const std::string& file : filesIn("res/look", ".xml")) book.read(XmlFile(file));
             book.check();
         },
         "res/look/own.xml:2: no group nobody\n"},
        {"res/look/places/own.xml",
         "<Shapes>\n<Group name='a'><Put group='b'/></Group>\n<Group name='b'><Put group='nobody'/>\n"
         "<Put group='a'/></Group>\n<Group name='a'/></Shapes>",
         [] { pictureOf("look/own/a"); },
         "res/look/places/own.xml:5: a second group own/a\nres/look/places/own.xml:3: no group nobody\n"
         "res/look/places/own.xml:4: own/a would hold itself\n"},
        {"res/look/places/shapes.xml",
         "<Shapes>\n<Group name='a'>\n<Fill colour='FFFFFF' oval='0 0 9'/>\n<Line color='FFFFFF' line='2' box='0 0 9 "
         "9'/>\n"
         "<Put group='b' scale='2'/></Group>\n<Group name='b' bottom='9'/></Shapes>",
         [] { pictureOf("look/shapes/a"); },
         "res/look/places/shapes.xml:3: a Fill has no colour\nres/look/places/shapes.xml:4: a Line has no line\n"
         "res/look/places/shapes.xml:5: a Put has no scale\n"
         "res/look/places/shapes.xml:6: a Group has no bottom\n"},
        {"res/sanim/sanim_90001.clip", "<Model>\n<Part name='arm' x='much'/>\n<Clip name='holdon' length='1'/></Model>",
         [] { ClipModel::own(ClipKind::Anim, "90001"); }, "res/sanim/sanim_90001.clip:2: no number: much\n"},
        {"res/clips/interface.clip", "<Model>\n<Clip",
         [this] {  // without its clip the effect must not fail
             forgetFiles();
             loopEffect(client.stage().root, 35);
             client.advance(.1);
         },
         "res/clips/interface.clip:2: Error parsing start element tag\n"},
        {"res/uieffect/uieffect_106.clip", "<Model>\n<Clip",
         [] {
             forgetFiles();
             EXPECT_EQ(clipInfo(ClipKind::Interface, "106", "animation").length, 1.6) << "the installed one plays";
         },
         "res/uieffect/uieffect_106.clip:2: Error parsing start element tag\n"},
        {"res/icon/Item/item_90001.png", "no picture", [] { pictureOf("res/icon/Item/item_90001.png"); },
         "res/icon/Item/item_90001.png: its content is no PNG\n"},
        {"res/icon/Item/item_90002.png", pngOf({64, 64, std::vector<uint8_t>(64 * 64 * 4, 255)}).substr(0, 60),
         [] {
             Canvas canvas;
             canvas.begin({64, 64}, .1f);
             canvas.picture(pictureOf("res/icon/Item/item_90002.png"), {0, 0, 64, 64});
             canvas.end();
         },
         "res/icon/Item/item_90002.png: no picture that can be read\n"},
        {"res/banned_words.txt", "first\n\xD4\xE0\xBB\xB0\n", [] { EXPECT_FALSE(g_checkDesIsOk("the first")); },
         "res/banned_words.txt:2: the text is not UTF-8\n"},
        {"res/version", " ", [] { EXPECT_EQ(g_getVersionId(), "0"); }, "res/version names no version\n"},
        {"res/report/1074.bin", "no battle", [] { g_playLocalReport(1074); },
         "res/report/1074.bin: no battle that can be read\n"},
        {"res/report/1074.bin", encode(typeOf(&roundless), &roundless), [] { g_playLocalReport(1074); },
         "res/report/1074.bin: no battle that can be read\n"},
        {"", "", [] { XmlFile::stored("res/maps/99.tmx"); }, "res/maps/99.tmx is missing or empty\n"},
        {"res/sounds/own.xml", "<Sounds>\n<Sound name='a'><Voice play='horn'>C4</Voice></Sound>\n</Sounds>",
         [] {
             Scores read;
             readScores(XmlFile(g_getdecode("res/sounds/own.xml")), read);
         },
         "res/sounds/own.xml:2: an instrument or a note that there is not\n"},
        {"res/config.json", "{\n \"mine\": {\n  \"server\": \"\"\n  \"narrowest\": 1\n }\n}",
         [&] { useInstalled("mine"); },
         "res/config.json:4: syntax error while parsing object - unexpected string literal; expected '}'\n"},
        {"res/config.json",
         "{\n \"other\": {\"narowest\": 1},\n \"mine\": {\n  \"narowest\": 1,\n  \"server\": 7\n }\n}",
         [&] { useInstalled("mine"); },
         "res/config.json:4: no setting is called narowest\nres/config.json:5: server is to be a text\n"},
        {"res/config.json", "{\"mine\": {\"server\": \"\"}, \"test\": {}}", [&] { useInstalled("mein"); },
         "res/config.json: no variant mein, but mine, test\n"},
        {"res/config.json", "no update replaces it", [] { checkConfig("configQDN"); }, ""},
        {"res/analytics.json", "{\n\"install\": }", [] { SettingsFile(g_getdecode("res/analytics.json")); },
         "res/analytics.json:2: syntax error while parsing value - unexpected '}'; expected '[', '{', or a literal\n"},
    };

    const float usual = narrowest;
    for (const auto& one : cases) EXPECT_EQ(toldOf(one.file, one.content, one.use), one.told);
    narrowest = usual;
    forgetFiles();
    loadTabToKeyTab("TAB_Mail");
}

// An update must replace everything that is cached from the client's files. One visible or audible file of each kind is
// tried.
TEST_F(OperatorFiles, AnUpdateReplacesWhatIsKeptOfThem) {
    const auto seen = [] {
        Canvas canvas;
        canvas.begin({300, 100}, 1);
        float x = 0;
        for (const char* path : {"look/sign-notice", "place/summon/hall", "res/icon/Item/item_90001.png"})
            canvas.picture(pictureOf(path), {std::exchange(x, x + 60), 0, 60, 100});
        canvas.text("灯笼", {x, 20}, {50}, {.color = themeColor("b500").value_or(Color())});
        canvas.end();
        const std::vector<uint8_t> pixels = canvas.read().rgba;
        std::string all(pixels.begin(), pixels.end());
        for (const double number : {double(textWidth("Wi", {50})), double(lookOf("Text", "recharge.big").font.size),
                                    double((*widgetFrom("res/ccs/Bullet.csb"))["Text_sorvendi"].text().size()),
                                    clipInfo(ClipKind::Interface, "35", "animation").length,
                                    clipInfo(ClipKind::Interface, "106", "animation").length,
                                    scores().find("res/music/ui/click")->second.peak})
            all += std::to_string(number) + " ";
        return all;
    };

    const struct {
        const char* file;
        std::string from, to;  // if `from` is empty, the file is new
    } cases[] = {
        {"res/look/pictures.xml", "F0803C", "2FA84F"},
        {"res/look/places/summon.xml", "<Put group=\"night\" x=\"0\"", "<Put group=\"night\" x=\"400\""},
        {"res/icon/Item/item_90001.png", "", pngOf({8, 8, std::vector<uint8_t>(8 * 8 * 4, 255)})},
        {"res/theme.xml", "b500=\"", "b500=\"2FA84F\" b501=\""},
        {"res/theme/recharge.xml", "size=\"40\"", "size=\"41\""},
        {"res/ccs/Bullet.xml", "size=\"25\"", "text=\"new\""},
        {"res/clips/interface.clip", "length=\"", "length=\"7"},
        {"res/uieffect/uieffect_106.clip", "length=\"", "length=\"7"},
        {"res/sounds/effects.xml", "peak=\".22\"", "peak=\".21\""},
        {"res/font/body.otf", readFile("res/font/body.otf"), readFile("res/font/bold.otf")},
    };

    // These kinds need no test: they are read each time, or belong to the installation.
    std::set<std::string> kinds{"maps", "report", "version", "version_big", "analytics.json", "config.json", "marlo"};
    const std::string before = seen();
    for (const auto& one : cases) {
        SCOPED_TRACE(one.file);
        kinds.insert(std::filesystem::path(one.file).lexically_relative("res").begin()->string());
        std::string content = one.from.empty() ? one.to : readFile(one.file);
        if (!one.from.empty())
            for (size_t at = 0; (at = content.find(one.from, at)) != content.npos; at += one.to.size())
                content.replace(at, one.from.size(), one.to);
        writeFile(one.file, content);
        forgetFiles();
        EXPECT_TRUE(seen() != before);
        removeFile("res");
        forgetFiles();
        EXPECT_TRUE(seen() == before);
    }
    for (const auto& entry : std::filesystem::directory_iterator("res"))
        EXPECT_TRUE(kinds.count(entry.path().filename())) << "what is kept of " << entry.path() << "?";
}

TEST_F(OperatorFiles, AFigureForTheMenusLeavesBattlesAndHeadsAlone) {
    writeFile("res/sbody/sbody_115121.clip",
              "<Model><Part name='all' picture='res/sbody/a.png'/><Clip name='holdon' length='1'/></Model>");
    forgetFiles();
    Node menu(Node::Kind::Panel);
    EXPECT_EQ(ClipPlayer::of(standBody(menu, "115121", .3f))->kind(), marlo() ? ClipKind::Anim : ClipKind::Body);
    EXPECT_EQ(ClipPlayer::of(*makeFigure("115121"))->kind(), ClipKind::Anim);
    EXPECT_LT(modelBox(ClipKind::Body, "115121", "ready").top, -200) << "the head is drawn from this model";
    removeFile("res");
    forgetFiles();
}

TEST_F(OperatorFiles, RowsThatNameWhatIsMissingAreTold) {
    const auto own = [](const std::string& row, const std::string& from,
                        const std::string& to) {  // one of the client's
        const std::string file = readFile("src/data/" + row.substr(0, row.find('[')) + "_1");
        const size_t begin = file.find(row + "=");
        std::string text = file.substr(begin, file.find('\n', begin) + 1 - begin);
        return text.replace(text.find(from), from.size(), to);
    };

    const struct {
        std::string row, text;
        std::vector<const char*> told;
    } cases[] = {
        {"TAB_Level[9000]",
         "TAB_Level[9000]={\"\",{{10011,2},{99,4}},1,1,1,\"\",1,77,0,0,0,0,{},{},0,0,0}\n",
         {"FirstClearReward: TAB_Drop has no row 7701", "u_Monster: TAB_Monster has no row 99",
          "nobody gets there: the stage before it is missing"}},
        {"TAB_Hero[11407]",
         own("TAB_Hero[11407]", "{114071,", "{77,"),
         {"u_SkillID: TAB_Skill has no row with GroupID 77"}},
        {"TAB_Gold[3]", own("TAB_Gold[3]", "8002", "80002"), {"u_Consume: TAB_Item has no row 80002"}},
        {"TAB_OpenShow[31]",
         own("TAB_OpenShow[31]", "city_tips", "cty_tips"),
         {"s_Icon: there is no picture res/icon/UIActivity/cty_tips.png"}},
    };

    for (const auto& one : cases) {
        const std::string name = one.row.substr(0, one.row.find('['));
        Table& table = *Table::named(name);
        const auto* rows = reinterpret_cast<const char*>(table.at(0));
        const size_t size = table.size();
        std::string expected;
        for (const char* mistake : one.told)
            expected += "src/data/" + name + "_90:2: " + one.row + ": " + mistake + "\n";
        const auto check = [&] {
            loadTabToKeyTab(name);
            checkTables();
        };
        EXPECT_EQ(toldOf("src/data/" + name + "_90", "\n" + one.text, check), expected);
        table.setRows(rows, size);
    }
}

TEST_F(OperatorFiles, AnInstallationIsCheckedAsAWhole) {
    const auto told = [&] {
        std::string all;
        for (const std::string& mistake : checkInstallation("configQDN"))
            if (mistake.find(place) == 0) all += mistake.substr(place.size() + 1) + "\n";
        return all;
    };
    writeFile("res/ccs/UIOwn.xml", "<Layout>\n<Image picture='res/own/flower.png'/>\n<Buton/></Layout>");
    writeFile("res/icon/Item/item_90001.png", "no picture");
    writeFile("res/icon/Item/item_90002.PNG", "found by nobody");
    writeFile("res/sanim/sanim_900.clip", "<Model>\n<part picture=''/></Model>");
    writeFile("res/music/ui/own.ogg", "no sound");
    writeFile("res/music/ui/own.flac", "");
    EXPECT_EQ(told(),
              "res/ccs/UIOwn.xml:2: there is no picture res/own/flower.png\n"
              "res/ccs/UIOwn.xml:3: no widget kind Buton\n"
              "res/icon/Item/item_90001.png: its content is no PNG\n"
              "res/icon/Item/item_90002.PNG: only .png is shown, and .ogg, .mp3 and .wav are played\n"
              "res/music/ui/own.flac: only .png is shown, and .ogg, .mp3 and .wav are played\n"
              "res/music/ui/own.ogg is no sound: Not an Ogg Vorbis audio stream\n"
              "res/sanim/sanim_900.clip:1: there is no Clip with a name\n"
              "res/sanim/sanim_900.clip:2: a model has no part\n");

    removeFile("res");
    writeFile("res/look/own.xml", "<Shapes>\n<Group name='own-lamp'");
    writeFile("res/ccs/UIOwn.xml", "<Layout><Image picture='look/own-lamp'/></Layout>");
    EXPECT_EQ(told(), "res/look/own.xml:2: Error parsing element attribute\n") << "and not all that would show it";
}

// The layout of an operator may leave out any widget, and hold something where the client puts a team.
TEST_F(OperatorFiles, AScreenWorksWithoutItsWidgets) {
    client.skipTo("sun 20:30").logInVeteran();  // when most contests are held
    for (const std::string& screen : screenNames()) {
        SCOPED_TRACE(screen);
        toldOf("res/ccs/" + screen + ".xml", "<Layout><Panel role='grid'><Text/></Panel></Layout>",
               [&] { client.openSample(screen).advance(.2); });
        g_manager->cleanAll();
    }
}

// Replaces each file that docs/operators.md names with a broken one. The client must read it at that place and report
// it.
TEST_F(OperatorFiles, ArtIsReadWhereThePageSays) {
    constexpr int64_t HERO = 11512;
    std::ifstream file("docs/operators.md");
    const std::string page{std::istreambuf_iterator<char>(file), {}};
    const std::regex art("res/[A-Za-z]+/[A-Za-z0-9_/]+[.](png|clip)");
    int count = 0;
    for (std::sregex_iterator each(page.begin(), page.end(), art), end; each != end; ++each, ++count) {
        const std::string path = each->str();
        forgetFiles();
        std::string told;
        for (const char* edition : {"", "marlo"}) {
            setEdition(edition);
            told += toldOf(path, "broken", [&] {
                Node& shelf = g_openDlgWithName("UITestShelf").root();
                for (const int64_t item : {DIAMONDS, HERO}) shelf.add(itemIcon(item));
                standHero(shelf.add(std::make_unique<Node>()), HERO, 1, 0, 1);
                client.open("UIHandbook", {{"starMod", HERO * 100 + 1}}).advance(.1);
                Canvas canvas;
                canvas.begin(client.stage().size(), .1f);
                draw(client.stage().root, canvas);
                canvas.end();
                g_manager->cleanAll();
            });
        }
        setEdition("");
        EXPECT_NE(told.find(path), std::string::npos) << path << " is never read";
    }
    EXPECT_GE(count, 6);
    forgetFiles();
}

TEST_F(OperatorFiles, ServersNamesWithoutARowAreTold) {
    const auto arrives = [&](const auto& message) { return [&, message] { client.answer(message); }; };
    EXPECT_EQ(toldOf("", "", [] { itemIcon(987654); }), "item 987654 has no row in TAB_Item\n");
    EXPECT_EQ(toldOf("", "", arrives(activity::MSG_ACTIVITY_GETDATA_RESP{.list = {{.gmid = 7, .activityid = 987}}})),
              "activity 987 with picture 0 has no row in TAB_ActivityDescribe: players can't see it\n");
    EXPECT_EQ(toldOf("", "", arrives(activity::MSG_ACTIVITY_LIST_RESP{.list = {{.gmid = 7, .activityid = 6987}}})),
              "activity 6987 is of no kind that there is: players can't see it\n");
    EXPECT_EQ(toldOf("", "", arrives(player::MSG_PLAYER_UPDATE_RESP{.player = {.lv = 3}})),
              "MSG_PLAYER_UPDATE_RESP without the player's id is dropped\n");
    EXPECT_EQ(toldOf("", "", arrives(item::MSG_ITEM_CREATE_RESP{.item = {{.id = 1, .configid = 987655}}})),
              "TAB_Item has no row 987655, which the server names\n");
    EXPECT_EQ(toldOf("", "", arrives(hero::MSG_HERO_CREATE_RESP{.hero = {{.id = 1, .configid = 987}}})),
              "TAB_Hero has no row 987, which the server names\n");
    EXPECT_EQ(
        toldOf("", "", arrives(mail::MSG_MAIL_LOAD_RESP{.mail = {{.id = 1, .attachment = {{.itemid = 987656}}}}})),
        "TAB_Item has no row 987656, which the server names\n");
    const int64_t hero = g_tabSrc<TAB_StarModel>()[0].HeroId;
    EXPECT_EQ(toldOf("", "", arrives(hero::MSG_HERO_CREATE_RESP{.hero = {{.id = 1, .configid = hero, .star = 99}}})),
              Words({"TAB_StarModel has no row of hero ", hero, " with 99 stars, which the server names\n"}).text);
    EXPECT_EQ(toldOf("", "", arrives(artifact::MSG_ARTIFACT_LIST_RESP{.artifact = {{.configid = 987}}})),
              "TAB_Artifact has no row 987, which the server names\n");
    EXPECT_EQ(toldOf("", "", arrives(mission::MSG_MISSION_GET_LIST_RESP{.list = {{.configid = 987, .datatype = 6}}})),
              "TAB_MainTask has no row 987, which the server names\n");
    EXPECT_EQ(
        toldOf("", "", arrives(player::MSG_PLAYER_UPDATE_RESP{.player = {.id = 1, .configid = 1, .levelid = 987654}})),
        "TAB_Level has no row 987654, which the server names\n"
        "TAB_RoleHead has no row 1, which the server names\n");
    const battle::Round round{.round = 1,
                              .warrior = {{.id = 1, .wtype = heroType, .configid = 987, .position = 1}},
                              .action = {{.atype = 9}, {.atype = skillAction, .configid = -5, .costerid = 3}}};
    EXPECT_EQ(toldOf("", "", [&] { getBattleData({.sceneid = 1, .goundid = 987, .round = {round}}); }),
              "battle on ground 987: the ground has no row in TAB_FightGround\n"
              "battle on ground 987: warrior 987 of wtype 1 has no row\n"
              "battle on ground 987: no action has the atype 9\n"
              "battle on ground 987: effect -5 has no row in TAB_Effect\n"
              "battle on ground 987: who acts in round 1, 3, is none of its warriors\n");
    client.answer(mail::MSG_MAIL_LOAD_RESP{.mail = {{.id = 1, .configid = 987}}});
    EXPECT_EQ(toldOf("", "", [&] { client.open("UIMail").advance(.1); }), "mail template 987 has no row in TAB_Mail\n");
}

TEST_F(OperatorFiles, PackagesThatLeaveAClientBehindAreTold) {
    const auto offers = [](const char* packages) {
        return [=] { versionStep(strToTable(Words{R"({"res":0,"up_gn":true,"up_packages":[)", packages, "]}"}.text)); };
    };
    EXPECT_EQ(toldOf("", "", offers(R"({"ion_s":"1.0.1","ion":"1.0.2"},{"ion_s":"1.0.2","ion":"1.0.10"})")),
              "update: no package leads on from version 1.0.0, though there is 1.0.10\n");
    EXPECT_EQ(toldOf("", "", offers(R"({"ion_s":"0.9","ion":"1.0.0"})")), "");
}

TEST_F(OperatorFiles, ActivitiesThatTakeEachOthersPlaceAreTold) {
    const auto publishes = [&](int64_t picture, int64_t outside) {
        return [&, picture, outside] {
            activity::MSG_ACTIVITY_LIST_RESP list;
            activity::MSG_ACTIVITY_GETDATA_RESP data;
            for (const auto& [gmid, its] : {std::pair(7, int64_t(1)), {8, picture}}) {
                list.list.push_back({.gmid = gmid, .activityid = 1021, .outside = outside});
                data.list.push_back({.gmid = gmid, .activityid = 1021, .endtime = INT32_MAX, .picture = its});
            }
            client.answer(list).answer(data);
            formatEventsAct();
        };
    };
    g_player.lv = 50;
    EXPECT_EQ(toldOf("", "", publishes(2, 190)),
              "activity 1021 has the outside 190 of another one, which takes its button: it is not shown\n");
    EXPECT_EQ(toldOf("", "", publishes(1, 2)),
              "activity 1021 with picture 1 runs twice, as gmid 7 and 8: only the latter is shown\n");
}

TEST_F(OperatorFiles, AnswersOfTheWebThatCannotBeReadAreTold) {
    useServer("https://game.example");
    client.web("https://game.example/master/GM/api/writNoinfo", R"({"notics": [)");
    EXPECT_EQ(toldOf("", "", [&] { client.open("UILoginNotice").advance(.1); }),
              "https://game.example/master/GM/api/writNoinfo gives no JSON\n");
}

TEST(PracticeGame, TheVeteranBeginsWithoutTheTablesThatAnOperatorLeavesOut) {
    for (const char* name : {"TAB_NationalHero", "TAB_PurgatoryTower", "TAB_TreasureLevel"}) {
        Client client;
        Table& table = *Table::named(name);
        const auto* rows = reinterpret_cast<const char*>(table.at(0));
        const size_t size = table.size();
        table.setRows(rows, 0);
        EXPECT_EQ(client.logInVeteran().role().player.lv, 150) << name;
        table.setRows(rows, size);
    }
}

TEST(Config, AnAddressEndsWithItsHost) {
    useServer("https://game.example/");
    EXPECT_EQ(CONNECT_IP_ADDRESS + console_ip_address, "https://game.examplehttps://game.example");
    useServer("http://127.0.0.1");
}
