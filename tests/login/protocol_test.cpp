// Tests the session in docs/protocol.md. A server that sends only the messages of that page must lead a new player into
// the town, let him win a battle and sell him something.
#include <fstream>
#include <sstream>

#include "app/login/start.h"
#include "battle/battle_log.h"
#include "battle/battle_player.h"
#include "cache/ItemCache.h"
#include "cache/player.h"
#include "client.h"
#include "frame/config.h"
#include "frame/network.h"
#include "frame/trace.h"
#include "practice/answers.h"
#include "proto/chapter.h"
#include "proto/login.h"

namespace {
std::string page() {
    std::ifstream file("docs/protocol.md");
    return {std::istreambuf_iterator<char>(file), {}};
}

std::string exampleWith(std::string_view word) {  // the JSON block of the page that contains this word
    const std::string text = page(), begin = "```json\n";
    const size_t from = text.rfind(begin, text.find(word)) + begin.size();
    return text.substr(from, text.find("```", from) - from);
}

struct Written {  // a line of the page
    bool request;
    const MessageType* type;
    std::string bytes, line;
};

const MessageType* typeNamed(const std::string& name) {
    for (const int id : messageIds())
        if (const MessageType* type = MessageType::find(id); Words{".", name}.text == strchr(type->name, '.'))
            return type;
    ADD_FAILURE() << "there is no message " << name;
    return nullptr;
}

std::vector<Written> session() {
    const std::string battle = "{…the battle above…}";
    std::vector<Written> lines;
    std::istringstream text(page());
    for (std::string line; std::getline(text, line);) {
        if (line.rfind("> MSG_", 0) && line.rfind("< MSG_", 0)) continue;
        const size_t end = std::min(line.find(' ', 2), line.size());
        std::string body = end < line.size() ? line.substr(end) : "{}";
        if (const size_t at = body.find(battle); at != body.npos)
            body.replace(at, battle.size(), exampleWith("\"sceneid\""));
        if (const MessageType* const type = typeNamed(line.substr(2, end - 2)))
            lines.push_back({line[0] == '>', type, practice::encoded(*type, body), line});
    }
    return lines;
}

// Sends the messages of the page as soon as the request before them has come. All other requests get an empty answer.
class PageServer : public GameLine {
public:
    std::vector<Written> rest = session();

    void connect(const std::string&) override { _state = Open; }
    void close() override { _state = Closed; }
    State state() const override { return _state; }

    void send(uint32_t id, std::string_view body) override {
        if (rest.empty() || uint32_t(rest[0].type->id) != id) {
            if (MessageType::find(int(id) + 10000)) _out += frameOf(id + 10000, "");
            return;
        }
        EXPECT_EQ(textOf(*rest[0].type, body), textOf(*rest[0].type, rest[0].bytes));
        for (rest.erase(rest.begin()); !rest.empty() && !rest[0].request; rest.erase(rest.begin()))
            _out += frameOf(uint32_t(rest[0].type->id), rest[0].bytes);
    }

    void poll(const Take& take) override {
        FrameReader frames;
        frames.add(std::exchange(_out, ""));
        uint32_t id;
        std::string_view body;
        while (frames.next(id, body)) take(id, body);
    }

private:
    State _state = Closed;
    std::string _out;

    static std::string textOf(const MessageType& type, std::string_view bytes) {
        const std::unique_ptr<void, void (*)(void*)> message(type.make(), type.free);
        EXPECT_TRUE(decode(type, bytes, message.get()));
        return print(type, message.get());
    }
};
}  // namespace

TEST(Protocol, TheFrameOfThePageIsWhatTheClientSends) {
    const login::MSG_LOGIN_ENTER_GAME_REQ request{.serverid = 1};
    std::string bytes;
    for (const char byte : frameOf(uint32_t(typeOf(&request).id), encode(typeOf(&request), &request))) {
        char digits[4];
        snprintf(digits, sizeof digits, "%02X ", uint8_t(byte));
        if (bytes.size() == 12 || bytes.size() == 25) bytes += ' ';  // the page parts length, id and body
        bytes += digits;
    }
    EXPECT_NE(page().find(bytes.substr(0, bytes.size() - 1)), std::string::npos) << bytes;
}

