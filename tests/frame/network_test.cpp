#include "frame/network.h"

#include "client.h"
#include "proto/item.h"
#include "proto/login.h"
#include "proto/mail.h"
#include "proto/shop.h"

namespace {
struct FakeLine : GameLine {
    State now = Closed;
    bool reachable = true, silent = false;
    int attempts = 0;
    std::string coming;  // the bytes that the next poll delivers

    void connect(const std::string&) override {
        now = Connecting;
        attempts++;
    }

    void close() override { now = Closed; }
    State state() const override { return now; }
    void send(uint32_t, std::string_view) override {}

    void poll(const Take& take) override {
        if (now == Connecting && !silent) now = reachable ? Open : Closed;
        FrameReader frames;
        frames.add(std::exchange(coming, ""));
        uint32_t id;
        std::string_view body;
        while (frames.next(id, body)) take(id, body);
    }
};

struct Network : testing::Test {
    Client client;
    NetWorkManager& net = NetWorkManager::sharedInstance();
    FakeLine& line = *new FakeLine;
    int connected = 0, reconnected = 0;

    Network() {
        net.start(std::unique_ptr<GameLine>(&line));
        net.connected = [this] { connected++; };
        net.reconnected = [this] { reconnected++; };
        net.connect("server");
        frames(1);
    }

    ~Network() override { net.connected = net.reconnected = nullptr; }
    void frames(double seconds) { client.advance(seconds); }
    bool covered() { return g_manager->root.find("LoadingImg"); }
};

TEST_F(Network, ALostLineIsOpenedAgainAndThePlayerAskedAtLast) {
    EXPECT_EQ(connected, 1);
    EXPECT_TRUE(net.isConnected());
    frames(10);
    line.reachable = false;
    line.close();
    frames(0.5);
    EXPECT_TRUE(covered());
    EXPECT_EQ(line.attempts, 2);  // at once
    frames(7);
    EXPECT_EQ(line.attempts, 5);  // after 1, 2 and 4 seconds
    frames(10);
    EXPECT_EQ(line.attempts, 6);
    EXPECT_FALSE(covered());
    line.reachable = true;
    client.tap("Button_Sure");
    frames(0.5);
    EXPECT_TRUE(net.isConnected());
    EXPECT_EQ(connected * 10 + reconnected, 11);
    EXPECT_FALSE(client.isOpen("UISureAgain"));
}

TEST_F(Network, NothingReconnectsWhoWasKickedOffOrLeft) {
    const login::MSG_LOGIN_CKLICOFFLINE_NOTICE notice{.returncode = 1007};
    line.coming = frameOf(uint32_t(typeOf(&notice).id), encode(typeOf(&notice), &notice));
    frames(0.1);
    line.close();
    frames(20);
    EXPECT_EQ(line.attempts, 1);
    net.connect("server");
    frames(0.1);
    net.disconnect();
    frames(20);
    EXPECT_EQ(line.attempts, 2);
    EXPECT_FALSE(covered());
}

TEST_F(Network, InATunnelThePlayerIsAskedSoon) {
    frames(11);
    line.silent = true;
    for (int tries = 0; tries < 3; tries++) {
        EXPECT_FALSE(g_manager->findMoreAny("UISureAgain"));
        line.close();
        frames(10);
    }
    line.close();
    frames(.1);
    EXPECT_TRUE(g_manager->findMoreAny("UISureAgain"));
}

TEST_F(Network, WhoOftenLosesTheLineIsNotAsked) {
    for (int losses = 0; losses < 3; losses++) {
        frames(6);
        line.close();
        frames(4.1);
        EXPECT_TRUE(net.isConnected());
    }
}

TEST_F(Network, AServerThatThrowsEverybodyOutIsNotStormed) {
    for (int i = 0; i < 60 * 17; i++) {
        if (line.now == GameLine::Open) line.close();
        frames(1. / 60);
    }
    EXPECT_EQ(line.attempts, 5);
    EXPECT_TRUE(g_manager->findMoreAny("UISureAgain"));
}

TEST_F(Network, ALineWithoutAnswersOnTheWayIntoTheGameIsLost) {
    send(shop::MSG_SHOP_INIT_REQ{});  // if this gets no answer, it is only logged
    testing::internal::CaptureStdout();
    frames(25);
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "shop.MSG_SHOP_INIT_REQ has had no answer for 15 seconds\n");
    EXPECT_EQ(line.attempts, 1);
    EXPECT_FALSE(covered());
    send(login::MSG_LOGIN_ENTER_GAME_REQ{});
    frames(.3);
    EXPECT_FALSE(covered());
    frames(14);
    EXPECT_EQ(line.attempts, 1);
    EXPECT_TRUE(covered()) << "who sees nothing asks twice";
    testing::internal::CaptureStdout();
    frames(10);
    EXPECT_EQ(testing::internal::GetCapturedStdout(),
              "login.MSG_LOGIN_ENTER_GAME_REQ has had no answer for 15 seconds\n");
    EXPECT_EQ(line.attempts, 2);
}

TEST_F(Network, ALineIsKeptWhileAnAnswerArrives) {
    for (const Way way : {Way::Bag, Way::Playing}) {
        wayIn.begin(way);
        line.attempts = 1;
        send(item::MSG_ITEM_BAG_REQ{});
        line.arriving = uint32_t(typeOf<item::MSG_ITEM_BAG_RESP>().id);
        frames(60);
        EXPECT_EQ(line.attempts, 1) << "a large answer over a slow line";
        line.arriving = uint32_t(typeOf<mail::MSG_MAIL_NEW_RESP>().id);
        frames(24);
        EXPECT_EQ(line.attempts, 2) << "nobody has asked for what arrives now";
    }
}

TEST_F(Network, WhatIsNeverAnsweredOnTheWayInIsNamedInTheLogOnce) {
    for (int requests = 0; requests < 2; requests++) send(shop::MSG_SHOP_INIT_REQ{});
    send(item::MSG_ITEM_BAG_REQ{});
    client.answer(item::MSG_ITEM_BAG_RESP{});
    testing::internal::CaptureStdout();
    frames(20);
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "shop.MSG_SHOP_INIT_REQ has had no answer for 15 seconds\n");
}

TEST_F(Network, RefusalsAreToldWhereTheirRowSaysSo) {
    client.answer(login::MSG_LOGIN_ENTER_GAME_RESP{.returncode = 1006});
    EXPECT_EQ(client.toasts(), "");
    client.answer(login::MSG_LOGIN_ENTER_GAME_RESP{.returncode = 1002});
    EXPECT_EQ(client.toasts(), "服务器维护中");
}

TEST_F(Network, WhatNobodyCanReadIsDroppedAndTheLineStays) {
    int sent = 0, told = 0;
    const auto failing = std::exchange(onReport, [&](const std::string&) { told++; });
    for (const uint32_t id : {10500u, 14321u, 4000000000u}) {
        line.coming = frameOf(id, "\xff\xff");
        sent++;
        frames(.02);
    }
    for (const int id : messageIds())
        if (id >= 10000 && id % 40 == 0) {
            line.coming = frameOf(uint32_t(id), "\x08");
            sent++;
            frames(.02);
        }
    onReport = failing;
    EXPECT_EQ(told, sent);
    EXPECT_TRUE(net.isConnected());
}
}  // namespace
