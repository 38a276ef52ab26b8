// The prologue, and the stories that are told in it and elsewhere.
#include <set>

#include "client.h"
#include "frame/audio_utils.h"
#include "pretend.h"
#include "tables/fight.h"

namespace {
struct ThePrologue : testing::Test {
    Client client;
    Pretended role{"UIRole"};
    std::set<std::string> shouts;

    void watchUntil(const std::function<bool()>& done) {
        for (int tenths = 0; !done(); tenths++) {
            ASSERT_LT(tenths, 3000) << "it does not happen";
            for (const std::string bubble : {"Panel_left", "Panel_right"})
                if (client.isOpen("UITheFirst") && client.shows(bubble))
                    shouts.insert(client.text(bubble + "/Text_Event"));
            if (client.isOpen("UIGuideFirst")) client.tap("Panel_touch_2");
            g_manager->frame(.1);
        }
    }
};

TEST_F(ThePrologue, PlaysAllShoutsAndLinesAndEndsInRoleCreation) {
    client.open("UITheFirst", {{"battleId", 1}});
    watchUntil([&] { return !client.isOpen("UITheFirst"); });
    EXPECT_TRUE(client.isOpen("UIGuideFirst") && role.opened == 0);
    EXPECT_FALSE(g_manager->findMoreAny("UICombat") || g_manager->findMoreAny("UIBigMove"));
    watchUntil([&] { return !client.isOpen("UIGuideFirst"); });
    EXPECT_EQ(role.opened, 1);
    EXPECT_EQ(shouts.size(), g_tabSrc<TAB_FirstFightBubble>().size());

    std::string reports;
    int64_t group = 0;
    for (const TAB_FirstFightDialogue& line : g_tabSrc<TAB_FirstFightDialogue>()) {
        const std::string report = Words{"MSG_PLAYER_FIRST_BATTLELOG_REQ processid: ", line.id, "\n"}.text;
        reports += std::exchange(group, line.StoryGroup) == line.StoryGroup ? report : report + report;
    }
    EXPECT_EQ(client.sent() + "\n", reports) << "a story's first line also when it opens";
}

TEST_F(ThePrologue, TellsOnWhereverItIsTapped) {
    client.open("UITheFirst", {{"battleId", 1}});
    for (const bool skippable : {false, true}) {
        watchUntil([&] { return client.isOpen("UIGuideFirst") && client.shows("Button_first_jump") == skippable; });
        client.advance(.5);
        const std::string line = client.text("UIGuideFirst/Text_des");
        for (const Touch::Phase phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, {300, 1250});
        client.advance(.1);
        EXPECT_FALSE(client.isOpen("UIGuideFirst") && client.text("UIGuideFirst/Text_des") == line) << line;
        EXPECT_TRUE(client.isOpen("UITheFirst"));
    }
}

TEST_F(ThePrologue, CanBeSkippedFromTheThirdBattleOn) {
    client.open("UITheFirst", {{"battleId", 1}});
    watchUntil([&] { return client.shows("Button_first_jump"); });
    EXPECT_EQ(client.text("Text_round_num"), "1/3");
    client.advance(.3).tap("Button_first_jump").advance(5);
    EXPECT_EQ(role.opened, 1);
    EXPECT_FALSE(client.isOpen("UITheFirst") || client.isOpen("UIGuideFirst"));
}

TEST_F(ThePrologue, WithoutAFinalStoryRoleCreationStillFollows) {
    client.open("UITheFirst", {{"battleId", 4}}).advance(5);
    EXPECT_EQ(role.opened, 1);
}

TEST(TaskDialogue, LowersTheMusicOnlyWhileItSpeaks) {
    Client client;
    int ended = 0;
    AudioUtils::setMusicVolume(.7);
    const Value data{{"u_GuideTips", Value::list({Value::list({"一"}), Value::list({"二"})})},
                     {"u_Music", Value::list({5})}};
    client.open("UITaskDialogue", {{"data", data}, {"callBack", Fn([&] { ended++; })}}).advance(1.1);
    EXPECT_EQ(AudioUtils::musicVolume(), .3);
    EXPECT_EQ(client.tap("Panel_touth").text("Text_des"), "二");
    client.tap("Panel_touth");
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(AudioUtils::musicVolume(), .7);
}
}  // namespace
