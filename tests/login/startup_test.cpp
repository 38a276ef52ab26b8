// From the logo to the city, by taps and over a real socket.
#include <chrono>

#include "app/login/start.h"
#include "cache/player.h"
#include "client.h"
#include "frame/config.h"
#include "frame/network.h"
#include "platform/net/http.h"
#include "practice/server.h"

namespace {
class Startup : public testing::TestWithParam<const char*> {
protected:
    practice::World world;
    practice::Server server{world, {.port = 0}};

    struct Start {  // starts the client with an empty store
        practice::Server& server;
        Client client;
        MyApp app;

        Start(practice::Server& server, const char* edition) : server(server), client(edition) {
            http = httpNetwork();
            NetWorkManager::sharedInstance().start(lineNetwork());
            useConfig("configQDN");
            useServer(server.address());
            app.run();
        }

        bool until(const char* screen) {
            const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
            while (!client.isOpen(screen) && std::chrono::steady_clock::now() < end) {
                server.poll(1);
                client.advance(1 / 60.);
            }
            return client.isOpen(screen);
        }

        void settle() {
            for (int i = 0; i < 30; i++) {
                server.poll(1);
                client.advance(1 / 60.);
            }
        }

        bool logIn(const char* button) {
            if (!until("UILoginMain")) return false;
            settle();
            client.tap("Button_login_show").type("TextField_1", "lantern").type("TextField_2", "secret");
            client.tap(button);
            settle();
            return client.shows("Panel_ready_login");
        }
    };
};

INSTANTIATE_TEST_SUITE_P(All, Startup, testing::Values("", "marlo"));

TEST_P(Startup, LeadsANewcomerIntoTheCityAndStraightBack) {
    {
        Start start(server, GetParam());
        ASSERT_TRUE(start.logIn("Button_regist"));
        start.client.tap("Button_enter_game");
        if (!marlo()) {
            ASSERT_TRUE(start.until("UITheFirst"));
            g_manager->find("UITheFirst")->closeUI();
        }
        ASSERT_TRUE(start.until("UIRole"));
        start.client.advance(1).type("TextField_name", "提灯人").tap("Button_women").tap("Button_role");
        ASSERT_TRUE(start.until("UICity"));
        EXPECT_FALSE(start.client.isOpen("UIRole") || start.client.isOpen("UILoginMain"));
        EXPECT_EQ(start.client.text("Text_name"), "提灯人");
        EXPECT_EQ(g_player.gender, 2);
    }
    Start again(server, GetParam());
    ASSERT_TRUE(again.logIn("Button_login"));
    again.client.tap("Button_enter_game");
    ASSERT_TRUE(again.until("UICity"));
    EXPECT_FALSE(again.client.isOpen("UILoading") || again.client.isOpen("UILoginMain"));
    EXPECT_EQ(again.client.text("Text_name"), "提灯人");
    EXPECT_FALSE(again.client.shows("Button_chat")) << "below its level";

    world.drop();
    const auto failing = std::exchange(onReport, [](const std::string& problem) {
        EXPECT_EQ(problem.rfind("the line to ", 0), 0u) << problem;  // a pending request may fail
    });
    for (int i = 0; i < 4; i++) again.settle();
    onReport = failing;
    EXPECT_TRUE(again.client.isOpen("UICity") && !again.client.isOpen("UILoginMain"));
    EXPECT_TRUE(NetWorkManager::sharedInstance().isConnected());
    EXPECT_FALSE(g_manager->root.find("LoadingImg"));
}
}  // namespace
