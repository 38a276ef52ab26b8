#include "cache/ActivityCache.h"
#include "cache/GuildCache.h"
#include "cache/HeadCache.h"
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/LoginCache.h"
#include "cache/PlayerCache.h"
#include "cache/UserDataCache.h"
#include "client.h"
#include "frame/durations.h"
#include "frame/network.h"
#include "practice/world.h"
#include "proto/zone.h"
#include "tables/local_data.h"

// A Wednesday noon; the days after it are reached by adding to it.
static int64_t wednesday() { return g_getAppointTimestamp(0, 0, 12, 15, 11, 2023); }

static player::MSG_PLAYER_ENTER_SECEN_RESP entering(int64_t lv, int64_t time = wednesday(), int64_t guild = 0) {
    player::MSG_PLAYER_ENTER_SECEN_RESP answer;
    player::Player& record = answer.player;
    record.id = 77;
    record.name = "灯下小满";
    record.lv = lv;
    record.fightpower = 5000;
    record.servertime = time;
    record.open_time = time - 30 * DAY;
    record.factionid = guild;
    record.worldlv = 1;
    record.createtime = time - 9 * DAY;
    return answer;
}

// The names of all requests, such as "MSG_MAIL_LOAD_REQ".
static std::vector<std::string> names(const std::string& sent) {
    std::vector<std::string> all;
    for (size_t at = 0; at < sent.size(); at = sent.find('\n', at) + 1) {
        all.push_back(sent.substr(at, sent.find_first_of(" \n", at) - at));
        if (sent.find('\n', at) == sent.npos) break;
    }
    return all;
}

static int has(const std::vector<std::string>& all, const std::string& name) {
    return int(std::count(all.begin(), all.end(), "MSG_" + name + "_REQ"));
}

static hero::Hero heroOf(int64_t id, int64_t configid, int64_t star, int64_t lv = 1, int64_t lock = 0) {
    hero::Hero hero;
    hero.id = id;
    hero.configid = configid;
    hero.star = star;
    hero.lv = lv;
    hero.lock = lock;
    return hero;
}

static item::Item itemOf(int64_t id, int64_t configid, int64_t count) {
    item::Item item;
    item.id = id;
    item.configid = configid;
    item.count = count;
    return item;
}

TEST(State, AsksForWhatOpensWithTheLevel) {
    Client client;
    client.logIn().advance(1.1).sent();
    client.role().player.lv = 8;
    EXPECT_NE(client.advance(1.1).sent().find("MSG_ARENA_INIT_REQ"), std::string::npos);
    EXPECT_EQ(client.advance(1.1).sent().find("MSG_ARENA_INIT_REQ"), std::string::npos) << "once";
}

TEST(State, AsksForEverythingThatThePlayerMayHave) {
    const struct {
        const char* what;
        int64_t lv, guild, time;
        bool again;
        std::map<std::string, int> requests;
    } cases[] = {
        {"a beginner",
         7,
         0,
         wednesday(),
         false,
         {{"ARENA_INIT", 0}, {"CHAT_INIT", 1}, {"FACTION_INFO", 0}, {"FACTIONWAR_OPEN", 0}}},
        {"the next level",
         8,
         0,
         wednesday(),
         false,
         {{"ARENA_INIT", 1}, {"ARENA_CHAMP_BULLET_LIST", 1}, {"MISSION_GET_LIST", 8}, {"RANKING_BOX", 3}}},
        {"in a guild on Wednesday",
         200,
         5,
         wednesday(),
         false,
         {{"FACTION_INFO", 1},
          {"FACTIONWAR_OPEN", 1},
          {"DIMENSIONAL_OPEN", 0},
          {"TEAM_OPEN", 1},
          {"COMPET_INIT", 1},
          {"ZONE_ARENA_INIT", 1}}},
        {"on Thursday", 200, 5, wednesday() + DAY, false, {{"FACTIONWAR_OPEN", 0}, {"DIMENSIONAL_OPEN", 1}}},
        {"on Sunday", 200, 5, wednesday() + 4 * DAY, false, {{"FACTIONWAR_OPEN", 0}, {"DIMENSIONAL_OPEN", 0}}},
        {"after a lost line",
         200,
         5,
         wednesday(),
         true,
         {{"CHAT_INIT", 1}, {"ACTIVITY_LIST", 1}, {"ARENA_INIT", 1}, {"ITEM_BAG", 1}}},
    };

    for (const auto& [what, lv, guild, time, again, requests] : cases) {
        SCOPED_TRACE(what);
        Client client;
        PlayerCache->complete = again;
        wayIn.begin(again ? Way::Scene : Way::Login);
        client.answer(entering(lv, time, guild));
        const auto sent = names(client.sent());
        for (const auto& [name, count] : requests) EXPECT_EQ(has(sent, name), count) << name;
        const auto place = [&](const char* name) { return std::find(sent.begin(), sent.end(), name) - sent.begin(); };
        EXPECT_LT(place("MSG_HERO_BAG_REQ"), place("MSG_LINEUP_LIST_REQ"));
        EXPECT_LT(place("MSG_RANKING_BOX_REQ"), place("MSG_ITEM_BAG_REQ")) << "the bag ends the states";
        EXPECT_EQ(wayIn.at, Way::Bag);
        client.answer(item::MSG_ITEM_BAG_RESP{});
        EXPECT_EQ(wayIn.at, Way::Playing);
    }
}

