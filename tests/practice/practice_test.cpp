// The practice game, played over the game line. Only tests of the line itself use sockets.
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>

#include <chrono>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <future>

#include "platform/net/http.h"
#include "platform/words.h"
#include "practice_player.h"
#include "practice_requests.h"
#include "proto/answer.h"
#include "proto/chapter.h"
#include "proto/mail.h"
#include "proto/mission.h"
#include "tables/lineup.h"

static void enterAndLookAround(Caller& player) {
    player.enter();
    const std::vector<hero::Hero> heroes = player.heroes();
    ASSERT_GE(heroes.size(), 5u);
    EXPECT_GE(player.items().size(), 5u);
    const lineup::MSG_LINEUP_SAVE_REQ line{
        .lineuptype = MAIN_LINEUP, .formationid = 1, .heroid = {heroes[0].id, heroes[1].id, 0, 0, 0, 0, 0, 0, 0}};
    EXPECT_EQ(player.ask<lineup::MSG_LINEUP_SAVE_RESP>(line).returncode, 0);
    const auto lines = player.ask<lineup::MSG_LINEUP_LIST_RESP>(lineup::MSG_LINEUP_LIST_REQ{}).lineups;
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_EQ(lines[0].heroid, line.heroid);
}

TEST_F(Practice, RegistersAndEntersOverASocket) {
    practice::World world;
    practice::Server server(world, {.port = 0});
    Caller player(lineNetwork(), &server), late(lineNetwork(), &server);
    ASSERT_TRUE(player.connect(server.address()));
    enterAndLookAround(player);
    std::vector<Caller> silent;  // as many as the server serves
    for (int i = 0; i < 200; i++) ASSERT_TRUE(silent.emplace_back(lineNetwork(), &server).connect(server.address()));
    ASSERT_TRUE(late.connect(server.address()));
    late.enter("late");
    EXPECT_FALSE(player.items().empty());
}

// A certificate for 127.0.0.1, signed by itself.
static void makeCertificate(const std::string& certificate, const std::string& key) {
    EVP_PKEY* const pair = EVP_EC_gen("P-256");
    X509* const x = X509_new();
    X509_set_version(x, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(x), 1);
    X509_gmtime_adj(X509_getm_notBefore(x), -3600);
    X509_gmtime_adj(X509_getm_notAfter(x), 3600);
    X509_set_pubkey(x, pair);
    X509_NAME_add_entry_by_txt(X509_get_subject_name(x), "CN", MBSTRING_ASC,
                               reinterpret_cast<const uint8_t*>("practice"), -1, -1, 0);
    X509_set_issuer_name(x, X509_get_subject_name(x));
    for (const auto& [id, value] :
         {std::pair(NID_subject_alt_name, "IP:127.0.0.1"), std::pair(NID_basic_constraints, "CA:TRUE")}) {
        X509_EXTENSION* const extension = X509V3_EXT_conf_nid(nullptr, nullptr, id, value);
        X509_add_ext(x, extension, -1);
        X509_EXTENSION_free(extension);
    }
    X509_sign(x, pair, EVP_sha256());
    FILE* file = fopen(certificate.c_str(), "w");
    PEM_write_X509(file, x);
    fclose(file);
    file = fopen(key.c_str(), "w");
    PEM_write_PrivateKey(file, pair, nullptr, nullptr, 0, nullptr, nullptr);
    fclose(file);
    X509_free(x);
    EVP_PKEY_free(pair);
}

