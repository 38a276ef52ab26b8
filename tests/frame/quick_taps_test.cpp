// Whoever taps on at one place is heard, as long as he can know what lies there.
#include "cache/FriendCache.h"
#include "client.h"

namespace {
class QuickTaps : public testing::TestWithParam<double> {  // seconds from tap to tap
protected:
    Client client;
    QuickTaps() { client.logInVeteran().enterCity(); }
    void tapOn(const char* widget, int taps) { client.advance(.5).tapFast(widget, taps, GetParam()); }
};
}  // namespace
INSTANTIATE_TEST_SUITE_P(Every, QuickTaps, testing::Values(.15, .2, .28, .35));

TEST_P(QuickTaps, LeadBackThroughAllPages) {
    for (const char* page : {"UIMail", "UIFriend", "UIArena"}) client.open(page);
    tapOn("UIArena/Button_back", 3);
    for (const char* page : {"UIMail", "UIFriend", "UIArena"}) EXPECT_FALSE(client.isOpen(page)) << page;
}
TEST_P(QuickTaps, AcceptOneRequestAfterTheOther) {
    client.open("UIFriend").tap("Button_myfriend_3");
    const size_t applicants = FriendCache->myApplyList.size();
    tapOn("ListView_apply[0]/Button_accept_apply", int(applicants) + 1);  // the second may be that of a double tap
    EXPECT_EQ(FriendCache->myApplyList.size(), 0u);
}
TEST_P(QuickTaps, FoldAMenuAgainWhoseWindowGrows) {
    client.open("UIHeroRaceCreate");
    for (const int taps : {2, 3}) {
        tapOn("Button_fight", taps);
        EXPECT_EQ(client.shows("Panel_fight_list"), taps == 3);
    }
}
TEST_P(QuickTaps, TakeBackNothing) {
    client.openSample("UIMyHero").advance(.5).toasts();
    tapOn("Button_lock", 2);
    EXPECT_EQ(client.toasts(), "英雄已锁定");
    client.tap("Button_equip").advance(.5);
    if (client.text("Text_equip_up") == "一键卸下") client.tap("Button_equip_up");
    tapOn("Button_equip_up", 2);
    EXPECT_EQ(client.advance(.5).text("Text_equip_up"), "一键卸下");
}
TEST(TwoTaps, OpenAWindowAndCloseItThoughItHasMoved) {
    Client client;
    client.logInVeteran().enterCity().openSample("UIMyHeroSkill").advance(.5);
    const Point finger = client.widget("Panel_skill_icon").centre();
    for (const bool opens : {true, false}) {
        for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
        EXPECT_EQ(client.advance(.4).isOpen("UITipsSkill"), opens);
    }
}
