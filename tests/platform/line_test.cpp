// The game line against a hostile server.
#include "platform/net/line.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <set>
#include <vector>

#include "platform/words.h"

namespace {
class HostileServer : public testing::Test {
protected:
    int listener = socket(AF_INET, SOCK_STREAM, 0), peer = -1;
    std::unique_ptr<GameLine> line = lineNetwork();
    std::vector<std::pair<uint32_t, std::string>> heard;
    std::vector<std::string> reports;

    void SetUp() override {
        onReport = [this](const std::string& problem) { reports.push_back(problem); };
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof place;
        ASSERT_EQ(bind(listener, reinterpret_cast<sockaddr*>(&place), size) | listen(listener, 1), 0);
        getsockname(listener, reinterpret_cast<sockaddr*>(&place), &size);
        line->connect("127.0.0.1:" + std::to_string(ntohs(place.sin_port)));
        ASSERT_TRUE(until([this] { return line->state() == GameLine::Open; }));
        peer = accept(listener, nullptr, nullptr);
    }

    void TearDown() override {
        onReport = nullptr;
        close(listener);
        close(peer);
    }

    void poll() {
        line->poll([this](uint32_t id, std::string_view body) { heard.emplace_back(id, body); });
    }

    template <class Done>
    bool until(Done done) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        while (!done() && std::chrono::steady_clock::now() < end) poll();
        return done();
    }

    void say(std::string_view bytes) { ASSERT_EQ(::send(peer, bytes.data(), bytes.size(), 0), ssize_t(bytes.size())); }

    bool closed() {
        return until([this] { return line->state() == GameLine::Closed; });
    }
};

TEST_F(HostileServer, FramesMayComeInAnyPieces) {
    const std::string large(100000, 'x');
    std::string bytes = frameOf(7, "") + frameOf(0xfffffffe, "lantern");
    std::set<uint32_t> begun;
    for (char byte : bytes) {
        say({&byte, 1});
        poll();
        begun.insert(line->arriving);
        ASSERT_TRUE(until([this] { return !line->arriving; })) << "nothing more has come";
    }
    EXPECT_EQ(begun, (std::set{0u, 0xfffffffe}));
    say(frameOf(8, large) + frameOf(9, "end"));
    ASSERT_TRUE(until([this] { return heard.size() >= 4; }));
    EXPECT_EQ(heard[0], std::pair(7u, std::string()));
    EXPECT_EQ(heard[1], std::pair(0xfffffffe, std::string("lantern")));
    EXPECT_EQ(heard[2].second, large);
    EXPECT_EQ(line->state(), GameLine::Open);
}

TEST_F(HostileServer, WhatCameBeforeTheEndCountsAndHalfAFrameDoesNot) {
    say(frameOf(7, "kicked") + frameOf(8, "half").substr(0, 10));
    close(std::exchange(peer, -1));
    EXPECT_TRUE(closed());
    EXPECT_EQ(heard, (std::vector{std::pair(7u, std::string("kicked"))}));
}

TEST_F(HostileServer, ALengthThatCannotBeEndsTheLine) {
    say("\xff\xff\xff\xff\1\2\3\4");
    EXPECT_TRUE(closed());
    EXPECT_TRUE(heard.empty());
    EXPECT_EQ(reports.size(), 1u);
}

TEST_F(HostileServer, AServerThatStopsReadingIsLeft) {
    const std::string request(100000, 'x');
    int sent = 0;
    while (line->state() == GameLine::Open && sent < 1000) {
        line->send(1, request);
        poll();
        sent++;
    }
    EXPECT_EQ(line->state(), GameLine::Closed);
    EXPECT_LT(sent, 1000);
    EXPECT_EQ(reports.size(), 1u);
}

TEST_F(HostileServer, AFloodLeavesTimeForThePicture) {
    constexpr size_t ALL = 1000;
    std::string flood;
    for (size_t i = 0; i < ALL; ++i) flood += frameOf(7, "");
    say(flood);
    close(std::exchange(peer, -1));
    const auto takeSlowly = [this](uint32_t id, std::string_view) {
        heard.emplace_back(id, "");
        usleep(1000);
    };
    ASSERT_TRUE(until([&] {
        line->poll(takeSlowly);
        return !heard.empty();
    }));
    EXPECT_LT(heard.size(), ALL / 2);
    EXPECT_TRUE(closed());
    EXPECT_EQ(heard.size(), ALL);
}

TEST_F(HostileServer, AHandlerMayCloseTheLine) {
    say(frameOf(7, "") + frameOf(8, ""));
    ASSERT_TRUE(until([this] {
        line->poll([this](uint32_t id, std::string_view) {
            heard.emplace_back(id, "");
            line->close();
        });
        return line->state() == GameLine::Closed;
    }));
    EXPECT_EQ(heard.size(), 1u);
}
}  // namespace