TEST_F(Practice, TheEncryptedLineAcceptsOnlyCertificatesThatSomebodySigned) {
    const std::string folder = std::filesystem::temp_directory_path() / ("practice" + std::to_string(getpid()));
    std::filesystem::create_directory(folder);
    const std::string certificate = folder + "/certificate.pem", key = folder + "/key.pem";
    makeCertificate(certificate, key);
    practice::World world;
    practice::Server server(world, {.port = 0, .certificate = certificate, .key = key});
    ASSERT_EQ(server.address().substr(0, 8), "https://");

    setenv("SSL_CERT_FILE", certificate.c_str(), 1);
    Caller trusting(lineNetwork(), &server);
    const bool connected = trusting.connect(server.address());
    unsetenv("SSL_CERT_FILE");
    ASSERT_TRUE(connected);
    enterAndLookAround(trusting);

    Caller careful(lineNetwork(), &server);
    EXPECT_FALSE(careful.connect(server.address()));
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_NE(reports[0].find("certificate"), std::string::npos) << reports[0];
    reports.clear();
    std::filesystem::remove_all(folder);
}

TEST_F(Practice, AFloodKeepsNobodyWaiting) {
    practice::World world;
    practice::Server server(world, {.port = 0});
    Caller player(lineNetwork(), &server);
    ASSERT_TRUE(player.connect(server.address()));
    constexpr uint32_t ALL = 1000;
    uint32_t taken = 0;
    onReport = [&taken](const std::string&) {  // each request is reported, since its type is unknown
        ++taken;
        usleep(1000);
    };
    for (uint32_t i = 0; i < ALL; ++i) player.line->send(20000, "");
    ASSERT_TRUE(player.until([&taken] { return taken > 0; }));
    EXPECT_LT(taken, ALL / 2);
    EXPECT_TRUE(player.until([&taken] { return taken == ALL; }));
}

// Requests a page, reads its beginning and hangs up.
static void askAndHangUp(const std::string& address, const std::string& page) {
    const int line = socket(AF_INET, SOCK_STREAM, 0);
    const sockaddr_in place{
        AF_INET, htons(uint16_t(atoi(&address[address.rfind(':') + 1]))), {htonl(INADDR_LOOPBACK)}, {}};
    ASSERT_EQ(connect(line, reinterpret_cast<const sockaddr*>(&place), sizeof place), 0);
    SSL_CTX* const context = SSL_CTX_new(TLS_client_method());
    SSL* const tls = SSL_new(context);
    SSL_set_fd(tls, line);
    EXPECT_EQ(SSL_connect(tls), 1);
    const std::string request = "GET /" + page + " HTTP/1.1\r\n\r\n";
    char begin[99];
    EXPECT_GT(SSL_write(tls, request.data(), int(request.size())), 0);
    EXPECT_GT(SSL_read(tls, begin, sizeof begin), 0);
    const linger atOnce{1, 0};
    setsockopt(line, SOL_SOCKET, SO_LINGER, &atOnce, sizeof atOnce);
    shutdown(line, SHUT_WR);
    usleep(50000);
    close(line);
    SSL_free(tls);
    SSL_CTX_free(context);
}

TEST_F(Practice, NobodyEndsTheServerByHangingUp) {
    const std::string folder = std::filesystem::temp_directory_path() / ("hang_up" + std::to_string(getpid()));
    std::filesystem::create_directory(folder);
    std::ofstream(folder + "/large.zip") << std::string(30000000, 'x');
    makeCertificate(folder + "/certificate.pem", folder + "/key.pem");
    std::signal(SIGPIPE, SIG_DFL);
    practice::World world({.updates = folder});
    practice::Server server(world, {.port = 0, .certificate = folder + "/certificate.pem", .key = folder + "/key.pem"});
    const auto client = std::async(std::launch::async, [&] { askAndHangUp(server.address(), "large.zip"); });
    while (client.wait_for(std::chrono::seconds(0)) != std::future_status::ready) server.poll(1);
    for (int i = 0; i < 20; i++) server.poll(1);
    std::filesystem::remove_all(folder);
}

