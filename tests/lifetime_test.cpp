#include "cache/ItemCache.h"
#include "client.h"
#include "proto/mail.h"

static std::string did;
class UIProbe : public UIBase {
    void onInit() override {
        did += "init ";
        if (_args["closeAtOnce"].toBool()) return close();
        delayFunc([] { did += "later "; }, 1);
        nodes["Button_ask"].onTap([this] { confirm("?", [] { did += "yes "; }); });
        on([this](const mail::MSG_MAIL_NEW_RESP&) {
            close();
            did += "mail ";
        });
        onAny([](const mail::MSG_MAIL_READ_RESP& answer) { did += "any" + std::to_string(answer.returncode) + " "; });
    }
    void onEnter() override { did += "enter "; }
    void onExit() override { did += "exit "; }
};
SCREEN(UIProbe)

static std::string take() { return std::exchange(did, ""); }

TEST(Lifetime, EverythingEndsWithTheScreen) {
    Client client;
    take();
    client.open("UIProbe").open("UIProbe").advance(1.1);
    EXPECT_EQ(take(), "init enter later ");
    client.answer(mail::MSG_MAIL_READ_RESP{.returncode = 5});
    EXPECT_EQ(take(), "any5 ");
    client.tap("Button_ask").tap("Button_Sure");
    EXPECT_EQ(take(), "yes ");
    client.tap("Button_ask").answer(mail::MSG_MAIL_NEW_RESP{.returncode = 5});
    EXPECT_EQ(take(), "");
    client.answer(mail::MSG_MAIL_NEW_RESP{}).tap("Button_Sure").advance(2).answer(mail::MSG_MAIL_READ_RESP{});
    EXPECT_EQ(take(), "exit mail ");
    client.open("UIProbe").open("UIProbe", {});
    g_closeDlgWithName("UIProbe");
    client.advance(2);
    EXPECT_EQ(take(), "init enter exit ");
    client.open("UIProbe", {{"closeAtOnce", true}});
    EXPECT_EQ(take(), "init exit ");
}
