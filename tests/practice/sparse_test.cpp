// The sparse practice game: what it sends later, leaves out, or names differently.
#include <algorithm>

#include "practice_player.h"
#include "proto/activity.h"
#include "proto/worldrank.h"

namespace {
class SparseGame : public Practice {
protected:
    int64_t now = 1700000000;
    practice::World world{{.clock = [this] { return now; }, .sparse = true}};
    Caller player{world.line()};

    SparseGame() {
        player.connect("");
        ask<login::MSG_LOGIN_CREATE_ACCOUNT_RESP>(
            login::MSG_LOGIN_CREATE_ACCOUNT_REQ{.account = "lantern", .passwd = "secret"});
        ask<login::MSG_LOGIN_LOGIN_ACCOUNT_RESP>(
            login::MSG_LOGIN_LOGIN_ACCOUNT_REQ{.account = "lantern", .passwd = "secret"});
        ask<login::MSG_LOGIN_ENTER_GAME_RESP>(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = 1});
        ask<player::MSG_PLAYER_CREATE_PLAYER_RESP>(
            player::MSG_PLAYER_CREATE_PLAYER_REQ{.name = "提灯人", .configid = 1});
        ask<player::MSG_PLAYER_ENTER_SECEN_RESP>(player::MSG_PLAYER_ENTER_SECEN_REQ{});
    }

    template <class Answer, class Request>
    Answer ask(const Request& request) {
        player.heard.clear();
        player.line->send(uint32_t(typeOf(&request).id), encode(typeOf(&request), &request));
        for (const int64_t asked = now; player.last<Answer>().returncode < 0 && now <= asked + 5; now++) player.step();
        return player.last<Answer>();
    }

    int64_t id() { return world.clients().at(0)->role->player.id; }
};
}  // namespace

TEST_F(SparseGame, TheAnswerComesLateAndTheChangesAfterIt) {
    using namespace activity;
    const int64_t before = now;
    ASSERT_EQ(ask<MSG_ACTIVITY_GETCDK_RESP>(MSG_ACTIVITY_GETCDK_REQ{.cdk = "LANTERN"}).returncode, 0);
    EXPECT_LE(now - before, 6);
    EXPECT_EQ(player.last<player::MSG_PLAYER_UPDATE_RESP>().returncode, -1) << "not in the same moment";
    player.step();
    EXPECT_EQ(player.last<player::MSG_PLAYER_UPDATE_RESP>().player.diamond, 1100);
}

TEST_F(SparseGame, AStrangerHasThePlayersIdAndIsKnownByHisInstance) {
    using namespace worldrank;
    const auto all = ask<MSG_WORLDRANK_PLAYER_LIST_RESP>(MSG_WORLDRANK_PLAYER_LIST_REQ{}).list;
    const auto namesake = std::find_if(
        all.begin(), all.end(), [this](const Player& one) { return one.playerid == id() && one.name != "提灯人"; });
    ASSERT_NE(namesake, all.end());
    const int64_t instance = namesake->srvinfo.instance;
    for (const player::MSG_PLAYER_LOOK_REQ& request :
         {player::MSG_PLAYER_LOOK_REQ{.playerid = id(), .instance = instance},
          player::MSG_PLAYER_LOOK_REQ{.playerid = id(), .instancename = "zone-" + std::to_string(instance)}})
        EXPECT_EQ(ask<player::MSG_PLAYER_LOOK_RESP>(request).name, namesake->name);
    EXPECT_EQ(ask<player::MSG_PLAYER_LOOK_RESP>(player::MSG_PLAYER_LOOK_REQ{.playerid = id()}).name, "提灯人");
}