TEST_F(Practice, AccountsAndProgressSurviveARestart) {
    const SaveFile file;
    std::vector<hero::Hero> heroes;
    {
        practice::World world({.file = file.path});
        Caller player(world.line());
        player.connect("");
        player.enter();
        heroes = player.heroes();
    }
    practice::World world({.file = file.path});
    Caller player(world.line());
    player.connect("");
    const auto logIn = [&](const std::string& passwd) {
        return player
            .ask<login::MSG_LOGIN_LOGIN_ACCOUNT_RESP>(
                login::MSG_LOGIN_LOGIN_ACCOUNT_REQ{.account = "lantern", .passwd = passwd})
            .returncode;
    };
    EXPECT_EQ(logIn("guess"), practice::ERR_PASSWORD);
    world.createAccount("stranger", "secret");
    EXPECT_EQ(world.lastAccount("stranger"), "lantern");
    EXPECT_EQ(logIn(""), practice::ERR_PASSWORD);
    EXPECT_EQ(player.ask<login::MSG_LOGIN_ENTER_GAME_RESP>(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = 1}).returncode,
              practice::ERR_INVALID_REQUEST);
    const login::Account account = player.logIn("lantern").account;
    ASSERT_EQ(account.actors.size(), 1u);
    EXPECT_EQ(account.actors[0].name, "lantern");
    EXPECT_EQ(player.ask<login::MSG_LOGIN_ENTER_GAME_RESP>(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = 1}).returncode,
              0);
    EXPECT_EQ(player.scene().id, account.actors[0].id);
    EXPECT_EQ(player.heroes().size(), heroes.size());
    EXPECT_EQ(logIn(world.pass()), 0);
}

TEST_F(Practice, WhatChangesIsPushedBeforeTheAnswer) {
    int64_t now = 1700000000;
    practice::World world({.clock = [&] { return now; }});
    Caller player(world.line());
    player.connect("");
    player.enter();
    const int64_t gold = player.scene().gold, heroId = player.heroes()[0].id;

    // The next stage of the campaign: a battle, its rewards, one stage further.
    player.ask<mission::MSG_MISSION_GET_LIST_RESP>(mission::MSG_MISSION_GET_LIST_REQ{.datatype = 6});
    player.ask<player::MSG_PLAYER_PLAN_RESP>(player::MSG_PLAYER_PLAN_REQ{});
    const auto stage = player.ask<chapter::MSG_CHAPTER_CHALLENGE_RESP>(chapter::MSG_CHAPTER_CHALLENGE_REQ{});
    EXPECT_EQ(stage.data.returncode, 1);
    EXPECT_FALSE(stage.data.round.empty());
    EXPECT_EQ(player.last<player::MSG_PLAYER_UPDATE_RESP>().player.levelid, 1);
    EXPECT_EQ(player.last<mission::MSG_MISSION_UPDATE_RESP>().mission.progress, 1);
    EXPECT_EQ(player.last<player::MSG_PLAYER_PLANUPDATE_RESP>().plan.val, 1);
    EXPECT_EQ(player.heard.back().first, typeOf(&stage).id);
    EXPECT_EQ(player.ask<chapter::MSG_CHAPTER_CHALLENGE_RESP>(chapter::MSG_CHAPTER_CHALLENGE_REQ{}).returncode,
              practice::ERR_STAGE_CLOSED);

    // The main task asked for that stage: it pays once.
    const mission::MSG_MISSION_GET_REWARD_REQ claim{.configid = 1, .datatype = 6};
    EXPECT_FALSE(player.ask<mission::MSG_MISSION_GET_REWARD_RESP>(claim).award.empty());
    EXPECT_EQ(player.last<mission::MSG_MISSION_UPDATE_RESP>().mission.status, 1);
    EXPECT_NE(player.ask<mission::MSG_MISSION_GET_REWARD_RESP>(claim).returncode, 0);

    // An hour of idling brings something once.
    now += 3600;
    EXPECT_FALSE(player.ask<box::MSG_BOX_AWARD_RESP>(box::MSG_BOX_AWARD_REQ{}).award.empty());
    EXPECT_GT(player.last<player::MSG_PLAYER_UPDATE_RESP>().player.gold, gold);
    EXPECT_TRUE(player.ask<box::MSG_BOX_AWARD_RESP>(box::MSG_BOX_AWARD_REQ{}).award.empty());

    // A summoned hero is in the roster before the answer shows it.
    EXPECT_EQ(player.ask<hero::MSG_HERO_NORMAL_CATCH_RESP>(hero::MSG_HERO_NORMAL_CATCH_REQ{}).award.size(), 1u);
    EXPECT_EQ(player.last<hero::MSG_HERO_CREATE_RESP>().hero.size(), 1u);

    // A hero grows as long as there is something to pay with.
    const hero::MSG_HERO_UP_LV_REQ level{.hero_id = heroId, .num = 5};
    EXPECT_EQ(player.ask<hero::MSG_HERO_UP_LV_RESP>(level).returncode, 0);
    EXPECT_EQ(player.last<hero::MSG_HERO_UPDATE_RESP>().hero.lv, 6);
    int steps = 0;
    while (player.ask<hero::MSG_HERO_UP_LV_RESP>(level).returncode == 0 && steps < 100) steps++;
    EXPECT_LT(steps, 100);
    EXPECT_EQ(player.last<player::MSG_PLAYER_UPDATE_RESP>().returncode, -1);  // refused: nothing has changed
}

