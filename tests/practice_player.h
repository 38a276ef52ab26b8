#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>

#include "platform/words.h"
#include "practice/calendar.h"
#include "practice/server.h"
#include "proto/login.h"
#include "tables/load.h"

// For tests of the practice game's rules, without a client.

// A test fails if the client or the server reports a problem. Tests that expect reports empty `reports`.
class Practice : public testing::Test {
protected:
    std::vector<std::string> reports;

    Practice() {
        static const std::vector<std::string> faults = loadTables({"src/data"});
        EXPECT_TRUE(faults.empty());
        onReport = [this](const std::string& problem) { reports.push_back(problem); };
    }

    ~Practice() override {
        onReport = nullptr;
        for (const std::string& problem : reports) ADD_FAILURE() << problem;
    }
};

// A player's connection to the practice game, without a client.
struct Caller {
    std::unique_ptr<GameLine> line;
    practice::Server* server;  // null without sockets
    std::vector<std::pair<int, std::string>> heard;

    explicit Caller(std::unique_ptr<GameLine> line, practice::Server* server = nullptr)
        : line(std::move(line)), server(server) {}

    void step() {
        if (server) server->poll(1);
        line->poll([this](uint32_t id, std::string_view body) { heard.emplace_back(id, body); });
    }

    template <class Done>
    bool until(Done done) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        while (!done() && std::chrono::steady_clock::now() < end) step();
        return done();
    }

    bool connect(const std::string& address) {
        line->connect(address);
        return until([this] { return line->state() != GameLine::Connecting; }) && line->state() == GameLine::Open;
    }

    template <class M>
    M last() const {  // the newest message of this type, or an empty one with returncode -1
        M message{};
        for (size_t i = heard.size(); i--;)
            if (heard[i].first == typeOf(&message).id && decode(typeOf(&message), heard[i].second, &message))
                return message;
        message.returncode = -1;
        return message;
    }

    template <class Answer, class Request>
    Answer ask(const Request& request) {
        heard.clear();
        line->send(uint32_t(typeOf(&request).id), encode(typeOf(&request), &request));
        step();
        if (server) until([this] { return last<Answer>().returncode >= 0 || line->state() == GameLine::Closed; });
        return last<Answer>();
    }

    // Registers, creates a role and enters the game.
    void enter(const std::string& account = "lantern", int64_t server = 1) {
        EXPECT_EQ(ask<login::MSG_LOGIN_CREATE_ACCOUNT_RESP>(
                      login::MSG_LOGIN_CREATE_ACCOUNT_REQ{.account = account, .passwd = "secret"})
                      .returncode,
                  0);
        EXPECT_EQ(logIn(account).servers.size(), 2u);
        EXPECT_EQ(ask<login::MSG_LOGIN_ENTER_GAME_RESP>(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = server}).returncode,
                  ERR_PLAYER_NO_EXIST);
        EXPECT_EQ(ask<player::MSG_PLAYER_CREATE_PLAYER_RESP>(
                      player::MSG_PLAYER_CREATE_PLAYER_REQ{.name = account, .configid = 1})
                      .returncode,
                  0);
        EXPECT_EQ(scene().name, account);
    }

    login::MSG_LOGIN_LOGIN_ACCOUNT_RESP logIn(const std::string& account) {
        return ask<login::MSG_LOGIN_LOGIN_ACCOUNT_RESP>(
            login::MSG_LOGIN_LOGIN_ACCOUNT_REQ{.account = account, .passwd = "secret"});
    }

    player::Player scene() {
        return ask<player::MSG_PLAYER_ENTER_SECEN_RESP>(player::MSG_PLAYER_ENTER_SECEN_REQ{}).player;
    }

    std::vector<hero::Hero> heroes() { return ask<hero::MSG_HERO_BAG_RESP>(hero::MSG_HERO_BAG_REQ{}).hero; }
    std::vector<item::Item> items() { return ask<item::MSG_ITEM_BAG_RESP>(item::MSG_ITEM_BAG_REQ{}).item; }
};

struct SaveFile {
    const std::string path = std::filesystem::temp_directory_path() / ("rules" + std::to_string(getpid()) + ".db");

    ~SaveFile() {
        for (const char* part : {"", "-wal", "-shm"}) std::filesystem::remove(path + part);
    }
};

// A role that is logged in, in a practice world of its own. It is Tuesday evening.
//     TEST_F(Practice, TheTower…) {
//         Gamer gamer(Gamer::Veteran);
//         gamer.role().player.tower_process = 9;
//         EXPECT_EQ(gamer.ask<tower::MSG_TOWER_CHALLENGE_RESP>(tower::MSG_TOWER_CHALLENGE_REQ{}).returncode, 0);
struct Gamer : Caller {
    enum Kind { Newcomer, Veteran };
    int64_t now = 1700000000;  // the time of the next request or `step`
    practice::World world;

    explicit Gamer(Kind kind = Newcomer, const std::string& file = "")
        : Caller(nullptr), world({.file = file, .clock = [this] { return now; }, .veteran = kind == Veteran}) {
        line = world.line();
        connect("");
        enter();
    }

    ~Gamer() { line.reset(); }
    practice::Session& session() { return *world.clients().at(0); }
    practice::Role& role() { return *session().role; }
};
