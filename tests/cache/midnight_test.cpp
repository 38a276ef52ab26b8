// If a client stays open over midnight or comes back after an absence, it must have the same data as a client that logs
// in afterwards.
#include <random>

#include "cache/ActivityCache.h"
#include "cache/ChatCahe.h"
#include "cache/player.h"
#include "client.h"
#include "frame/network.h"
#include "practice/rules/guild.h"
#include "practice_player.h"
#include "practice_requests.h"
#include "proto/compet.h"
#include "proto/factionwar.h"
#include "proto/ranking.h"
#include "proto/recharge.h"
#include "proto/skin.h"
#include "proto/team.h"
#include "proto/topcompetition.h"
#include "proto/treasure.h"
#include "proto/turntable.h"
#include "tables/treasure.h"

namespace {
using Told = std::map<std::string, std::string>;

// Records the last message of each type. If lists are sent by kind, it records the last one of each kind.
struct Ear : GameLine {
    const std::unique_ptr<GameLine> line;
    Told& told;
    bool deaf = false;  // the next messages of the server are lost, and then the line breaks
    Ear(std::unique_ptr<GameLine> line, Told& told) : line(std::move(line)), told(told) {}
    void connect(const std::string& address) override { line->connect(address); }
    void close() override { line->close(); }
    State state() const override { return line->state(); }
    void send(uint32_t id, std::string_view body) override { line->send(id, body); }

    void poll(const Take& take) override {
        if (std::exchange(deaf, false)) {
            line->poll([](uint32_t, std::string_view) {});
            return line->close();
        }
        line->poll([&](uint32_t id, std::string_view body) {
            const MessageType& type = *MessageType::find(int(id));
            const std::unique_ptr<void, void (*)(void*)> message(type.make(), type.free);
            decode(type, body, message.get());
            const std::string words = print(type, message.get());
            std::string key = type.name;
            for (const char* kind : {"datatype: ", "ranktype: "})
                if (const size_t at = words.substr(0, 60).find(kind); at != words.npos) key += words.substr(at, 11);
            told[key] = words;
            take(id, body);
        });
    }
};

std::string difference(const std::string& open, const std::string& login) {
    const auto differs = std::mismatch(open.begin(), open.end(), login.begin(), login.end()).first;
    const size_t at = size_t(std::max<ptrdiff_t>(differs - open.begin() - 60, 0));
    return "\n  open:  " + open.substr(at, 160) + "\n  login: " + (at < login.size() ? login.substr(at, 160) : "");
}

struct NightOwl : Client {
    Told told;
    Ear* ear = nullptr;

    // Uses up, buys, claims and fights as much as a day allows, with random requests. Requests that contain a price
    // can't be guessed, so some of them are sent separately.
    void spendTheDay() {
        NetWorkManager::sharedInstance().disconnect();
        std::mt19937 random(7);
        Caller player(world().line());
        player.connect("");
        player.logIn("lantern");
        player.ask<login::MSG_LOGIN_ENTER_GAME_RESP>(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = 1});
        player.scene();
        for (const MessageType* type : requestsInTheScene())
            for (int times = 0; times < 10; times++)
                player.line->send(uint32_t(type->id), filledRequest(*type, [&] { return int64_t(random() % 4); }));
        using namespace recharge;
        using namespace treasure;
        const auto packs = player.ask<MSG_RECHARGE_GETRECHARGELIST_RESP>(MSG_RECHARGE_GETRECHARGELIST_REQ{}).giftlist;
        for (const Gift& pack : packs)
            player.ask<MSG_RECHARGE_BUY_RESP>(MSG_RECHARGE_PRACTICE_PAY_REQ{.product = pack.product});
        const List price = g_tab<TAB_TreasureLotteryType>(1)->u_Item;
        player.ask<MSG_TREASURE_LUCKDRAW_RESP>(
            MSG_TREASURE_LUCKDRAW_REQ{.count = 1, .itemid = price[0], .itemnum = price[1]});
        player.step();
    }