TEST_F(Practice, TestsDecideWhatTheServerSays) {
    practice::World world;
    Caller player(world.line());
    player.connect("");
    player.enter();
    EXPECT_EQ(player.ask<mission::MSG_MISSION_GET_LIST_RESP>(mission::MSG_MISSION_GET_LIST_REQ{.datatype = 3}).datatype,
              3);
    world.answer(mission::MSG_MISSION_GET_LIST_RESP{.returncode = 1002});
    EXPECT_EQ(
        player.ask<mission::MSG_MISSION_GET_LIST_RESP>(mission::MSG_MISSION_GET_LIST_REQ{.datatype = 6}).returncode,
        1002);
    world.push(mail::MSG_MAIL_NEW_RESP{.mail = {{.id = 7}}});
    player.step();
    EXPECT_EQ(player.last<mail::MSG_MAIL_NEW_RESP>().mail.size(), 1u);

    Caller elsewhere(world.line());  // the same account on another device
    elsewhere.connect("");
    elsewhere.logIn("lantern");
    player.step();
    EXPECT_EQ(player.last<login::MSG_LOGIN_CKLICOFFLINE_NOTICE>().returncode, practice::ERR_LOGGED_IN_ELSEWHERE);
    world.drop();
    player.step();
    EXPECT_EQ(player.line->state(), GameLine::Closed);
}

// The server must survive requests of all kinds, most of them senseless. A client that isn't logged in gets nothing.
TEST_F(Practice, EveryRequestIsAnswered) {
    practice::World world;
    Caller stranger(world.line()), player(world.line());
    stranger.connect("");
    player.connect("");
    player.enter();
    for (int id : messageIds()) {
        if (id >= 10000) break;
        if (!isServed(id)) continue;
        const MessageType* const answer = answerTo(*MessageType::find(id));
        for (Caller* who : {&stranger, &player}) {
            if (who == &player && !strncmp(MessageType::find(id)->name, "login.", 6)) continue;
            who->heard.clear();
            who->line->send(uint32_t(id), "");
            who->step();
            if (answer)
                EXPECT_TRUE(std::any_of(who->heard.begin(), who->heard.end(), [&](auto& one) {
                    return one.first == answer->id;
                })) << answer->name;
        }
    }
    EXPECT_TRUE(stranger.heroes().empty());
}