TEST(Protocol, TheBattleOfThePageIsPlayed) {
    Client client;
    chapter::MSG_CHAPTER_CHALLENGE_RESP answer;
    const MessageType& type = typeOf(&answer);
    const std::string written = R"({"data": )" + exampleWith("\"sceneid\"") + "}";
    ASSERT_TRUE(decode(type, practice::encoded(type, written), &answer));
    std::string shown;
    BattleLog log([&](const std::string& line) { shown += line + "\n"; });
    BattlePlayer player(getBattleData(answer.data), replayRules, log);
    for (player.start(); !player.over();) player.update(1. / 60);
    ASSERT_TRUE(player.at(2) && player.at(11)) << shown;
    EXPECT_EQ(player.at(2)->health, 780);
    EXPECT_EQ(player.at(11)->health, 0);
}

TEST(Protocol, TheUpdateOfThePageIsFetched) {
    Client client;
    g_versionData = strToTable(exampleWith("up_packages\": ["));
    client.open("UIUpdate").tap("Button_Sure").advance(1);
    EXPECT_EQ(client.sent(), "GET https://HOST/1.0.1.txt");
}

TEST(Protocol, ATraceReadsAsThePageDoesAndTellsNoSecret) {
    std::string told, wanted;
    for (const Written& one : session()) {
        if (one.line.find("…") != std::string::npos) continue;
        testing::internal::CaptureStdout();
        tracing = true;
        trace(one.line[0], uint32_t(one.type->id), one.bytes);
        tracing = false;
        told += testing::internal::GetCapturedStdout();
        wanted += one.line + "\n";
    }
    const std::string secret = R"("secret")";
    wanted.replace(wanted.find(secret), secret.size(), "\"…\"");
    EXPECT_EQ(told, wanted);
}

TEST(Protocol, TheSessionOfThePageLeadsIntoTheTownToAVictoryAndAPurchase) {
    Client client("");
    MyApp app;
    PageServer& server = *new PageServer;
    ASSERT_FALSE(server.rest.empty());
    useServer("http://127.0.0.1");
    NetWorkManager::sharedInstance().start(std::unique_ptr<GameLine>(&server));
    enterGame();
    client.advance(.2).tap("Button_login_show");
    client.type("TextField_1", "lantern").type("TextField_2", "secret").tap("Button_login").advance(.2);
    client.tap("Button_enter_game").advance(.2);
    ASSERT_TRUE(client.isOpen("UITheFirst"));
    g_manager->find("UITheFirst")->closeUI();
    client.advance(1).type("TextField_name", "提灯人").tap("Button_role").advance(.5);
    ASSERT_TRUE(client.isOpen("UICity") && client.isOpen("UIMainHome"));
    EXPECT_EQ(client.text("Text_name"), "提灯人");

    client.tap("Button_btn_func9").advance(1).tap("Button_challenge").advance(1);
    client.tap("UILine/Button_battle").tap("UILine/Button_challenge").advance(3);
    for (const int seconds : {20, 2}) {
        g_closeDlgWithName("UIGuideFirst");  // the stage's story, before the battle and after it
        client.advance(seconds);
    }
    client.tap("UIWin/Button_sure").advance(.5);
    EXPECT_EQ(g_player.levelid, 1);

    client.open("UIShopCentre").advance(.4).tap("ListView_shop[0]/Text_cost_num").advance(.3);
    client.tap("Button_Sure").advance(.3);
    EXPECT_TRUE(client.isOpen("UIReward"));
    EXPECT_EQ(g_player.diamond, 950);
    EXPECT_EQ(ItemCache->getItemCount(1007), 1);
    EXPECT_TRUE(server.rest.empty()) << server.rest[0].type->name << " was not asked for";
}