TEST(State, ARefusedEntryChangesNothing) {
    Client client;
    auto refused = entering(50);
    refused.returncode = 1009;
    client.answer(refused);
    EXPECT_EQ(g_player.id, 0);
    EXPECT_EQ(client.sent(), "");
}

TEST(State, CountsTheServersDays) {
    const int64_t opened = wednesday() - 2 * HOUR, midnight = wednesday() + 12 * HOUR;
    const std::pair<int64_t, int64_t> cases[] = {
        {opened, 1},         {midnight, 1},           {midnight + 1, 2},
        {midnight + DAY, 2}, {midnight + DAY + 1, 3}, {midnight + 9 * DAY + HOUR, 11},
        {opened - DAY, 1},
    };
    for (const auto& [now, expected] : cases) EXPECT_EQ(countSvrOpenday(opened, now), expected) << now - midnight;
}

TEST(State, ANewDayIsAskedForAndClosesActivities) {
    Client client;
    client.answer(entering(20)).sent();
    client.open("UIMail").open("UIMailReward");
    ActivityCache->openlist = {"UIArenaBuy"};
    player::MSG_PLAYER_UPDATE_RESP push{.player = entering(20, wednesday() + DAY).player};
    push.player.reset = 1;
    client.answer(push);
    const auto sent = names(client.sent());
    EXPECT_EQ(has(sent, "SHOP_INIT"), 1);
    EXPECT_EQ(has(sent, "MISSION_GET_LIST"), 8);
    EXPECT_EQ(has(sent, "CHAT_INIT"), 0);
    EXPECT_FALSE(client.isOpen("UIMail"));
    EXPECT_EQ(client.toasts(), g_getStrById(2598 /*新的一天开始了*/));
    EXPECT_EQ(g_player.entertimes, 0);

    client.open("UIMail").answer(push);
    EXPECT_TRUE(client.isOpen("UIMail")) << "no activity was open";
}

TEST(State, TellsOfMorePowerAndOfGuilds) {
    Client client;
    client.answer(entering(20)).advance(0).toasts();
    player::MSG_PLAYER_UPDATE_RESP push{.player = entering(20).player};
    client.sent();
    client.answer(push).toasts();
    EXPECT_EQ(client.sent(), "");
    push.player.factionid = 9;
    client.answer(push);
    EXPECT_EQ(client.toasts(), g_getStrById(919 /*欢迎%s加入公会！*/, {"灯下小满"}));
    EXPECT_EQ(has(names(client.sent()), "FACTION_INFO"), 1);
    push.player.factionid = 0;
    client.answer(push);
    EXPECT_NE(client.toasts().find(g_getStrById(922 /*你被移出了公会*/)), std::string::npos) << "removed by the guild";
    client.answer(player::MSG_PLAYER_UPDATE_RESP{});
    EXPECT_EQ(g_player.id, 77) << "a push without a player is none";
}

