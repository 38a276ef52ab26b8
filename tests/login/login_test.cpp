// The way to the login screen and through it. It depends on platform, build, edition and review mode.
#include "proto/login.h"

#include <sstream>

#include "app/login/UILoginMain.h"
#include "app/login/reentry.h"
#include "app/login/server_groups.h"
#include "app/login/start.h"
#include "cache/LoginCache.h"
#include "cache/account.h"
#include "cache/minors.h"
#include "cache/player.h"
#include "client.h"
#include "frame/config.h"
#include "frame/game_user_default.h"
#include "frame/network.h"
#include "platform/schedule.h"
#include "practice/fake_phone.h"
#include "proto/activity.h"
#include "proto/item.h"
#include "tables/device.h"

namespace {
// A client on some platform, with some build and edition, and perhaps in review mode.
struct Kind {
    practice::FakePhone phone{Value()};  // which answers nothing
    Client client;

    explicit Kind(Platform on = Platform::Desktop, const char* build = "taskoir", const char* edition = "",
                  bool reviewed = false)
        : client(edition) {
        platform = on;
        FAXINGNAME = build;
        g_is_ios_check = reviewed;
        useServer("http://127.0.0.1");
    }

    std::string asked() {  // the backends, by the last part of the address
        std::string all, line;
        for (std::istringstream lines(client.sent()); std::getline(lines, line);) {
            const std::string path = line.substr(0, line.find('?'));
            all += (all.empty() ? "" : " ") + path.substr(path.find_last_of("/ ") + 1);
        }
        return all;
    }
};

TEST(Start, TakesTheRoadOfItsPlatformAndBuild) {
    const struct {
        Platform platform;
        const char *build, *phone, *asked;
        bool resources;
    } roads[] = {{Platform::Desktop, "taskoir", "", "version", true},
                 {Platform::Desktop, "qorvm", "", "version", true},
                 {Platform::Ios, "qorvm", "iPhoneIsNeedAutoLiuhai\ngetDeviceKinds", "version", true},
                 {Platform::Android, "taskoir", "isBangs\ngetChannelId", "version", false},
                 {Platform::Android, "jov", "isBangs\ngetObbPath", "", false},
                 {Platform::Android, "qorvm", "isBangs", "", false}};

    for (const auto& road : roads) {
        SCOPED_TRACE(std::string(road.build) + " on " + std::to_string(int(road.platform)));
        Kind kind(road.platform, road.build);
        MyApp app;
        app.run();
        kind.client.advance(1.9);
        EXPECT_EQ(kind.asked(), "");
        for (int i = 0; i < 12; i++) kind.client.advance(1 / 60.);
        EXPECT_EQ(kind.client.isOpen("UILoadResouse"), road.resources);
        EXPECT_EQ(kind.phone.heard(), road.phone);
        EXPECT_EQ(kind.asked(), road.asked);
    }
}

TEST(Start, GoesOnWithWhatThePhoneSays) {
    Kind kind(Platform::Android, "qorvm");
    MyApp app;
    app.run();
    kind.client.advance(10);
    EXPECT_EQ(kind.asked(), "");
    sdk_begin_game();
    kind.client.advance(1.1);
    EXPECT_EQ(kind.asked(), "version");
    EXPECT_FALSE(g_manager->root.find("LoadingImg")) << "it waits for the channel";
    sdk_setChannelId("7");
    kind.client.advance(.1);
    sdk_begin_game();  // the phone may say everything twice
    sdk_setObbPath("main.1.obb");
    EXPECT_FALSE(kind.client.isOpen("Logo") || kind.client.isOpen("UILoadResouse")) << "the game has begun";
}

TEST(Start, GoesOnWithTheExpansionFile) {
    for (const char* path : {"", "main.1.obb"}) {
        Kind kind(Platform::Android, "jov");
        MyApp app;
        app.run();
        kind.client.advance(2.1);
        sdk_setObbPath(path);
        EXPECT_EQ(kind.client.isOpen("UILoadResouse"), *path != 0);
        kind.client.advance(.1);
        EXPECT_EQ(kind.asked(), "version");
    }
}

TEST(Start, RemembersTheLanguageThatThePlayerChose) {
    Kind kind;
    MyApp app("th");
    app.run();
    EXPECT_EQ(g_language, "th");
    GameUserDefault::setString("game_language", "en");
    app.run();
    EXPECT_EQ(g_language, "en");
}

TEST(Start, ShowsFailuresWhereTheBuildSaysSo) {
    const struct {
        Platform platform;
        bool quiet, phonesShow, shown;
        const char* phone;
    } cases[] = {{Platform::Desktop, false, false, true, ""},
                 {Platform::Desktop, true, true, false, ""},
                 {Platform::Android, false, true, true, R"(reportException ["a callback of 2 failed: lantern"])"},
                 {Platform::Android, false, false, false, R"(reportException ["a callback of 3 failed: lantern"])"}};

    for (const auto& one : cases) {
        Kind kind(one.platform);
        NO_PRINT_LOG = one.quiet;
        SHOW_ERROR_LOG = one.phonesShow;
        MyApp app;
        onReport = nullptr;
        for (int i = 0; i < 2; i++)  // told once
            guarded([] { throw std::runtime_error("lantern"); }, std::to_string(&one - cases));
        kind.client.advance(0);
        EXPECT_EQ(kind.client.isOpen("UIErrorCode"), one.shown) << &one - cases;
        EXPECT_EQ(kind.phone.heard(), one.phone);
        NO_PRINT_LOG = SHOW_ERROR_LOG = false;
    }
}

TEST(Version, DecidesWhatComesBeforeTheGame) {
    const std::pair<const char*, VersionStep> cases[] = {
        {"", VersionStep::EnterGame},
        {R"({"res":0,"way":"http://x"})", VersionStep::EnterGame},
        {R"({"res":0,"up_program":true,"up_gn":true})", VersionStep::ForcedUpdate},
        {R"({"res":0,"up_program":0})", VersionStep::ForcedUpdate},
        {R"({"res":0,"up_program":false,"up_gn":true,"up_packages":[{"ion_s":"0.9"},{"ion_s":"1.0.0"}]})",
         VersionStep::Packages},
        {R"({"res":0,"up_gn":true,"up_packages":[{"ion_s":"0.9"}]})", VersionStep::EnterGame},  // all are here
        {R"({"res":0,"up_program":true,"clear":true})", VersionStep::EnterGame},
        {R"({"res":3,"up_program":true})", VersionStep::EnterGame},
        {R"({"res":"busy","up_program":true})", VersionStep::EnterGame},
        {R"({"up_program":true})", VersionStep::EnterGame},
        {"<html>", VersionStep::EnterGame}};
    for (const auto& [answer, step] : cases) EXPECT_EQ(versionStep(strToTable(answer)), step) << answer;
}

TEST(Version, WhatCameOverTlsLeadsToNothingLess) {
    Kind kind;
    const std::pair<const char*, bool> cases[] = {{"https://game.example", true},
                                                  {"http://127.0.0.1:8080", true},
                                                  {"http://localhost/game", true},
                                                  {"http://[::1]:80", true},
                                                  {"http://game.example", false},
                                                  {"game.example:9000", false},
                                                  {"http://127.example.com", false},
                                                  {"http://127.0.0.1.example.com", false},
                                                  {"http://127.0.0.1:1@game.example", false},
                                                  {"http://localhost@game.example", false}};
    MyApp app;
    for (const auto& [way, followed] : cases) {
        useServer("https://console.example");
        g_versionData = Value{{"way", way}};
        enterGame();
        EXPECT_EQ(CONNECT_IP_ADDRESS, followed ? way : "https://console.example");
    }
    EXPECT_TRUE(mayFollow("http://console.example", "http://game.example"));
}

TEST(Version, AnOldClientCannotEnterAndMayLeave) {
    Kind kind(Platform::Android);
    MyApp app;
    g_sdkChannelId = "1";
    kind.client.web("http://127.0.0.1/master/GM/api/version",
                    R"({"res":0,"up_program":true,"url_program":"https://game.example/new"})");
    g_getUpdateResHttpInfo();
    kind.client.advance(.1);
    kind.phone.heard();
    kind.client.tap("Button_Sure").advance(.1);
    EXPECT_EQ(kind.phone.heard(), R"(openUrl ["https://game.example/new"])");
    EXPECT_TRUE(kind.client.isOpen("UISureAgain")) << "asks again";
    EXPECT_FALSE(g_manager->root.find("LoadingImg"));
}

// --- logging in ------------------------------------------------------------------------------------------------------
login::MSG_LOGIN_LOGIN_ACCOUNT_RESP someServers() {
    login::MSG_LOGIN_LOGIN_ACCOUNT_RESP answer;
    answer.servertime = 1700000000;
    answer.account.last_server = 3;
    answer.account.actors = {{.id = 1, .lv = 9, .serverid = 4, .logintime = 50},
                             {.id = 2, .lv = 3, .serverid = 2, .logintime = 90},
                             {.id = 3, .serverid = 77}};
    answer.servers = {
        {.id = 1, .name = "甲", .flag = 1, .status = 2, .title = "1区", .zone = "东", .zoneIndex = 1, .idname = 1},
        {.id = 2, .name = "乙", .flag = 2, .status = 3, .title = "2区", .zone = "东", .zoneIndex = 1, .idname = 2},
        {.id = 3, .name = "丙", .flag = 1, .status = 5, .title = "3区", .zone = "西", .zoneIndex = 2, .idname = 3},
        {.id = 4, .name = "丁", .flag = 3, .status = 0, .title = "4区", .zone = "南", .zoneIndex = 3, .idname = 4},
        {.id = 5, .name = "戊", .flag = 1, .status = 4, .title = "5区", .zone = "西", .zoneIndex = 2, .idname = 5}};
    return answer;
}

TEST(Login, AsksWhomThePlatformKnows) {
    const struct {
        Platform platform;
        const char *build, *phone, *asked;
    } roads[] = {{Platform::Desktop, "taskoir", "", "switchpay writNoinfo"},
                 {Platform::Android, "taskoir", "userLogin", "switchpay writNoinfo"},
                 {Platform::Ios, "jov2", "sdkAppLogin", "switchpay writNoinfo"},
                 {Platform::Ios, "taskoir", "", "get_honest switchpay writNoinfo"}};

    for (const auto& road : roads) {
        SCOPED_TRACE(std::string(road.build) + " on " + std::to_string(int(road.platform)));
        Kind kind(road.platform, road.build);
        GameUserDefault::setString("userID_" + FAXINGNAME, "lantern");
        g_openDlgWithName("UILoginMain");
        EXPECT_EQ(kind.phone.heard(), road.phone);
        EXPECT_EQ(kind.asked(), road.asked);
        kind.client.advance(.1);
        EXPECT_EQ(kind.phone.heard(), road.platform == Platform::Ios && !*road.phone ? "sdkAppLogin" : "");
    }
}

TEST(Login, WaitsUntilTheConsoleSaysWhetherIdentitiesAreChecked) {
    Kind kind(Platform::Ios);
    kind.client.web("http://127.0.0.1/master/GM/api/get_honest", "1");
    g_openDlgWithName("UILoginMain");
    g_sdkValidated = true;  // the phone has reported a login by itself
    g_manager->find<UILoginMain>("UILoginMain")->sdkUserLogin(g_sdkUserId = "u7", g_sdkTokenId = "t7");
    EXPECT_EQ(kind.client.sent().find("MSG_LOGIN"), std::string::npos);
    kind.client.advance(.1);
    EXPECT_NE(kind.client.sent().find("needidcard: 1"), std::string::npos);
}

TEST(Login, EntersOnceWithTheBoxTicked) {
    Kind kind;
    Client& client = kind.client;
    client.open("UILoginMain").answer(someServers());
    EXPECT_EQ(client.text("Text_server_name"), "丙");
    client.sent();
    client.tap("CheckBox_help").tap("Button_enter_game");
    EXPECT_EQ(client.sent(), "");
    EXPECT_EQ(client.toasts(), g_getStrById(1603 /*请先阅读并同意《用户协议…*/));
    client.tap("CheckBox_help").tap("Button_enter_game").tap("Button_enter_game");
    EXPECT_EQ(client.sent(), "MSG_LOGIN_ENTER_GAME_REQ serverid: 3");
    client.answer(login::MSG_LOGIN_ENTER_GAME_RESP{.returncode = 1002}).tap("Button_enter_game");
    EXPECT_EQ(client.sent(), "MSG_LOGIN_ENTER_GAME_REQ serverid: 3");
}

TEST(Login, TellsThePlayerAndTheLogWhatTheServerLeavesOut) {
    Kind kind;
    Client& client = kind.client;
    testing::internal::CaptureStdout();
    client.open("UILoginMain").answer(login::MSG_LOGIN_LOGIN_ACCOUNT_RESP{.servertime = 1700000000});
    EXPECT_TRUE(client.shows("Button_login_show"));
    EXPECT_EQ(client.toasts(), "暂时没有可以进入的服务器，请稍后再试");

    client.answer(login::MSG_LOGIN_LOGIN_ACCOUNT_RESP{.servers = {{.id = 4}, {.id = 7, .name = "甲", .status = 2}}});
    EXPECT_EQ(client.text("Text_server_name"), "甲") << "for a new account, though nobody recommends it";

    g_openDlgWithName("UILoading", DlgManager::_touchLayer, {{"msg", true}});
    client.answer(player::MSG_PLAYER_ENTER_SECEN_RESP{.servername = "甲"}).advance(7);
    EXPECT_TRUE(client.isOpen("UILoginMain") && !client.isOpen("UICity"));
    EXPECT_EQ(client.toasts(), "没有收到角色信息，请稍后再试");
    const std::string log = testing::internal::GetCapturedStdout();
    for (const char* missing : {"`servers`", "`player`"}) EXPECT_NE(log.find(missing), std::string::npos) << log;
}

TEST(Login, ANewAccountComesToRoleCreation) {
    const struct {
        const char* edition;
        bool reviewed;
        const char *first, *then;
    } cases[] = {{"", false, "UITheFirst", "UIRole"},
                 {"marlo", false, "UIRole", "UIRole"},
                 {"", true, "UILoading", "UIRole"},
                 {"marlo", true, "UIRole", "UIRole"}};

    for (const auto& one : cases) {
        SCOPED_TRACE(std::string(one.edition) + (one.reviewed ? " reviewed" : ""));
        Kind kind(Platform::Desktop, "taskoir", one.edition, one.reviewed);
        kind.client.open("UILoginMain").answer(someServers());
        g_manager->find<UILoginMain>("UILoginMain")->enterGame();
        kind.client.answer(login::MSG_LOGIN_ENTER_GAME_RESP{.returncode = 1006});
        EXPECT_TRUE(kind.client.isOpen(one.first));
        if (UIBase* prologue = g_manager->find("UITheFirst")) prologue->closeUI();
        kind.client.advance(.3);
        EXPECT_TRUE(kind.client.isOpen(one.then));
        g_manager->find("UIRole")->closeUI();
        kind.client.advance(.1);
        kind.client.answer(item::MSG_ITEM_BAG_RESP{});
        EXPECT_TRUE(kind.client.isOpen("UILoginMain")) << "the way back, even if something else comes late";
    }
}

TEST(Login, ComesBackToTheSameServerAsTheSamePlayer) {
    const struct {
        Platform platform;
        const char* request;
    } cases[] = {{Platform::Desktop, "account: \"lantern\" passwd: \"secret\" version: \"1.0.0\""},
                 {Platform::Android, "account: \"u7\" passwd: \"u7\" token: \"t7\" version: \"1.0.0\" channel: \"5\""}};

    for (const auto& one : cases) {
        Kind kind(one.platform);
        Client& client = kind.client;
        g_account = "lantern";
        g_passwd = "secret";
        if (one.platform != Platform::Desktop) {
            g_sdkUserId = "u7";
            g_sdkTokenId = "t7";
            g_sdkChannelId = "5";
        }
        client.answer(someServers());
        LoginCache->last_server = 2;  // as the player has chosen
        loginAutoEnter();
        EXPECT_EQ(client.sent(), "MSG_LOGIN_AUTOENTER_GAME_REQ " + std::string(one.request) + " relogin: 1");
        login::MSG_LOGIN_AUTOENTER_GAME_RESP answer;
        answer.servers = someServers().servers;
        answer.account = someServers().account;
        client.answer(answer);
        EXPECT_EQ(client.sent(), "MSG_LOGIN_ENTER_GAME_REQ serverid: 2");
        EXPECT_EQ(LoginCache->last_server, 2);
        g_sdkUserId = g_sdkTokenId = "";
    }
}

TEST(Login, WhoComesAfterARefusedPlayerGetsHisOwnServer) {
    Client client;
    client.open("UILoginMain").answer(someServers());
    UILoginMain& screen = *g_manager->find<UILoginMain>("UILoginMain");
    screen.changeServer(2);
    screen.setAccountAnPsd("lantern", "secret");
    screen.logInAgain();  // the connection was lost
    client.answer(login::MSG_LOGIN_LOGIN_ACCOUNT_RESP{.returncode = 1002}).answer(someServers());
    EXPECT_EQ(LoginCache->last_server, 3);
}

TEST(Login, ServersStandInTheirGroups) {
    Client client;
    client.answer(someServers());
    std::string all;
    for (const ServerGroup& group : serverGroups()) {
        all += group.name + ":";
        for (const login::Server& server : group.servers) all += std::to_string(server.id);
        all += " ";
    }
    EXPECT_EQ(all, ":2531 我的角色:24 西:53 东:21 ");
    const std::pair<int64_t, int64_t> icons[] = {{3, 1}, {5, 2}, {2, 3}, {1, 4}, {0, 0}, {4, 0}, {6, 0}};
    for (const auto& [status, icon] : icons) EXPECT_EQ(serverIcon({.status = status}), icon) << status;
}

TEST(Login, ARoleIsShownBeforeItsServerIsEntered) {
    Kind kind;
    Client& client = kind.client;
    client.open("UILoginMain").answer(someServers());
    client.sent();
    client.tap("Panel_server").tap("ListView_all_server[0]/Panel_all_server_item");
    EXPECT_EQ(client.text("ListView_all_server[1]/Text_lv"), "Lv.3");
    EXPECT_EQ(client.sent(), "");
    client.tap("ListView_all_server[1]/Panel_player_select");
    EXPECT_EQ(client.sent(), "MSG_LOGIN_ENTER_GAME_REQ serverid: 2");
    EXPECT_FALSE(client.isOpen("UILoginServer"));
}

TEST(Login, ADoubleTapOnTheOwnServerEntersNoOther) {
    Kind kind;
    Client& client = kind.client;
    login::MSG_LOGIN_LOGIN_ACCOUNT_RESP answer{.account = {.actors = {{.id = 1, .serverid = 13}}}};
    for (int64_t id = 1; id <= 20; id++) answer.servers.push_back({.id = id, .flag = 1, .status = 2, .idname = id});
    client.open("UILoginMain").answer(answer).tap("Panel_server").advance(1);
    client.sent();
    const Point finger = client.widget("ListView_all_server[7]/Panel_all_server_item").centre();
    for (int time = 0; time < 2; time++) {
        for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
        client.advance(.35);
    }
    EXPECT_EQ(client.sent(), "");
    EXPECT_TRUE(client.isOpen("UILoginServer")) << "the list has moved under the finger";
}

TEST(Login, AccountsAreRegisteredWithAFittingPassword) {
    Kind kind;
    Client& client = kind.client;
    client.open("UILoginMain").tap("Button_login_show").sent();
    client.type("TextField_1", "lantern").tap("Button_regist").type("TextField_2", "纸灯").tap("Button_regist");
    EXPECT_EQ(client.toasts(),
              g_getStrById(2185 /*请输入账号和密码*/) + "\n" + g_getStrById(494 /*内容含有不当词语或特殊字…*/));
    client.type("TextField_2", "secret").tap("Button_regist").tap("Button_regist");
    EXPECT_EQ(client.sent(), "MSG_LOGIN_CREATE_ACCOUNT_REQ account: \"lantern\" passwd: \"secret\" version: \"1.0.0\"");
    client.type("TextField_2", "other").answer(login::MSG_LOGIN_CREATE_ACCOUNT_RESP{});
    EXPECT_NE(client.sent().find("passwd: \"secret\""), std::string::npos) << "with what was registered";
    client.tap("Button_regist");
    EXPECT_EQ(client.sent().find("CREATE_ACCOUNT"), std::string::npos) << "it has been made";
    client.answer(someServers());
    EXPECT_EQ(GameUserDefault::getString("userID_taskoir"), "lantern");
    EXPECT_FALSE(client.isOpen("UILogin"));

    g_ownPass = "pass";  // the player's own game asks for no password
    client.tap("Button_change_login").type("TextField_1", "forgetful").tap("Button_login");
    EXPECT_NE(client.sent().find("account: \"forgetful\" passwd: \"pass\""), std::string::npos);
    client.answer(someServers());
    EXPECT_EQ(g_passwd, "pass") << "for the login after a lost line";
}

TEST(Login, TestersHaveAChannelOfTheirOwn) {
    Kind kind;
    MyApp app;
    for (const bool forPlayers : {true, false}) {
        g_manager->cleanAll();
        NO_PRINT_LOG = forPlayers;
        kind.client.open("UILoginNotice").advance(.7);
        const Point text = kind.client.widget("ListView_explain").centre();
        for (int i = 0; i < 10; i++)
            for (const auto phase : {Touch::Began, Touch::Ended}) kind.client.stage().touch(phase, text);
        kind.client.advance(.1).advance(1.1);
        EXPECT_EQ(kind.client.sent().find("channel=9999") == std::string::npos, forPlayers);
    }
}

// --- who may play when -----------------------------------------------------------------------------------------------
TEST(Minors, PlayFromEightToNineAndOnHolidays) {
    Kind kind(Platform::Ios);
    const auto at = [](int hour, int day, int month, int year) {
        return g_getAppointTimestamp(0, 30, hour, day, month, year);
    };

    const struct {
        const char* id;
        int64_t now;
        bool held;
    } cases[] = {{"110101200509180011", at(19, 18, 9, 2023), false},  // 18 today
                 {"110101200509190011", at(19, 18, 9, 2023), true},   // tomorrow
                 {"110101200509190011", at(20, 18, 9, 2023), false},
                 {"", at(19, 1, 10, 2021), true},  // a holiday
                 {"", at(20, 1, 10, 2021), false},
                 {"110101200609190011", at(9, 1, 10, 2021), false},
                 {"110101200609190011", at(9, 8, 10, 2021), false},
                 {"110101200609190011", at(9, 9, 10, 2021), true},
                 {"110101850919001", at(9, 9, 10, 2021), false},  // of the old kind: born in 1985
                 {"1101012005x9190011", at(9, 9, 10, 2021), true}};
    g_authentication = 1;
    for (const auto& one : cases) {
        g_id_card = one.id;
        setServerTime(one.now);
        EXPECT_EQ(keptOutByMinorsRule(), one.held) << one.id << " at " << one.now;
    }
    for (const auto& [on, build, check] : std::initializer_list<std::tuple<Platform, const char*, int64_t>>{
             {Platform::Android, "taskoir", 1}, {Platform::Ios, "jov", 1}, {Platform::Ios, "taskoir", 0}}) {
        platform = on;
        FAXINGNAME = build;
        g_authentication = check;
        EXPECT_FALSE(keptOutByMinorsRule());
    }
}

TEST(Minors, TheNoticeComesUntilItIsConfirmed) {
    Kind kind(Platform::Ios);
    Client& client = kind.client;
    client.logIn().skipTo("10:00");
    client.open("UIMainHomeTitle");
    const std::string child = Words{"110101", g_FormatUnixTime2Date(g_server_time).year - 12, "01010011"}.text;
    for (const auto& [idCard, check] : {std::pair(child, 0), {std::string(), 1}}) {
        g_id_card = idCard;
        g_authentication = check;
        EXPECT_FALSE(client.advance(.3).isOpen("UISureAgain")) << "nobody checks, or nobody knows";
    }
    g_id_card = child;
    client.advance(.3);
    g_confirm("另一个问题", [] {});
    kind.phone.heard();
    EXPECT_EQ(client.tap("Button_Sure").advance(1).text("Text_tips"), g_getStrById(3262 /*根据防沉迷规定，未成年人…*/));
    EXPECT_FALSE(client.tap("Button_Sure").advance(.3).isOpen("UISureAgain"));
    EXPECT_EQ(kind.phone.heard(), "sdkAppLogout");
}

TEST(Minors, SayWhoTheyAreOrLeave) {
    Kind kind(Platform::Ios);
    Client& client = kind.client;
    g_authentication = 1;
    client.open("UIRealName", Value::list({1, "user"})).tap("Button_sure");
    EXPECT_EQ(client.toasts(), g_getStrById(3252 /*请输入正确的姓名和身份证…*/));
    client.type("TextField_1", "李 雷").tap("Button_sure");
    EXPECT_EQ(client.toasts() + client.sent(), g_getStrById(3252 /*请输入正确的姓名和身份证…*/));
    // Only the console knows which documents it accepts.
    client.type("TextField_2", "H1234567800").web("http://127.0.0.1/master/GM/api/realcheck", "0");
    client.tap("Button_sure").advance(.1);
    EXPECT_EQ(client.sent(),
              "GET http://127.0.0.1/master/GM/api/realcheck?accountid=user&name=%E6%9D%8E%20%E9%9B%B7&id=H1234567800");
    EXPECT_TRUE(client.isOpen("UIRealName"));
    client.web("http://127.0.0.1/master/GM/api/realcheck", "2").tap("Button_sure").advance(.1);
    EXPECT_FALSE(client.isOpen("UIRealName"));
    EXPECT_EQ(g_id_card, "H1234567800");
    client.open("UIRealName", Value::list({1, "user"})).tap("Button_no").tap("Button_Sure");
    EXPECT_TRUE(g_manager->quit);
}

// --- into the game ---------------------------------------------------------------------------------------------------
TEST(Role, ItsNameMustBeOne) {
    Kind kind;
    Client& client = kind.client;
    g_versionData = strToTable(R"({"proCode":"120000","cityCode":999999})");
    client.open("UIRole").advance(1);
    EXPECT_NE(client.text("TextField_name"), "") << "a name is offered";
    client.type("TextField_name", "提 灯").tap("Button_role").type("TextField_name", "提灯★").tap("Button_role");
    EXPECT_EQ(client.toasts(),
              g_getStrById(494 /*内容含有不当词语或特殊字…*/) + "\n" + g_getStrById(2737 /*名字中含有不能使用的字符*/));
    client.type("TextField_name", "提灯人").tap("Button_women").tap("Button_role").tap("Button_role");
    const int64_t city = g_tabSrc<TAB_Area>([](const TAB_Area& row) { return row.ProvinceId == 120000; })[0]->CityId;
    EXPECT_EQ(client.sent(), "MSG_PLAYER_CREATE_PLAYER_REQ name: \"提灯人\" configid: 2 province: 120000 city: " +
                                 std::to_string(city));
}

TEST(Role, ATapTooManyOnThePrologueDoesNotLeave) {
    Kind kind;
    Client& client = kind.client;
    const Size size = client.stage().size();
    const Point sky{360, size.height - 40};
    const auto staysAfterATapAt = [&](Point finger) {
        for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
        return client.advance(.1).isOpen("UIRole");
    };
    client.open("UITheFirst").widget("Button_first_jump").setVisible(true);
    client.advance(.1);
    const Point skip = client.widget("Button_first_jump").centre();
    g_manager->cleanAll();
    client.open("UIRole");
    EXPECT_TRUE(staysAfterATapAt(sky));
    client.advance(1);
    EXPECT_TRUE(staysAfterATapAt(skip));
    EXPECT_FALSE(staysAfterATapAt(sky));
}

TEST(Login, NoticesComeByThemselvesOnlyIfThereAreAny) {
    Kind kind;
    const std::pair<const char*, bool> answers[] = {
        {"", false}, {"{}", false}, {R"({"notics": []})", false}, {R"({"notics": [{"title": "a"}]})", true}};
    for (const auto& [answer, opens] : answers) {
        g_manager->cleanAll();
        kind.client.web(console_ip_notice_address + "/master/GM/api/writNoinfo", answer);
        EXPECT_EQ(kind.client.open("UILoginMain").advance(.2).isOpen("UILoginNotice"), opens) << answer;
    }
    kind.client.web(console_ip_notice_address + "/master/GM/api/writNoinfo", "{}");
    g_manager->cleanAll();
    kind.client.open("UILoginMain").advance(.2);
    EXPECT_TRUE(kind.client.tap("Button_announcement").advance(.2).isOpen("UILoginNotice")) << "the player asks for it";
    g_manager->find("UILoginNotice")->hide();  // like a greeting that waits for its notices
    EXPECT_TRUE(kind.client.tap("Button_announcement").shows("UILoginNotice/Button_Sure")) << "at the first tap";
}

TEST(Loading, WaitsForItsStepsThePlayerAndTheActivities) {
    Kind kind;
    Client& client = kind.client;
    const player::MSG_PLAYER_ENTER_SECEN_RESP entered{.player = {.id = 7, .lv = 3, .servertime = 1700000000}};
    activity::MSG_ACTIVITY_GETDATA_RESP activities;
    activities.list.resize(2);
    g_openDlgWithName("UILoading", DlgManager::_touchLayer, {{"msg", true}});
    std::string bar;
    for (int i = 0; i < 8; i++, client.advance(1 / 60.)) bar += client.text("Text_dec").substr(9);
    EXPECT_EQ(bar, "12%25%37%50%62%75%87%100%");
    client.answer(entered);
    EXPECT_FALSE(client.isOpen("UICity"));
    client.answer(activities);
    EXPECT_TRUE(client.isOpen("UICity") && !client.isOpen("UILoading"));

    activities.list.resize(1);
    for (const int64_t published : {2, 1}) {
        g_manager->cleanAll();
        g_openDlgWithName("UILoading", DlgManager::_touchLayer, {{"msg", true}});
        activity::MSG_ACTIVITY_LIST_RESP all;
        all.list.resize(size_t(published));
        client.answer(all).answer(entered).advance(.2).answer(activities);
        EXPECT_EQ(client.isOpen("UICity"), published == 1);
    }

    g_manager->cleanAll();
    g_openDlgWithName("UILoading", DlgManager::_touchLayer, {{"msg", true}});
    client.answer(entered).advance(5.8);
    EXPECT_FALSE(client.isOpen("UICity"));
    client.advance(.3);
    EXPECT_TRUE(client.isOpen("UICity")) << "activities that never come";

    g_manager->cleanAll();
    g_openDlgWithName("UILoading", DlgManager::_touchLayer, {{"msg", true}});
    client.advance(7);
    EXPECT_FALSE(client.isOpen("UICity")) << "without a player there is no city";
    client.answer(player::MSG_PLAYER_ENTER_SECEN_RESP{.returncode = 1002});
    EXPECT_TRUE(client.isOpen("UILoginMain"));
}
}  // namespace