    // Changes what only other servers change overnight. The practice game leaves these alone, or pushes the changes.
    void changeTheRest() {
        practice::World& game = world();
        game.answer(compet::MSG_COMPET_INIT_RESP{.guessmoney = 7});
        game.answer(compet::MSG_COMPET_ADVENTURE_LIST_RESP{.adventure = {{.adventureid = 1}}});
        game.answer(factionwar::MSG_FACTIONWAR_ACHIEVEMENT_RESP{.wincount = 7});
        game.answer(player::MSG_PLAYER_PLAN_RESP{.planlist = {{.tid = 1, .val = 7}}});
        game.answer(ranking::MSG_RANKING_BOX_RESP{.ranktype = 3, .list = {{.list = {{.id = 7}}}}});
        game.answer(skin::MSG_SKIN_LIST_RESP{.skin = {{.configid = 101}}});
        game.answer(team::MSG_TEAM_INVITE_LIST_RESP{.invite = {{.id = 7}}});
        game.answer(team::MSG_TEAM_REQUEST_LIST_RESP{.teamid = 1, .request = {{.id = 7}}});
        game.answer(topcompetition::MSG_TOPCOMPETITION_FINAL_REWARD_LIST_RESP{.reward = {{.rewardid = 7}}});
        game.answer(turntable::MSG_TURNTABLE_GETINFO_RESP{.tablelist = {{.ttype = 1, .boxscore = 7}}});
    }

    // Runs frames until everything is answered. The clock stands still meanwhile.
    static void settle() {
        const int64_t now = deviceTime();
        for (int frames = 0; frames < 200; frames++) {
            g_manager->frame(1 / 60.);
            startClock(now);
        }
    }

    void start() {
        NetWorkManager& network = NetWorkManager::sharedInstance();
        g_manager->cleanAll();
        network.disconnect();
        AnyModule::restart();
        told.clear();
        network.start(std::unique_ptr<GameLine>(ear = new Ear(world().line(), told)));
        network.connect("");
        g_manager->frame(0);
        send(login::MSG_LOGIN_LOGIN_ACCOUNT_REQ{.account = "lantern", .passwd = "secret"});
        send(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = 1});
        send(player::MSG_PLAYER_ENTER_SECEN_REQ{});
        settle();
    }

    // What the client knows, by subject. Messages are left out that differ at each login, such as the arena's random
    // rivals. Activities are compared one by one.
    Told known() const {
        Told all = told;
        for (const char* other : {"login.MSG_LOGIN_LOGIN_ACCOUNT_RESP", "player.MSG_PLAYER_ENTER_SECEN_RESP",
                                  "activity.MSG_ACTIVITY_LIST_RESP", "activity.MSG_ACTIVITY_GETDATA_RESP",
                                  "arena.MSG_ARENA_RANK_TARGET_RESP", "analytics.MSG_ANALYTICS_EVENT_RESP",
                                  "chat.MSG_CHAT_INIT_RESP", "chat.MSG_CHAT_CHANNEL_RESP"})
            all.erase(other);
        player::Player player = g_player;
        player.reset = 0;
        player.extend = {};  // only sent with the first record of the day and at the login
        all["the player"] = print(typeOf(&player), &player);
        for (const ChatLinePtr& line : ChatCahe->chatAllInfo) all["the chat"] += line->context + "\n";
        for (const auto& [gmid, record] : ActivityCache->datacaches)
            if (!record->sinfo) {
                const activity::ActivityData& data = *record;
                all["activity " + std::to_string(gmid)] = print(typeOf(&data), &data);
            }
        return all;
    }

    void expectKnown(const Told& open) const {
        for (const auto& [subject, words] : known()) {
            const auto found = open.find(subject);
            const std::string before = found == open.end() ? "nothing" : found->second;
            EXPECT_TRUE(before == words) << subject << difference(before, words);
        }
    }

    static void addDots(const Node& node, const std::string& screen, std::string& all) {
        if (!node.visible()) return;
        const bool unread = node.name == "Button_chat";  // only counts what came while the client was open
        if (node.dot().on && !unread) all += screen + node.name + " " + std::to_string(node.dot().number) + "\n";
        for (const auto& child : node.children) addDots(*child, screen, all);
    }

    static std::string dots() {
        std::string all;
        settle();
        for (UIBase* screen : g_manager->uiTables()) addDots(screen->root(), screen->name() + "/", all);
        return all;
    }
};
}  // namespace