TEST(State, CountsWhatIsHeld) {
    Client client;
    g_player.gold = 300;
    g_player.heroscore = 7;
    GuildCache->myGuildData.exp = 11;
    client.answer(item::MSG_ITEM_BAG_RESP{.item = {itemOf(1, 1001, 30), itemOf(2, 1001, 45), itemOf(3, 1003, 2)}});
    client.answer(
        hero::MSG_HERO_BAG_RESP{.hero = {heroOf(1, 11202, 2), heroOf(2, 11202, 1, 1, 1), heroOf(3, 11407, 4)}});
    const std::pair<int64_t, int64_t> cases[] = {{1001, 75}, {1003, 2},  {8001, 300}, {8002, 0},
                                                 {8039, 7},  {11202, 2}, {11407, 1},  {1, 0}};
    for (const auto& [id, count] : cases) EXPECT_EQ(ItemCache->getItemCount(id), count) << id;

    const ItemPtr held = ItemCache->getItemInfo(2);  // screens hold it
    client.answer(item::MSG_ITEM_UPDATE_RESP{.item = {itemOf(2, 1001, 5)}});
    EXPECT_EQ(held->count, 5);
    client.answer(item::MSG_ITEM_CREATE_RESP{.item = {itemOf(2, 1001, 6), itemOf(9, 1001, 1)}});
    EXPECT_EQ(ItemCache->getItemCount(1001), 37) << "a pushed item that is there already is not there twice";
    client.answer(item::MSG_ITEM_DELETE_RESP{.itemid = {1, 99}});
    EXPECT_EQ(ItemCache->getItemCount(1001), 7);
    EXPECT_EQ(HeroCache->getHeroCount(11202, true), 1);
}

// Takes a hero whose next star costs heroes of one camp and one number of stars. Everything else that it costs is
// there.
TEST(State, KnowsWhenAHeroCanGainAStar) {
    Client client;
    const TAB_ElevateStar* step = nullptr;
    const TAB_Hero* raised = nullptr;
    for (const TAB_Hero& hero : g_tabSrc<TAB_Hero>())
        for (int64_t star = 1; star < 10 && !step; star++) {
            const auto row = getElevateStarInfo(hero.StarID, star);
            if (row && row->u_Consume1.size() == 1 && row->u_Consume1[0][0] >= 1 && row->u_Consume1[0][0] <= 5 &&
                getHeroBaseInfo(hero.id, star + 1)) {
                step = &*row;
                raised = &hero;
            }
        }
    ASSERT_TRUE(step);
    const int64_t camp = step->u_Consume1[0][0], star = step->u_Consume1[0][1], needed = step->u_Consume1[0][2];
    int64_t material = 0, substitute = 0;
    for (const TAB_Hero& hero : g_tabSrc<TAB_Hero>())
        if (hero.HeroRace == camp && hero.IsCoreHero == 0) material = hero.id;
    for (const TAB_Item& item : g_tabSrc<TAB_Item>())
        if (item.ItemType == 1023 && item.Star == star && item.HeroRace == camp) substitute = item.id;
    ASSERT_TRUE(material);

    const auto ready = [&](int64_t heroes, int64_t locked, bool placed, int64_t substitutes) {
        std::vector<hero::Hero> all{heroOf(1, raised->id, step->StarLevel)};
        for (int64_t i = 0; i < heroes; i++) all.push_back(heroOf(10 + i, material, star, 1, i < locked));
        client.answer(hero::MSG_HERO_BAG_RESP{.hero = all});
        std::vector<item::Item> items;
        for (const List::Pair& cost : step->u_Consume2.pairs()) items.push_back(itemOf(cost.id, cost.id, cost.count));
        if (substitutes) items.push_back(itemOf(5, substitute, substitutes));
        client.answer(item::MSG_ITEM_BAG_RESP{.item = items});
        g_player.gold = g_player.hero_exp = g_player.instance_score = 1000000000;
        lineup::MSG_LINEUP_LIST_RESP lines;
        lines.lineups = {PlayerState::getEmptyLine(placed ? 6 : 20)};
        lines.lineups[0].heroid[0] = 10 + heroes - 1;
        client.answer(lines);
        return HeroCache->canRaiseStar(1);
    };
    EXPECT_TRUE(ready(needed, 0, false, 0));
    EXPECT_FALSE(ready(needed - 1, 0, false, 0));
    EXPECT_FALSE(ready(needed, 1, false, 0)) << "a locked hero is no material";
    EXPECT_FALSE(ready(needed, 0, true, 0)) << "nor one that defends the arena";
    if (substitute) {
        EXPECT_TRUE(ready(needed, 1, false, 1));
        EXPECT_TRUE(ready(0, 0, false, needed));
        EXPECT_FALSE(ready(0, 0, false, needed - 1));
    }
    HeroState::Spent used;
    ASSERT_TRUE(ready(needed, 0, false, 0));
    EXPECT_TRUE(HeroCache->canFillSlot(1, 1, used));
    EXPECT_EQ(int64_t(used.heroes.size()), needed);
    EXPECT_FALSE(HeroCache->canFillSlot(1, 1, used)) << "each hero once";
}

