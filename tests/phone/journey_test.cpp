// A player on a phone, with the practice game as the game server and as the payment backend on this machine.
#include "app/login/start.h"
#include "cache/ChapterCache.h"
#include "cache/ChatCahe.h"
#include "cache/fight.h"
#include "frame/network.h"
#include "on_phone.h"
#include "platform/device/sound.h"
#include "platform/net/http.h"
#include "practice/server.h"
#include "practice_player.h"
#include "tables/fight.h"

namespace {
struct LocalWeb : Http {  // real requests, each answered by the next frame
    practice::Server server;
    const std::unique_ptr<Http> network = httpNetwork();
    std::string asked;
    int open = 0;
    bool late = false;  // nothing is answered yet

    explicit LocalWeb(practice::World& world) : server(world, {.port = 0}) {}

    void request(Request wanted) override {
        asked += wanted.url + "\n";
        open++;
        wanted.answer = [this, answer = wanted.answer](const std::string& body) {
            open--;
            answer(body);
        };
        network->request(std::move(wanted));
    }

    void poll() override {
        while (open > 0 && !late) {
            network->poll();
            server.poll(1);
        }
    }
};

struct PausedSound : Sound {
    bool paused = false;
    void pause() override { paused = true; }
    void resume() override { paused = false; }
};

class PhoneJourney : public testing::Test {
protected:
    practice::World world{{.clock = [] { return g_server_time; }, .tutorial = false}};
    OnPhone client{Platform::Android, "qorvm"};
    MyApp app;
    LocalWeb& web = *new LocalWeb(world);

    PhoneJourney() {
        http.reset(&web);
        onReport = [](const std::string& problem) {  // error pages are logged, but never with a token
            if (problem.find("gives nothing: status 5") == problem.npos || problem.find('?') != problem.npos)
                ADD_FAILURE() << problem;
        };
        useServer(web.server.address());
        NetWorkManager::sharedInstance().start(world.line());
    }

    ~PhoneJourney() override { http = std::make_unique<Http>(); }

    static void pass(double seconds) {
        for (; seconds > 0; seconds -= .1) g_manager->frame(.1);
    }

    void start() {
        client.phone.start();
        app.run();
        pass(5);
    }

    void createRole() {
        client.tap("Button_enter_game").advance(.3);
        if (UIBase* prologue = g_manager->find("UITheFirst")) prologue->closeUI();  // not every edition has one
        pass(3);
        client.type("TextField_name", "Ann").tap("Button_role");
        pass(3);
        g_manager->cleanUp(DlgManager::_window);
    }

    void winFirstStage() {
        openScene({{"_type", FIGHT_TYPE_1001}, {"line_type", MAIN_LINEUP}});
        client.advance(.3).tap("UILine/Button_challenge");
        for (int second = 0; second < 300 && !g_manager->findMore("UIWin", FIGHT_TYPE_1001); second++) {
            if (client.isOpen("UIGuideFirst")) client.advance(.3).tap("Panel_touch_2");
            pass(1);
        }
        client.advance(1).tap("UIWin/Button_sure");
    }

    bool isLoggedIn() { return client.shows("Panel_ready_login"); }
};
}  // namespace

TEST_F(PhoneJourney, FromThePublishersLoginToAPurchaseAndOut) {
    start();
    createRole();
    ASSERT_TRUE(client.isOpen("UICity"));
    std::string heard = client.phone.heard();
    const std::string role =
        Words{g_player.id, ",Ann,", g_serverid, ",", g_server_name, ",1,", g_player.createtime}.text;
    EXPECT_EQ(timesIn(heard, role + ",0,CreateRole,") + timesIn(heard, role + ",0,EnterGame,"), 2u) << heard;

    winFirstStage();
    ASSERT_TRUE(client.isOpen("UILevelUp"));
    EXPECT_EQ(timesIn(client.phone.heard(), Words{",2,", g_player.createtime, ",0,LevelUp,"}.text), 1u);
    g_closeDlgWithName("UILevelUp");

    client.open("UIRechargeTitle", {{"selectPage", 1}}).advance(.4).toasts();
    for (const char* failing : {"refused", "broken"}) {
        g_sdkAppId = failing;
        EXPECT_EQ(client.tap("ListView_charge[0]/Button_race").advance(.4).toasts(),
                  g_getStrById(1857 /*支付失败，请稍后再试*/));
        EXPECT_EQ(client.phone.heard(), "getAndroidIP");
    }
    g_sdkAppId = "app";
    web.asked = "";
    const int64_t diamonds = g_player.diamond;
    client.tap("ListView_charge[0]/Button_race").advance(.4);
    EXPECT_EQ(timesIn(web.asked, "&money=600&"), 1u);
    heard = client.phone.heard();
    EXPECT_EQ(timesIn(heard, "payFuc") + timesIn(heard, ",order1,") + timesIn(heard, ",sign1\""), 3u) << heard;
    EXPECT_EQ(g_player.diamond, diamonds + 120);

    client.skip(7 * 24 * 3600).advance(3);
    client.open("UISvip").advance(.8).toasts();
    const std::string contact = client.tap("Button_copy").text("Text_qq");
    EXPECT_NE(contact, "");
    EXPECT_EQ(client.phone.heard(), R"(copy [")" + contact + R"("])");
    EXPECT_EQ(client.toasts(), g_getStrById(1963 /*已复制*/));

    client.says("sdk_UserLoginOutLoginSuccess").advance(.9);
    EXPECT_TRUE(client.covered());
    pass(3);
    EXPECT_FALSE(isLoggedIn() || client.covered() || client.isOpen("UICity"));
    EXPECT_EQ(client.phone.heard(), "");
    client.tap("Button_login_show").advance(.3);
    EXPECT_TRUE(isLoggedIn());
}

