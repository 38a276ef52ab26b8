#include "practice/rules/mail.h"

#include "app/mail/mail_text.h"
#include "cache/player.h"
#include "client.h"
#include "frame/durations.h"

static Client& deliver(Client& client) {
    return client.answer(mail::MSG_MAIL_LOAD_RESP{
        .mail = {{.id = 1,
                  .title = "维护补偿",
                  .context = "感谢等待。",
                  .create_time = g_server_time - 5 * DAY,
                  .from = "运营",
                  .attachment = {{.itemid = 8001, .count = 50}}},
                 {.id = 2, .context = "星光", .create_time = g_server_time, .configid = 1},
                 {.id = 3, .title = "旧信", .readed = true, .create_time = g_server_time - 2 * DAY}}});
}

TEST(Mail, ListsReadsTakesAndDeletes) {
    Client client("");
    deliver(client).open("UIMail");
    EXPECT_EQ(client.text("Text_mail_num"), "3/50");
    EXPECT_EQ(client.text("ListView_mail[0]/Text_mail_title"), "加入公会");
    EXPECT_EQ(client.text("ListView_mail[2]/Text_mail_time"), "2天后过期");
    EXPECT_TRUE(client.shows("ListView_mail[2]/Image_mail_have_item"));

    client.tap("ListView_mail[0]");  // it has no gifts, so the tap reads it
    EXPECT_EQ(client.text("Text_content"), "你已加入公会星光，欢迎你！");
    EXPECT_EQ(client.sent(), "MSG_MAIL_READ_REQ id: 2");
    client.tap("UIMailReward/Button_back");
    EXPECT_EQ(client.sent(), "MSG_MAIL_DELETE_REQ mailid: 2");
    client.answer(mail::MSG_MAIL_DELETE_RESP{.mailid = {2}});
    EXPECT_EQ(client.text("Text_mail_num"), "2/50");

    client.tap("ListView_mail[1]").tap("Button_sure_get");
    EXPECT_EQ(client.sent(), "MSG_MAIL_READ_REQ id: 1");
    client.answer(mail::MSG_MAIL_READ_RESP{.id = 1, .award = {{.configid = 11512, .count = 1}}});
    EXPECT_TRUE(client.isOpen("UIReward") && client.isOpen("UICallNew"));
    g_manager->cleanUp(DlgManager::_window);

    client.open("UIMail").tap("Button_mail_del");
    EXPECT_EQ(client.sent(), "MSG_MAIL_DELETE_REQ mailid: 3 mailid: 1");
    client.answer(mail::MSG_MAIL_DELETE_RESP{.mailid = {3, 1}});
    EXPECT_TRUE(client.shows("Panel_no_mail"));
    client.tap("Button_mail_del").tap("Button_mail_draw");
    EXPECT_EQ(client.sent(), "MSG_MAIL_ALL_READ_REQ");
}

TEST(Mail, PaysOnceAndGoes) {
    Client client;
    client.logIn().open("UIMail").tap("ListView_mail[0]").advance(.3);
    const Point button = client.widget("Button_sure_get").centre();
    client.tap("Button_sure_get").advance(.1);
    EXPECT_EQ(g_player.diamond, 1200);
    for (Touch::Phase phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, button);
    EXPECT_TRUE(client.advance(.1).isOpen("UIReward")) << "the second tap of a double tap closes it unseen";
    client.tap("UIReward/Button_sure").tap("Button_mail_draw").advance(.1);
    EXPECT_EQ(g_player.diamond, 1200) << "nothing is paid twice";
    EXPECT_TRUE(client.shows("ListView_mail[0]/Image_mail_read_icon"));
    client.tap("Button_mail_del").advance(.1);
    EXPECT_EQ(client.widget("ListView_mail").cells(), 1);
    client.tap("ListView_mail[0]").advance(.3).tap("UIMailReward/Button_back").advance(.1);
    EXPECT_TRUE(client.shows("Panel_no_mail"));
    EXPECT_FALSE(client.isOpen("UIReward"));  // the second mail brought nothing
}

TEST(Mail, TheCityCountsWhatIsUnread) {
    Client client;
    client.enterCity();
    const auto number = [&client] { return client.widget("Button_system_UIMail").dot().number; };
    const int64_t before = number();
    practice::sendMail(client.session(), 1, {"星光"});
    EXPECT_EQ(client.advance(.1).widget("Button_system_UIMail").dot().number, before + 1);
    client.open("UIMail").tap("ListView_mail[0]").advance(.1);
    g_manager->cleanUp(DlgManager::_window);
    EXPECT_EQ(number(), before);
}

TEST(Mail, AFullMailboxKeepsEveryGift) {
    Client client;
    client.logIn().open("UIMail").tap("Button_mail_draw").advance(.5).tap("UIReward/Button_sure");
    const auto send = [&](int count, const practice::Amounts& gifts) {
        for (int i = 0; i < count; i++) practice::sendMail(client.session(), 1, {"星光"}, gifts);
        client.advance(.1);
    };
    const int64_t gold = g_player.gold;
    send(30, {{GOLD, 1}});
    send(40, {});
    EXPECT_EQ(client.text("Text_mail_num"), "50/50");
    EXPECT_EQ(MailCache->reddotNewMail(), 50) << "what was read went first";
    send(25, {{GOLD, 1}});
    EXPECT_EQ(client.text("Text_mail_num"), "55/50");
    const std::vector<MailPtr> shown = MailCache->allInfo;
    client.logInAnew();
    EXPECT_TRUE(std::equal(shown.begin(), shown.end(), MailCache->allInfo.begin(), MailCache->allInfo.end(),
                           [](const MailPtr& a, const MailPtr& b) { return a->id == b->id; }));
    client.open("UIMail").tap("Button_mail_draw").advance(.1);
    EXPECT_EQ(g_player.gold, gold + 55);
}

TEST(Mail, AReloadReachesTheOpenMailbox) {
    Client client;
    deliver(client).open("UIMail");
    deliver(client).tap("ListView_mail[0]");
    EXPECT_TRUE(client.shows("UIMailReward/Button_back"));
    EXPECT_FALSE(client.shows("UIMailReward/Button_sure_get"));
}

TEST(Mail, TellsItsAge) {
    const struct {
        int days;
        const char* text;
    } cases[] = {{0, "今天"},      {1, "1天前"},    {3, "3天前"},    {4, "3天后过期"},
                 {6, "1天后过期"}, {7, "即将过期"}, {40, "即将过期"}};
    Client client;
    for (const auto& c : cases) EXPECT_EQ(formatMailDay(g_server_time - c.days * DAY, g_server_time).text, c.text);
}

TEST(Mail, FillsTheSlotsOfItsTemplate) {
    const struct {
        const char *pattern, *values, *text;
    } cases[] = {
        {"a%sb%sc", "1=2", "a1b2c"}, {"a%sb%sc", "1", "a1b"}, {"a", "", "a"}, {"a", "1", "a1"}, {"%s", "1=2", "12"}};
    for (const auto& c : cases) EXPECT_EQ(mailContent(c.pattern, c.values), c.text);
    EXPECT_EQ(mailText({.title = "新活动", .configid = 99999}).title, "新活动");  // a template that this client lacks
}