TEST(State, OffersTheRightServerFirst) {
    Client client;
    login::MSG_LOGIN_LOGIN_ACCOUNT_RESP answer;
    const auto server = [](int64_t id, int64_t flag, int64_t status) {
        login::Server server;
        server.id = id;
        server.flag = flag;
        server.status = status;
        return server;
    };
    answer.servers = {server(7, 2, 2), server(9, 2, 5), server(12, 1, 2), server(3, 3, 2), server(20, 2, 0)};
    answer.account.last_server = 20;
    client.answer(answer);
    EXPECT_EQ(LoginCache->getLastServer()->id, 20) << "also when it is closed";
    answer.account.last_server = 1;
    client.answer(answer);
    std::vector<int64_t> ids;
    for (const login::Server* fresh : LoginCache->getNewServer()) ids.push_back(fresh->id);
    EXPECT_EQ(ids, (std::vector<int64_t>{9, 7, 12}));
    EXPECT_EQ(LoginCache->getLastServer()->id, 9);
}

TEST(State, KeepsAppearances) {
    Client client;
    const auto appearance = [](int64_t kind, int64_t id, int64_t over) {
        return player::Appearance{.appearancetype = kind, .configid = id, .gettime = 1, .overtime = over};
    };
    client.answer(entering(1));
    client.answer(player::MSG_PLAYER_GET_APPEARANCE_RESP{.data = {appearance(1, 2005, 50), appearance(3, 8, 0)}});
    EXPECT_TRUE(HeadCache->isHave(HeadState::Frame, 2001));
    EXPECT_EQ(HeadCache->getTime(HeadState::Frame, 2001), -1);
    EXPECT_TRUE(HeadState::isUse(HeadState::Frame, 2001)) << "none chosen";
    client.answer(player::MSG_PLAYER_APPEARANCE_UPDATE_RESP{.data = appearance(1, 2005, 90)});
    EXPECT_EQ(HeadCache->getTime(HeadState::Frame, 2005), 90);
    client.answer(player::MSG_PLAYER_UPDATE_APPEARANCE_RESP{.appearance = appearance(0, 134051, 0)});
    EXPECT_EQ(HeadCache->newData.size(), 1u);
    client.answer(player::MSG_PLAYER_APPEARANCE_DELETE_RESP{.appearancetype = 1, .configid = 2005});
    EXPECT_FALSE(HeadCache->isHave(HeadState::Frame, 2005));
}

TEST(State, KeepsTheOfflineProfileOnTheDevice) {
    Client client;
    UserDataState& profile = *UserDataCache;
    EXPECT_EQ(0, profile.getItemCount(1001));
    profile.initData();
    EXPECT_EQ(14u, profile.playinfo.towers.size());
    profile.updateItemInfos({{3, 40}, {1001, 5}, {1001, -3}, {1002, 4}, {1002, -7}, {1, 250}});
    profile.setMonsterData(11001);
    profile.setMonsterData(11001);
    profile.getTowerByPos(3)->id = 9;
    profile.getDownTowerByPos(2)->id = 9;
    profile.updateTowerBaseLv();
    for (int i = 0; i < 61; i++) profile.updateLevel();
    profile.updateKillMonsterCount();
    profile.updateKillBossCount();
    profile.playinfo.buyGemCount = -1;
    profile.playinfo.slugShopDatas[1].itemNum = 8;
    profile.changeHeroTechnology({501, 2, 1});
    profile.changeHeroTechnology({502, 2, 1});
    profile.save();

    for (const bool later : {false, true}) {
        if (later) startClock(deviceTime() + 2 * DAY);
        profile.initData();
        const OfflineProfile& kept = profile.playinfo;
        EXPECT_EQ(40, kept.honr);
        EXPECT_EQ(2, profile.getItemCount(1001));
        EXPECT_EQ(0, profile.getItemCount(1002));
        EXPECT_EQ(250, kept.myGold);
        EXPECT_EQ(1u, kept.monster.size());
        EXPECT_EQ(2, profile.getTowerByPos(3)->lv);
        EXPECT_EQ(1, profile.getTowerByPos(4)->lv);
        EXPECT_EQ(62, kept.myMaxlevelId);
        EXPECT_EQ(2.5, kept.magic[2].proess);
        ASSERT_EQ(1u, kept.heroTechnology.size());
        EXPECT_EQ(502, kept.heroTechnology[0].id);
        EXPECT_EQ(8, kept.slugShopDatas.at(1).itemNum);
        EXPECT_EQ(later ? 0 : 1, kept.nowDayKillBossCount);
        EXPECT_EQ(later ? 0 : -1, kept.buyGemCount);
    }
}