TEST_F(PhoneJourney, AFailedLoginLeavesTheLoginScreenUsable) {
    client.phone.answer("userLogin", {});
    start();
    for (const char* record : {"app,7,user1,refused", "app,7,user1,broken", ""}) {
        client.says("sdk_UserLoginResult", record).advance(.3);
        EXPECT_EQ(client.toasts(), "登录失败，请重新登录") << record;
        EXPECT_FALSE(isLoggedIn() || client.covered());
    }
    NetWorkManager::sharedInstance().disconnect();
    client.says("sdk_UserLoginResult", "app,7,user1,good").advance(.5);
    EXPECT_TRUE(isLoggedIn()) << "once the line stands";
    client.says("sdk_UserLoginOutLoginSuccess").advance(.1);
    EXPECT_FALSE(isLoggedIn());
    EXPECT_TRUE(client.shows("Button_login_show"));
}

TEST_F(PhoneJourney, ALateBackendIsWaitedForAndNotAskedAnew) {
    client.phone.answer("userLogin", {});
    start();
    web.late = true;
    client.says("sdk_UserLoginResult", "app,7,user1,good").advance(1);
    EXPECT_TRUE(client.covered()) << "or he taps again, and begins anew each time";
    web.late = false;
    pass(1);
    EXPECT_TRUE(isLoggedIn());
    EXPECT_FALSE(client.covered());
}

TEST_F(PhoneJourney, ALoginThatHasRunOutLeadsBackToTheLoginButton) {
    start();
    ASSERT_TRUE(isLoggedIn());
    world.answer(login::MSG_LOGIN_AUTOENTER_GAME_RESP{.returncode = 1005});
    world.drop();
    pass(3);
    EXPECT_FALSE(isLoggedIn());
    client.phone.heard();
    client.tap("Button_login_show").advance(.1);
    EXPECT_EQ(client.phone.heard(), "userLogin");

    g_sdkValidated = false;  // the phone reports again while the line is lost, and the backend refuses
    world.drop();
    pass(3);
    EXPECT_TRUE(client.shows("Button_login_show"));
}

TEST_F(PhoneJourney, NothingOfTheAccountThatLeftComesLater) {
    start();
    createRole();
    ASSERT_TRUE(client.isOpen("UICity"));
    client.says("sdk_UserLoginOutLoginSuccess");
    pass(2);
    client.answer(login::MSG_LOGIN_AUTOENTER_GAME_RESP{
        .servers = {{.id = 1, .name = "练习服", .flag = 1, .status = 1}}});  // answers an earlier reconnect
    EXPECT_FALSE(isLoggedIn());
    EXPECT_TRUE(client.shows("Button_login_show"));
}

TEST_F(PhoneJourney, AnotherAccountInTheGameLeadsToItsOwnLogin) {
    start();
    createRole();
    ASSERT_TRUE(client.isOpen("UICity"));
    client.says("sdk_UserLoginResult", "app,7,user1,good");
    pass(1);
    EXPECT_TRUE(client.isOpen("UICity")) << "the same one";
    client.says("sdk_UserLoginResult", "app,7,user2,refused");
    pass(1);
    EXPECT_EQ(g_sdkUserId + g_sdkTokenId, "user1good") << "for his next order, and the way back after a lost line";
    web.late = true;
    client.says("sdk_UserLoginResult", "app,7,user2,good");
    world.drop();
    pass(3);
    EXPECT_TRUE(client.isOpen("UICity")) << "he comes back as himself: the other one isn't accepted yet";
    web.late = false;
    pass(2);
    EXPECT_FALSE(client.isOpen("UICity"));
    EXPECT_TRUE(isLoggedIn());
    EXPECT_EQ(g_account, "user2");

    client.tap("Button_enter_game").advance(.3);
    ASSERT_TRUE(client.isOpen("UITheFirst") || client.isOpen("UIRole")) << "it has no role yet";
    client.says("sdk_UserLoginResult", "app,7,user1,good");
    pass(2);
    EXPECT_FALSE(client.isOpen("UITheFirst") || client.isOpen("UIRole"));
    EXPECT_TRUE(isLoggedIn());
    client.tap("Button_enter_game").advance(0);
    ASSERT_TRUE(client.isOpen("UILoading"));
    client.says("sdk_UserLoginResult", "app,7,user2,good");
    pass(4);
    EXPECT_FALSE(client.isOpen("UICity"));
    EXPECT_TRUE(isLoggedIn());
    EXPECT_EQ(g_account, "user2");
}

