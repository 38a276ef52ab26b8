#include "app/profile/appearances.h"
#include "cache/player.h"
#include "client.h"
#include "frame/game_user_default.h"
#include "platform/device/clipboard.h"
#include "platform/net/http.h"
#include "pretend.h"

TEST(Profile, NamesAreCheckedBeforeAnythingIsSent) {
    Client client;
    client.open("UISpaceRename");
    const std::pair<const char*, TextId> cases[] = {{"", 671 /*请输入名字*/},
                                                    {"灯", 1728 /*名字过短*/},
                                                    {"一二三四五六七八", 1729 /*名字过长*/},
                                                    {"灯#笼", 2737 /*名字中含有不能使用的字符*/}};
    for (const auto& [name, refusal] : cases) {
        client.widget("TextField_name").setText(name);
        EXPECT_EQ(client.advance(.4).tap("Button_sure").toasts(), g_getStrById(refusal));
    }
    EXPECT_EQ(client.sent(), "");
}

TEST(Profile, FeedbackKeepsItsSpacesAndItsTextAfterAFailure) {
    Client client;
    client.open("UISpaceBug").widget("TextField_opinions").setText("三个字");
    EXPECT_EQ(client.tap("Button_submit").toasts(), g_getStrById(1798 /*内容太短了，请再多写几个…*/));
    client.widget("TextField_opinions").setText("a lantern & more");
    client.tap("CheckBox_other").tap("Button_submit").advance(.1);
    const std::string url = client.sent();
    const Value told = strToTable(g_decodeURI(url.substr(url.find('=') + 1)));
    EXPECT_EQ(told["context"].toText(), "a lantern & more");
    EXPECT_EQ(told["type"].toInt(), 3);
    EXPECT_EQ(client.toasts(), "反馈失败");
    client.web(url.substr(4, url.find('?') - 4), "成功").tap("Button_submit").advance(.1);
    EXPECT_FALSE(client.isOpen("UISpaceBug"));
}

TEST(Profile, CopyingSaysWhatHasHappened) {
    Client client;
    EXPECT_EQ(client.openSample("UISpaceCommunity").tap("Button_copy").toasts(), "复制失败");
    std::string clipboard;
    copyToClipboard = [&](const std::string& text) {
        clipboard = text;
        return true;
    };
    EXPECT_EQ(client.tap("ListView_explain[1]/Button_copy").toasts(), g_getStrById(1963 /*已复制*/));
    EXPECT_EQ(clipboard, "10000002");
    copyToClipboard = nullptr;
}

TEST(Profile, AnotherLanguageIsStoredAndEndsTheClient) {
    Client client;
    g_language = "en";
    client.open("UISpaceLanguage").tap("Button_reboot");
    EXPECT_FALSE(client.isOpen("UISureAgain"));
    client.tap("Panel_touch_selsct").tap("ListView_language[0]").tap("Button_reboot").advance(.4).tap("Button_Sure");
    EXPECT_EQ(GameUserDefault::getString("game_language"), "cn");
    EXPECT_TRUE(g_manager->quit);
}

TEST(Profile, AllThatIsChosenStaysAfterANewLogin) {
    Client client;
    Pretended details("UITipsHeadFrame");
    client.logInVeteran().enterCity().tap("Panel_head").advance(.4).tap("Panel_head_change").advance(.4);
    const int64_t head = appearancesOf(HeadState::Head)[3].id;
    const Appearance frame = appearancesOf(HeadState::Frame)[1];
    EXPECT_TRUE(frame.unlockable);
    client.tap("ListView_head[3]").tap("Button_change").advance(.1);
    client.tap("Button_2")
        .tap("ListView_headframe[1]")
        .tap("Button_change")
        .advance(.1)
        .tap("Button_change")
        .advance(.1);
    const int64_t power = g_player.fightpower;
    client.tap("Button_4").tap("ListView_titles[0]").tap("Button_change").advance(.1);
    EXPECT_GT(g_player.fightpower, power) << "the title strengthens the heroes";
    g_closeDlgWithName("UISpaceFigure");

    const int64_t diamonds = g_player.diamond;
    for (const char* name : {"守夜人", "掌灯人"}) {
        client.tap("Button_name_change").advance(.4).type("TextField_name", name).tap("Button_sure").advance(.4);
        EXPECT_EQ(client.tap("Button_Sure").advance(.4).text("Text_my_name"), name);
    }
    EXPECT_EQ(g_player.diamond, diamonds - 200);
    client.tap("Panel_touchPro").tap("ListView_province_show[0]").advance(.1);
    client.tap("Panel_touchRegion").tap("ListView_region_show[1]").advance(.1);
    client.tap("Button_system_setup").advance(.4).tap("CheckBox_music").tap("Button_gift").advance(.4);
    for (int time = 0; time < 2; time++) {
        client.type("TextField_code", "Lantern").tap("Button_sure").advance(.1);
        g_closeDlgWithName("UIReward");
    }

    client.logInAnew().open("UISpace");
    EXPECT_EQ((Words{g_player.name, g_player.configid, g_player.head_frame, g_player.title}.text),
              (Words{"掌灯人", head, frame.id, 1}.text));
    EXPECT_EQ(client.text("Text_region_show"), "西城区");
    EXPECT_EQ(g_player.diamond, diamonds - 100);
    EXPECT_FALSE(client.open("UISpaceSetUp").widget("CheckBox_music").checked());
    client.tap("Button_switching").advance(.4).tap("Button_Sure").advance(.1);
    EXPECT_TRUE(client.isOpen("UILoginMain"));
}
