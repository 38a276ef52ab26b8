#include "app/profile/UISetUp.h"
#include "cache/UserDataCache.h"
#include "frame/game_user_default.h"
#include "phone/on_phone.h"

TEST(OfflineScreens, TheSignInLastsAndGoesOnDayByDay) {
    OnPhone client(Platform::Android, "qorvm");
    client.open("UISevenDays").advance(.3).tap("Button_Sure").advance(.3);
    EXPECT_TRUE(client.isOpen("UIReward"));
    g_manager->cleanAll();
    AnyModule::restart();
    client.says("sdk_save_userdata");  // a profile that was never read is not written over
    UserDataCache->initData();
    EXPECT_EQ(UserDataCache->getItemCount(8001), 20000);
    EXPECT_EQ(client.open("UISevenDays").advance(.3).text("Text_Sure"), "已签到");
    for (int day = 2; day <= 7; day++) {
        EXPECT_TRUE(client.skip(86400).advance(1).shows(Words{"Panel_day_", day, "/Image_now"}.text));
        client.tap("Button_Sure").advance(.3);
        g_closeDlgWithName("UIReward");
    }
    EXPECT_FALSE(client.skip(86400).advance(1).shows("Panel_day_1/Image_get"));
    client.tap("Button_Sure");
    EXPECT_EQ(GameUserDefault::getLocalData("sevenDay")["week"].toInt(), 2);
    EXPECT_EQ(UserDataCache->getItemCount(8002), 60 + 140 + 20) << "day 3, and the drops of days 7 and 8";
}

TEST(OfflineScreens, TheSettingsSwitchAndLeaveByTheBuild) {
    const struct {
        const char *build, *channel;
        bool reviewed;
        const char* heard;
        bool leaves;
    } cases[] = {{"dorv", "95", false, "", true},
                 {"dorv", "7", false, "userLoginOut", true},
                 {"morvella", "7", true, "showUserCenter", false},
                 {"taskoir", "7", true, "", true},
                 {"taskoir", "7", false, "showUserCenter", false},
                 {"kiv", "7", false, "userLoginOut", false}};

    for (const auto& one : cases) {
        OnPhone client(Platform::Android, one.build, Value());
        g_sdkChannelId = one.channel;
        g_is_ios_check = one.reviewed;
        EXPECT_EQ(client.open("UISetUp").advance(.3).tap("CheckBox_num").text("Text_num"), "开");
        EXPECT_EQ(client.widget("CheckBox_frame").touchable(), !one.reviewed);
        g_manager->find<UISetUp>("UISetUp")->swithFunc();
        EXPECT_EQ(client.phone.heard(), one.heard) << one.build;
        EXPECT_EQ(client.isOpen("UILoginMain"), one.leaves) << one.build;
    }
}