TEST_F(PhoneJourney, WhoLogsOutDuringTheStartWaitsForTheLoginScreen) {
    web.late = true;  // the version request is still pending
    client.phone.start();
    app.run();
    pass(10);
    client.says("sdk_UserLoginOutLoginSuccess");
    pass(2);
    EXPECT_FALSE(client.isOpen("UILoginMain") || client.covered());
    web.late = false;
    pass(5);
    EXPECT_TRUE(client.isOpen("UILoginMain"));
    EXPECT_TRUE(isLoggedIn());
}

TEST_F(PhoneJourney, WhoWasThrownOutComesBackWhenHeWantsTo) {
    start();
    createRole();
    ASSERT_TRUE(client.isOpen("UICity"));
    Caller other(world.line());  // the same account on another device
    other.connect("");
    const login::MSG_LOGIN_AUTOENTER_GAME_REQ login{.account = "user1", .passwd = "user1"};
    EXPECT_EQ(other.ask<login::MSG_LOGIN_AUTOENTER_GAME_RESP>(login).returncode, 0);
    const auto thrownOut = [&] {
        other.step();
        return other.last<login::MSG_LOGIN_CKLICOFFLINE_NOTICE>().returncode >= 0;
    };
    for (int i = 0; i < 3; i++) {  // the same after each restart
        pass(10);
        EXPECT_TRUE(client.isOpen("UILoginMain") && !isLoggedIn() && !thrownOut());
        restartClient();
    }
    pass(10);
    while (client.isOpen("UISureAgain")) client.tap("Button_Sure").advance(.3);
    client.tap("Button_login_show").advance(.3);
    EXPECT_TRUE(isLoggedIn() && thrownOut());
}

TEST_F(PhoneJourney, AnIPhoneGetsItsUserFromTheBackend) {
    platform = Platform::Ios;
    FAXINGNAME = "jov";
    start();
    createRole();
    EXPECT_TRUE(world.role("user1", g_serverid));
    EXPECT_EQ(timesIn(client.phone.heard(), "reportInfo"), 2u);
}

TEST(PhoneBackground, PrivateWordsOutliveTheClient) {
    OnPhone client(Platform::Android, "qorvm");
    client.logIn();
    client.answer(chat::MSG_CHAT_CHANNEL_RESP{
        .chat = {
            .playerid = 7, .name = "Ann", .channel = PrivateChannel, .context = "回头见", .targerid = g_player.id}});
    client.says("sdk_pause_all_Sound").logInAnew();
    const Conversation* const talk = ChatCahe->getPrivateInfo(7);
    ASSERT_TRUE(talk);
    EXPECT_EQ(talk->info.back()->context, "回头见");
}

TEST(PhoneLine, ADeadLineIsLeftSoonAfterTheNetworkHasChanged) {
    OnPhone client(Platform::Android, "qorvm");
    client.logIn().enterCity();
    const auto steps = [] { return wayIn.steps; };
    int64_t before = steps();
    client.says("sdk_networkstatus").advance(8);
    EXPECT_EQ(steps(), before) << "it lives";
    client.answersAfter(60);
    client.says("sdk_networkstatus").advance(6);
    EXPECT_GT(steps(), before);
}

TEST(PhoneBackground, TheIdleStageRestsAndGoesOnEvenIfItClosedMeanwhile) {
    OnPhone client(Platform::Android, "qorvm");
    client.enterCity().tap("Button_btn_func9").advance(.3);
    PausedSound& speaker = *new PausedSound;
    sound.reset(&speaker);
    client.says("sdk_pause_all_Sound");
    EXPECT_TRUE(speaker.paused && g_is_game_back_in);
    g_closeDlgWithName("UIHook");
    client.says("sdk_resumeAll_Sound");
    EXPECT_FALSE(speaker.paused || g_is_game_back_in);
}
