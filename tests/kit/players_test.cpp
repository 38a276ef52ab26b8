// The pieces that all lists of other players share.
#include "cache/player.h"
#include "client.h"
#include "frame/record_value.h"
#include "kit/rank_list.h"
#include "kit/reports.h"
#include "proto/arena.h"
#include "proto/faction.h"
#include "proto/warreport.h"
#include "proto/worldrank.h"
#include "proto/zone.h"

TEST(Players, EverySpellingGivesTheSameCard) {
    const PlayerCard cards[] = {
        readPlayer(worldrank::Player{.playerid = 7, .name = "晨羽", .headid = 3, .frameid = 4, .lv = 5}),
        readPlayer(faction::Request{.id = 99, .applyerid = 7, .name = "晨羽", .lv = 5, .configid = 3, .headframe = 4}),
        readPlayer(
            arena::ChampionLog{.def_id = 7, .def_name = "晨羽", .def_lv = 5, .def_configid = 3, .def_headframe = 4},
            "def_"),
        readPlayer(zone::MSG_ZONE_ARENA_LOOK_RESP{
            .actor = {.playerid = 7, .name = "晨羽", .lv = 5, .headid = 3, .frameid = 4}})};
    for (const PlayerCard& card : cards)
        EXPECT_EQ((Words{card.id, card.name, card.head, card.frame, card.level}.text), "7晨羽345");
}

TEST(Players, ANamesakeOnAnotherServerIsNotThePlayer) {
    Client client;
    g_player.id = 7;
    g_player.serverid = 1;
    g_player.instance = 40;
    EXPECT_TRUE(isMe(ownCard()) && isMe(readPlayer(worldrank::Player{.playerid = 7})));
    EXPECT_FALSE(isMe(readPlayer(zone::Actor{.playerid = 7, .serverid = 2})));
    EXPECT_FALSE(isMe(readPlayer(worldrank::Player{.playerid = 7, .srvinfo = {.instance = 41}})));
}

TEST(Players, ANamesakesCardOffersWhatAStrangersDoes) {
    Client client;
    g_player.id = 7;
    g_player.serverid = 1;
    for (const int64_t server : {1, 2}) {
        lookAt({.id = 7, .instance = server == 1 ? 0 : 102}, Among::OtherServers);
        client.answer(player::MSG_PLAYER_LOOK_RESP{
            .playerid = 7, .name = "晨羽", .instance = server == 1 ? 0 : 102, .serverid = server});
        EXPECT_EQ(client.shows("UIChatAdd/Button_sparring"), server == 2);
        g_closeDlgWithName("UIChatAdd");
    }
}

TEST(Players, AReinforcementAmongTheHeroesStandsLast) {
    const Team team = readTeam(arena::MSG_ARENA_RANK_LOOK_RESP{.hero = {{.id = 1, .configid = 11, .star = 9},
                                                                        {.id = 2, .configid = 12, .star = 3},
                                                                        {.id = 3, .configid = 13, .star = 5}},
                                                               .relieferid = 1});
    std::vector<int64_t> order;
    for (const hero::Hero& hero : team.strip()) order.push_back(hero.configid);
    EXPECT_EQ(order, (std::vector<int64_t>{13, 12, 11}));
}

TEST(Players, ALogOfOwnBattlesTellsWhoAttacked) {
    Client client;
    g_player.id = 1;

    const struct {
        bool challenger, win;
        TextId text;
    } cases[] = {{true, true, 832 /*进攻胜利*/},
                 {true, false, 833 /*进攻失败*/},
                 {false, true, 924 /*防守胜利*/},
                 {false, false, 925 /*防守失败*/}};

    for (const auto& one : cases) {
        const Report report = readReport(arena::RankLog{.challenger = one.challenger, .rival_id = 2, .win = one.win});
        EXPECT_EQ(outcomeText(report, 1), one.text);
    }
}

TEST(Players, RecordsTravelAsTextAndWrongKindsAreLeftOut) {
    const hero::Hero hero{
        .configid = 11, .star = 6, .rune_hole = {0, 4}, .attribute = {{.id = 2, .value = 50}}, .lease = true};
    EXPECT_EQ(print(typeOf(&hero), &hero), [&] {
        const auto back = fromValue<hero::Hero>(strToTable(tableToStr(toValue(hero))));
        return print(typeOf(&back), &back);
    }());
    const auto odd = fromValue<hero::Hero>(strToTable(R"({"configid":"x","star":1e300,"attribute":7,"lv":3})"));
    EXPECT_EQ((Words{odd.configid, odd.star, odd.attribute.size(), odd.lv}.text), "0003");
}