TEST_F(Practice, ServesTheHttpBackendsAsPlainFiles) {
    practice::World world({.updates = "res"});
    practice::Server server(world, {.port = 0});
    const std::unique_ptr<Http> http = httpNetwork();
    std::vector<std::string> bodies;
    const auto ask = [&](const std::string& path) {
        http->request(
            {.url = server.address() + path, .answer = [&](const std::string& body) { bodies.push_back(body); }});
    };
    ask("/master/GM/api/switchpay?x=1");
    ask("/master/GM/api/version");
    ask("/master/../data/login.json");
    ask("/" + std::string(300, 'x'));
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (bodies.size() < 4 && std::chrono::steady_clock::now() < end) {
        server.poll(1);
        http->poll();
    }
    std::sort(bodies.begin(), bodies.end());
    ASSERT_EQ(bodies.size(), 4u);
    EXPECT_EQ(bodies[0], "");
    EXPECT_EQ(bodies[1], "");
    EXPECT_EQ(bodies[2], "1");
    EXPECT_EQ(bodies[3], R"({"res": 0, "clear": false, "up_gn": false, "up_packages": []})");
    EXPECT_EQ(reports.size(), 2u);  // the two paths that lead nowhere
    reports.clear();
}

TEST_F(Practice, MistakesInTheDataAreReportedAndLeftOut) {
    const std::string folder = std::filesystem::temp_directory_path() / ("practice" + std::to_string(getpid()));
    std::filesystem::create_directories(folder + "/data");
    std::ofstream(folder + "/data/a.json") << R"({
        "MSG_MAIL_LOAD_REQ": {"answer": {"mail": [{"name": "misspelled"}]}},
        "MSG_MAIL_ALL_READ_REQ": {"grant": [[8001]]},
        "MSG_MISSION_DAY_ENLIVEN_REQ": {"grants": []},
        "MSG_MAIL_POST_REQ": {},
        "MSG_SHOP_INIT_REQ": {"answer": {"shop": [{"id": 5}]}}})";
    std::ofstream(folder + "/data/b.json") << "{";
    practice::World world({.folder = folder});
    EXPECT_EQ(reports.size(), 5u);
    reports.clear();
    std::filesystem::remove_all(folder);
}

TEST_F(Practice, ASecondEntryOrHandlerOfOneRequestIsReported) {
    const std::string folder = std::filesystem::temp_directory_path() / ("twice" + std::to_string(getpid()));
    std::filesystem::create_directories(folder + "/data");
    std::ofstream(folder + "/data/a.json") << R"({"MSG_MAIL_LOAD_REQ": {}, "MSG_MAIL_LOAD_REQ": {}})";
    std::ofstream(folder + "/data/b.json") << R"({"MSG_MAIL_LOAD_REQ": {}})";
    practice::World world({.folder = folder});
    std::filesystem::remove_all(folder);
    const practice::Handler again([](practice::Session&, const login::MSG_LOGIN_ENTER_GAME_REQ&) {});
    registeredTwice().pop_back();
    std::string told;
    for (const std::string& report : std::exchange(reports, {})) told += report + "\n";
    for (const char* part :
         {"a.json:1: a second entry MSG_MAIL_LOAD_REQ", ".json:1: MSG_MAIL_LOAD_REQ: another file has it too",
          "tests/practice/practice_test.cpp:", "a second Handler login.MSG_LOGIN_ENTER_GAME_REQ"})
        EXPECT_NE(told.find(part), told.npos) << told;
}

TEST_F(Practice, WhoIsEnrolledBeginsInTheTown) {
    practice::World world({.enrols = true, .veteran = true});
    Caller caller(world.line());
    ASSERT_TRUE(caller.connect(""));
    for (const char* account : {"lantern", "kite"}) {
        caller.ask<login::MSG_LOGIN_CREATE_ACCOUNT_RESP>(
            login::MSG_LOGIN_CREATE_ACCOUNT_REQ{.account = account, .passwd = "secret"});
        for (int time = 0; time < 2; time++) {  // the second time he comes back to the same role
            EXPECT_EQ(caller.logIn(account).account.actors.size(), size_t(time));
            EXPECT_EQ(
                caller.ask<login::MSG_LOGIN_ENTER_GAME_RESP>(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = 1}).returncode,
                0);
            const player::Player player = caller.scene();
            EXPECT_EQ(player.name, account);
            EXPECT_EQ(player.lv, 150);
        }
    }
    caller.line.reset();
}
