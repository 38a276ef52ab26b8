// What the screens know of the device: settings, sounds, records of the day, answers of the web.
#include <filesystem>

#include "client.h"
#include "frame/audio_utils.h"
#include "frame/frame_after.h"
#include "frame/game_user_default.h"
#include "platform/device/files.h"

TEST(Kept, RecordsStayForGoodOrForTheDay) {
    Client client;
    EXPECT_FALSE(GameUserDefault::getLocalData("a"));
    GameUserDefault::saveLocalData("a", {{"lv", 3}});
    GameUserDefault::setInteger("b", -7);
    EXPECT_EQ(GameUserDefault::getLocalData("a")["lv"].toInt() + GameUserDefault::getInteger("b"), -4);
    for (int id : {1, 2}) GameUserDefault::setDayCache("day", {{"id", id}});
    EXPECT_EQ(tableToStr(GameUserDefault::getDayCache("day")["value"]), R"([{"id":1},{"id":2}])");
    startClock(deviceTime() + 86400);
    EXPECT_FALSE(GameUserDefault::getDayCache("day"));
    GameUserDefault::setDayCache("day", {{"id", 3}});
    EXPECT_EQ(tableToStr(GameUserDefault::getDayCache("day")["value"]), R"([{"id":3}])");
}

TEST(Pauses, SetTheClocksRightAndLetNothingJump) {
    Client client;
    const int64_t before = g_server_time;
    const double shown = client.stage().now();
    frameAfter(600);
    EXPECT_EQ(g_server_time, before + 600);
    EXPECT_LT(client.stage().now(), shown + 1);
}

TEST(Shapes, OpenPagesFillAPhoneThatUnfolds) {
    Client client;
    client.logInVeteran().enterCity();
    for (const auto& [screen, ground] :
         {std::pair("UIMyHero", "Image_ground"), {"UIHandbook", "Image_ground"}, {"UILine", "Panel_edit"}}) {
        client.stage().setSize({720, 1280});
        client.openSample(screen).advance(1).stage().setSize({960, 1280});
        client.advance(.1);
        const Node& widget = client.widget(Words{screen, "/", ground}.text);
        EXPECT_LE(widget.toStage({0, 0}).x, 0) << screen;
        EXPECT_GE(widget.toStage({widget.size().width, 0}).x, 960) << screen;
        g_manager->cleanAll();
    }
}

TEST(Sounds, PlayByNameAsTheSettingsAllow) {
    Client client;
    const std::string place = std::filesystem::temp_directory_path() / ("client_sounds_" + std::to_string(getpid()));
    folders.writable = place;
    for (const char* file : {"bgm/login.ogg", "ui/click.wav", "ui/ui_11407.mp3", "effect/114071.ogg"})
        writeFile(std::string("res/music/") + file, "a sound");
    AudioUtils::playMusic("music/bgm/login");
    AudioUtils::playMusic("login");
    AudioUtils::playButtonEffect();
    AudioUtils::playEffect("ui_11407", true);
    EXPECT_GT(AudioUtils::playFightEffect("HitSound_114071"), 0);
    EXPECT_EQ(AudioUtils::playEffect("ui/none.mp3"), 0);
    EXPECT_EQ(client.sounds(),
              "music res/music/bgm/login.ogg\nres/music/ui/click.wav\nres/music/ui/ui_11407.mp3\n"
              "res/music/effect/114071.ogg");
    GameUserDefault::setMusicSetting();
    GameUserDefault::setEffectSetting();
    AudioUtils::playButtonEffect();
    AudioUtils::playEffect("ui_11407", true);
    EXPECT_EQ(client.sounds(), "res/music/ui/ui_11407.mp3");
    GameUserDefault::setMusicSetting();
    EXPECT_EQ(client.sounds(), "music res/music/bgm/login.ogg");
    folders.writable = "";
    std::filesystem::remove_all(place);
}