struct Midnight : testing::TestWithParam<const char*> {};

TEST_P(Midnight, TellsAnOpenClientWhatALoginTells) {
    for (const char* night : {"wed", "fri", "sun", "mon", "season"}) {
        SCOPED_TRACE(night);
        const std::string who = GetParam();
        NightOwl client;
        if (who == "Newcomer")
            client.logIn();
        else
            client.logInVeteran();
        if (who == "Leader") practice::setPost(client.session(), g_player.id, practice::LEADER);
        if (night == std::string("season"))
            client.skipToSeasonDay(21);
        else
            client.skipTo(night);
        client.skipTo("23:58");
        client.spendTheDay();
        client.start();
        client.enterCity();
        if (night == std::string("wed")) client.changeTheRest();
        client.skip(130);
        NightOwl::settle();
        const Told open = client.known();
        const std::string dots = client.dots();

        client.start();
        client.expectKnown(open);
        client.enterCity();
        EXPECT_EQ(dots, client.dots());
    }
}

// While a phone sleeps, no frame runs. The client notices a lost line only when the phone wakes up.
TEST(Absence, LeavesNothingUnknown) {
    enum { Lives, Lost, LostOnWaking, LostOnceAllWasTold };

    const struct {
        const char* what;
        const char* since;
        int64_t hours;
        int line;
    } cases[] = {{"an hour", "18:30", 1, Lives},
                 {"an hour without a line", "18:30", 1, Lost},
                 {"a night", "22:00", 10, Lives},
                 {"a night without a line", "22:00", 10, Lost},
                 {"a night, and the line is lost on waking", "22:00", 10, LostOnWaking},
                 {"a night, and the line that told of the new day is dead", "22:00", 10, LostOnceAllWasTold},
                 {"a week", "22:00", 7 * 24, Lives},
                 {"a week without a line", "22:00", 7 * 24, Lost}};

    for (const auto& [what, since, hours, line] : cases) {
        SCOPED_TRACE(what);
        NightOwl client;
        client.logInVeteran().skipTo("wed").skipTo(since);
        client.start();
        client.enterCity();
        send(activity::MSG_ACTIVITY_GETGOLD_REQ{.id = 1});  // this is renewed at a fixed hour
        NightOwl::settle();
        g_getUpdateResHttpInfo = [] {};

        if (line == Lost) client.ear->close();
        startClock(deviceTime() + hours * 3600);
        Caller other(client.world().line());
        other.connect("");
        other.enter("ember");
        for (const char* words : {"早上好", "有人吗？"})
            other.ask<chat::MSG_CHAT_CHANNEL_RESP>(chat::MSG_CHAT_CHANNEL_REQ{.channel = 1, .context = words});
        if (line == LostOnWaking) client.world().drop();
        if (line == LostOnceAllWasTold) client.ear->deaf = true;
        NightOwl::settle();
        const Told open = client.known();
        const std::string dots = client.dots();
        EXPECT_EQ(wayIn.at, Way::Playing);

        client.start();
        const bool hasAskedAnew = line != Lives || hours > 1;  // otherwise only pushes have changed its state
        if (hasAskedAnew) client.expectKnown(open);
        client.enterCity();
        EXPECT_EQ(dots, client.dots());
    }
}

INSTANTIATE_TEST_SUITE_P(Of, Midnight, testing::Values("Newcomer", "Veteran", "Leader"),
                         [](const auto& who) { return std::string(who.param); });
