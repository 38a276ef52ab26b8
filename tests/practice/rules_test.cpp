// The parts of the practice game that all its rules share.
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/MailCache.h"
#include "cache/player.h"
#include "client.h"
#include "frame/numbers.h"
#include "frame/time.h"
#include "platform/device/store.h"
#include "practice/fight.h"
#include "practice/rules/arena.h"
#include "practice/rules/guild.h"
#include "practice/rules/mail.h"
#include "practice/rules/vip.h"
#include "practice_player.h"
#include "proto/arena.h"
#include "proto/chapter.h"
#include "proto/ranking.h"
#include "tables/fight.h"

namespace {
using namespace practice;

// --- state -----------------------------------------------------------------------------------------------------------
struct OlderShelf {
    int64_t dropped = 0;
    std::map<int64_t, std::vector<item::Award>> prizes;
    std::optional<std::string> note;
    std::array<bool, 2> flags{};
    KEEP(dropped, prizes, note, flags)
};

struct NewerShelf {
    std::optional<std::string> note;
    int64_t added = 7;
    std::array<bool, 3> flags{};
    std::map<int64_t, std::vector<item::Award>> prizes;
    KEEP(note, added, flags, prizes)
};

TEST_F(Practice, StateOutlivesChangesOfItsStructAndProgramsThatDoNotKnowIt) {
    const SaveFile file;
    {
        Gamer gamer(Gamer::Newcomer, file.path);
        gamer.role().ledger.at<OlderShelf>("shelf") = {
            1, {{-4, {{.configid = 8001}, {.count = 2}}}}, "", {false, true}};
        gamer.step();
    }
    {
        World world({.file = file.path});
        Session session(world);
        (session.role = world.role("lantern", 1))->give({{GOLD, 1}});
        world.tick(session);
    }
    World world({.file = file.path});
    Role& role = *world.role("lantern", 1);
    const NewerShelf& shelf = role.ledger.at<NewerShelf>("shelf");
    EXPECT_EQ(shelf.note, "");
    EXPECT_EQ(shelf.added, 7);
    EXPECT_EQ(shelf.flags, (std::array{false, true, false}));
    EXPECT_EQ(shelf.prizes.at(-4).at(1).count, 2);
    EXPECT_EQ(role.ledger.at<NewerShelf>("a later feature").added, 7);
}

TEST_F(Practice, ARoleOfTheFirstPracticeGamePlaysOn) {
    const SaveFile file;
    const auto frame = [](const auto& message) {
        return frameOf(uint32_t(typeOf(&message).id), encode(typeOf(&message), &message));
    };
    Store(file.path).setAll(
        {{"last player", "100001"},
         {"role/1/old",
          frame(player::MSG_PLAYER_ENTER_SECEN_RESP{.player = {.id = 100001, .name = "old", .serverid = 1, .lv = 9}}) +
              frame(hero::MSG_HERO_BAG_RESP{.hero = {{.id = 70, .configid = 11407, .lv = 12, .star = 4}}}) +
              frame(item::MSG_ITEM_BAG_RESP{.item = {{.id = 3, .configid = 1001, .count = 8}}}) +
              frame(lineup::MSG_LINEUP_LIST_RESP{}) +
              frame(player::MSG_PLAYER_VIPCOUNT_RESP{.countlist = {{.viptype = 5, .count = 71}}}) +
              frame(player::MSG_PLAYER_VIPCOUNT_RESP{})}});
    {
        Gamer other(Gamer::Newcomer, file.path);
        EXPECT_EQ(other.role().player.id, 100002);
        other.world.createAccount("old", "secret");
        other.logIn("old");
        other.ask<login::MSG_LOGIN_ENTER_GAME_RESP>(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = 1});
        EXPECT_EQ(other.scene().lv, 9);
        other.role().give({{1001, 1}});
        other.step();
    }
    World world({.file = file.path});
    EXPECT_EQ(world.role("old", 1)->held(1001), 9);
    EXPECT_EQ(world.role("old", 1)->ownHero(70).lv, 12);
}

TEST_F(Practice, ARefusalTakesBackAllThatWasChanged) {
    Gamer gamer;
    Role& role = gamer.role();
    const auto state = [&] {
        return packing::pack(role.heroes) + packing::pack(role.items) + packing::pack<RoleRecord>(role) +
               packing::pack(gamer.ask<mail::MSG_MAIL_LOAD_RESP>(mail::MSG_MAIL_LOAD_REQ{}));
    };
    const auto refusedWithoutTrace = [&](const auto& request, auto answer) {
        gamer.step();
        const std::string before = state();
        EXPECT_GT(gamer.ask<decltype(answer)>(request).returncode, 0);
        EXPECT_EQ(gamer.heard.size(), 1u) << "nothing is pushed";
        EXPECT_TRUE(state() == before) << typeOf(&request).name;
    };
    // Before the rule notices that the second hero or item doesn't exist, it has already removed the first one.
    refusedWithoutTrace(hero::MSG_HERO_RESOLVE_REQ{.heroid = {role.heroes[0].id, 999999}},
                        hero::MSG_HERO_RESOLVE_RESP{});
    refusedWithoutTrace(item::MSG_ITEM_SELL_REQ{.item_id = {role.give({{1400102, 1}})[0].id, 999999}},
                        item::MSG_ITEM_SELL_RESP{});
    role.player.gold = 0;
    refusedWithoutTrace(hero::MSG_HERO_UP_LV_REQ{.hero_id = role.heroes[0].id, .num = 5}, hero::MSG_HERO_UP_LV_RESP{});
    // Before the rule notices that the gifts are too many, it has already marked the mails as read.
    role.player.diamond = MOST_HELD;
    refusedWithoutTrace(mail::MSG_MAIL_ALL_READ_REQ{}, mail::MSG_MAIL_ALL_READ_RESP{});
}

TEST_F(Practice, CountsAndAmountsOutOfBoundsAreRefused) {
    Gamer gamer;
    Role& role = gamer.role();
    const int64_t shards = 6011512, gift = role.give({{3001, 30000}, {shards, 5'000'000}})[0].id;
    for (const int64_t count : {int64_t(-1), int64_t(0), int64_t(20000), int64_t(10'000'000'000)}) {
        EXPECT_GT(gamer.ask<item::MSG_ITEM_USE_RESP>(item::MSG_ITEM_USE_REQ{.item_id = gift, .num = count}).returncode,
                  0);
        const item::MSG_ITEM_COMPOSE_REQ compose{.item_id = shards, .num = count};
        EXPECT_GT(gamer.ask<item::MSG_ITEM_COMPOSE_RESP>(compose).returncode, 0);
    }
    const int64_t gold = role.player.gold;
    const size_t items = role.items.size();
    for (const List::Pair wish : Amounts{{GOLD, INT64_MAX}, {GOLD, MOST_HELD}, {GOLD, -5}, {987654321, 1}, {GOLD, 5}}) {
        const item::MSG_ITEM_DEBUG_REQ request{.configid = wish.id, .count = wish.count};
        gamer.line->send(uint32_t(typeOf(&request).id), encode(typeOf(&request), &request));
    }
    EXPECT_EQ(role.player.gold, gold + 5);
    EXPECT_EQ(role.items.size(), items);
}

// --- time ------------------------------------------------------------------------------------------------------------
TEST(Week, PhasesFollowFromTheClock) {
    const int64_t monday = timeInWeek(1700000000, 0);
    const std::vector<int> starts = {weekSecond(2, 12, 0), weekSecond(6, 20, 0)};
    const int64_t first = monday + starts[0], second = monday + starts[1];

    const struct {
        int64_t time;
        Phase phase;
    } cases[] = {{monday, {2, second - WEEK, first}},
                 {first, {1, first, second}},
                 {second - 1, {1, first, second}},
                 {monday + WEEK - 1, {2, second, first + WEEK}}};

    for (const auto& [time, wanted] : cases) {
        const Phase phase = phaseAt(starts, time);
        EXPECT_EQ(std::tie(phase.number, phase.start, phase.end), std::tie(wanted.number, wanted.start, wanted.end));
    }
    EXPECT_EQ(g_FormatUnixTime2Date(monday).weekday, 1);
    EXPECT_EQ(nextTime("sat 20:00", first), second);
    EXPECT_EQ(nextTime("tue 12:00", first + 1), first + WEEK);
    EXPECT_EQ(nextTime("12:00", first + 1), first + DAY);
    EXPECT_EQ(nextTime("mon", first), monday + WEEK);
    for (const char* wrong : {"", "saturday", "sat 24:00", "20", "sat 20:05 x"}) EXPECT_FALSE(nextTime(wrong, first));
}

std::string* heardEvents = nullptr;
const On hearWeek(NewWeek, [](Session&) {
    if (heardEvents) *heardEvents += "week ";
});
const On hearDay(NewDay, [](Session&) {
    if (heardEvents) *heardEvents += "day ";
});

TEST_F(Practice, DaysAndWeeksBeginOnceWhetherWatchedOrNot) {
    Gamer gamer;
    std::string events;
    heardEvents = &events;
    const int64_t level = gamer.role().player.worldlv;
    addVipCount(gamer.session(), 30020, 2);
    gamer.now = dayStart(gamer.now, 1);
    gamer.step();
    gamer.now++;
    gamer.step();
    EXPECT_EQ(std::exchange(events, ""), "day ");
    EXPECT_EQ(gamer.last<player::MSG_PLAYER_UPDATE_RESP>().player.reset, 1);
    EXPECT_EQ(vipCount(gamer.session(), 30020), 0);

    gamer.logIn("lantern");
    gamer.now += 3 * WEEK;
    gamer.ask<login::MSG_LOGIN_ENTER_GAME_RESP>(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = 1});
    const player::Player back = gamer.scene();
    EXPECT_EQ(std::exchange(events, ""), "week day ");
    EXPECT_EQ(back.reset, 1);
    EXPECT_GT(back.worldlv, level);
    EXPECT_EQ(gamer.scene().reset, 0);

    gamer.now -= 2 * DAY;  // the device's clock is set back and forth
    gamer.step();
    gamer.now += 2 * DAY;
    gamer.step();
    EXPECT_EQ(events, "");

    heardEvents = nullptr;
}

bool refusesDays = false;
const On refuseDay(NewDay, [](Session&) { require(!refusesDays); });

TEST_F(Practice, ARuleThatRefusesAtMidnightDoesNotHoldTheDayBack) {
    Gamer gamer;
    addVipCount(gamer.session(), 30020, 2);
    gamer.now = dayStart(gamer.now, 1);
    const auto failure = std::exchange(onReport, [](const std::string&) {});
    refusesDays = true;
    gamer.step();
    refusesDays = false;
    onReport = failure;
    EXPECT_EQ(vipCount(gamer.session(), 30020), 0);
}

TEST_F(Practice, AClockThatWasAheadAndIsPutRightHoldsNothingBack) {
    const SaveFile file;
    std::string events;
    heardEvents = &events;
    int64_t now = 1700000000;
    const auto play = [&](bool first = false) {  // and close the game
        practice::World world({.file = file.path, .clock = [&] { return now; }});
        Caller caller(world.line());
        caller.connect("");
        if (first) return caller.enter(), now;
        const int64_t told = caller.logIn("lantern").servertime;
        caller.ask<login::MSG_LOGIN_ENTER_GAME_RESP>(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = 1});
        caller.scene();
        EXPECT_EQ(told, world.now());
        return told;
    };
    play(true);
    now += 300 * DAY;
    int64_t last = play();
    now -= 300 * DAY;
    for (int days = 0; days < 3; days++, now += DAY) {
        events = "";
        const int64_t time = play();
        EXPECT_GE(daysBetween(last, time), 0) << "all that is kept ends by it";
        EXPECT_EQ(events.find("day") != events.npos, days > 0);
        last = time;
    }
    for (const int64_t days : {25, 365, 2000}) {  // the battery was empty; later the clock is right again
        now -= days * DAY;
        play();
        now += days * DAY;
        EXPECT_LE(play(), last += DAY) << "far ahead of the player";
    }
    now += 310 * DAY;
    EXPECT_EQ(play(), now);
    heardEvents = nullptr;
}

// --- other players ---------------------------------------------------------------------------------------------------
TEST_F(Practice, ComputerPlayersCanBeToldApartAndRangeFromBeginnerToBeyondTheVeteran) {
    Gamer newcomer, veteran(Gamer::Veteran);
    Session& session = newcomer.session();
    std::set<std::string> names, guilds;
    for (int64_t server = 1; server <= SERVERS; server++) {
        EXPECT_LT(people(server).back().power, newcomer.role().player.fightpower * 2);
        EXPECT_GT(people(server).front().power, veteran.role().player.fightpower);
        for (const Person& one : people(server)) names.insert(one.name);
        for (const ComputerGuild& guild : computerGuilds(server)) {
            guilds.insert(guild.name);
            EXPECT_GE(guild.members.size(), 10u);
        }
    }
    EXPECT_GE(names.size(), size_t(SERVERS * PEOPLE) * 99 / 100);
    EXPECT_EQ(guilds.size(), size_t(SERVERS * GUILDS));
    for (const Person& rival : peopleNear(2, 100000, 3)) {
        EXPECT_NEAR(double(rival.power), 100000, 30000);
        EXPECT_EQ(playerSide(session, rival.id).power(), rival.power);
        const auto shown = card<arena::Rodeo>(session, person(session, rival.id));
        EXPECT_EQ(std::tie(shown.playerid, shown.name, shown.headid), std::tie(rival.id, rival.name, rival.head));
    }
    for (const int64_t nobody : {0, -1001, 1000, 1201, 9001, 100002}) EXPECT_FALSE(person(session, nobody));
}

// --- fights ----------------------------------------------------------------------------------------------------------
chapter::MSG_CHAPTER_CHALLENGE_RESP challenge(Gamer& gamer, int64_t stage) {
    gamer.role().player.lv = 150;
    gamer.role().player.levelid = stage - 1;
    return gamer.ask<chapter::MSG_CHAPTER_CHALLENGE_RESP>(chapter::MSG_CHAPTER_CHALLENGE_REQ{.levelid = stage - 1});
}

TEST_F(Practice, AnotherAccountsCardShowsHisTier) {
    Gamer gamer(Gamer::Veteran);
    Caller other(gamer.world.line());
    other.connect("");
    other.enter("stranger");
    const player::MSG_PLAYER_LOOK_REQ look{.playerid = gamer.role().player.id};
    EXPECT_EQ(other.ask<player::MSG_PLAYER_LOOK_RESP>(look).toprank, 18);
}

TEST_F(Practice, ARenamedSenderOfEnvelopesIsListedWithHisNewName) {
    Gamer gamer(Gamer::Veteran);
    sendEnvelope(gamer.session(), gamer.role().player.id, 1, gamer.now);
    gamer.ask<player::MSG_PLAYER_CHANGENAME_RESP>(player::MSG_PLAYER_CHANGENAME_REQ{.name = "夜行灯"});
    const auto senders =
        gamer.ask<faction::MSG_FACTION_REDENVELOPE_RANK_RESP>(faction::MSG_FACTION_REDENVELOPE_RANK_REQ{}).note;
    EXPECT_TRUE(std::any_of(senders.begin(), senders.end(), [](auto& one) { return one.playername == "夜行灯"; }));
}

TEST_F(Practice, WhoReachedAGoalEarlierIsNamedFirst) {
    Gamer gamer(Gamer::Veteran);
    gamer.role().player.levelid = 600;  // further than all others, who began earlier
    const auto boxes = gamer.ask<ranking::MSG_RANKING_BOX_RESP>(ranking::MSG_RANKING_BOX_REQ{.ranktype = 3}).list;
    int64_t own = 0;
    for (const ranking::Box& box : boxes) {
        EXPECT_TRUE(
            std::is_sorted(box.list.begin(), box.list.end(), g_sort_table_min(&ranking::Achiever::completiontime)));
        for (const ranking::Achiever& one : box.list)
            if (one.id == gamer.role().player.id) own = one.completiontime;
    }
    EXPECT_GE(own, gamer.role().player.createtime) << "not before he began";
}

TEST_F(Practice, AStarterLosesAFarStageThatTheVeteranWins) {
    Gamer starter, veteran(Gamer::Veteran);
    for (int i = 0; i < 5; i++) {
        const auto lost = challenge(starter, 401), won = challenge(veteran, 401);
        EXPECT_EQ(lost.data.returncode, 2);
        EXPECT_TRUE(lost.award.empty());
        EXPECT_EQ(starter.role().player.levelid, 400);
        EXPECT_EQ(won.data.returncode, 1);
        EXPECT_EQ(veteran.role().player.levelid, 401);
    }
}

TEST_F(Practice, AReplayIsTheBattleThatWasFoughtWhileItIsKept) {
    Gamer gamer;
    const auto replayed = [&](int64_t id) {
        return gamer.ask<player::MSG_PLAYER_PLAY_BACK_RESP>(player::MSG_PLAYER_PLAY_BACK_REQ{.battleid = id});
    };
    const battle::BattleData first = challenge(gamer, 1).data;
    challenge(gamer, 2);
    EXPECT_TRUE(packing::pack(replayed(first.sceneid).data) == packing::pack(first));

    gamer.world.ledger(0).at<int64_t>("last battle") = 3000;  // as if there had been so many
    challenge(gamer, 3);
    EXPECT_EQ(replayed(first.sceneid).returncode, ERR_NO_BATTLE);

    const int64_t match = exhibition(FIGHT_TYPE_14001, 8001, 3100);
    EXPECT_EQ(replayed(match).data.def.name, person(gamer.session(), 3100).name);
    EXPECT_TRUE(packing::pack(replayed(match)) == packing::pack(replayed(match)));
}

TEST_F(Practice, APlaceInTheArenaStaysReachedWhenOthersTakeIt) {
    Gamer gamer(Gamer::Veteran);
    const auto offered = gamer.ask<arena::MSG_ARENA_RANK_TARGET_RESP>(arena::MSG_ARENA_RANK_TARGET_REQ{});
    const arena::MSG_ARENA_RANK_CHALLENGE_REQ request{.playerid = offered.rodeo.at(0).playerid};
    const int64_t reached = gamer.ask<arena::MSG_ARENA_RANK_CHALLENGE_RESP>(request).rank;
    gamer.now += 4 * DAY;
    gamer.step();
    EXPECT_GT(arenaRank(gamer.session()), reached);
    EXPECT_EQ(bestArenaRank(gamer.session()), reached);
}

TEST_F(Practice, ALineupTakesOnlyAnOwnArtifactAndSupporter) {
    for (const Gamer::Kind kind : {Gamer::Newcomer, Gamer::Veteran}) {
        Gamer gamer(kind);
        const auto saves = [&](int64_t artifact, int64_t supporter) {
            const lineup::MSG_LINEUP_SAVE_REQ request{.lineuptype = MAIN_LINEUP,
                                                      .formationid = 1,
                                                      .weaponid = artifact,
                                                      .heartenid = supporter,
                                                      .heroid = gamer.role().lineup(MAIN_LINEUP).heroid};
            return gamer.ask<lineup::MSG_LINEUP_SAVE_RESP>(request).returncode == 0;
        };
        EXPECT_TRUE(saves(0, 0));
        EXPECT_EQ(saves(1, 0), kind == Gamer::Veteran);
        EXPECT_EQ(saves(0, 101), kind == Gamer::Veteran);
    }
}

TEST_F(Practice, TheWholeLineupFightsAndHealthIsCarriedOn) {
    Gamer gamer;
    Session& session = gamer.session();
    lineup::Lineup line = gamer.role().lineup(MAIN_LINEUP);
    line.lineuptype = TRIAL_LINEUP;
    line.weaponid = 1;
    line.heartenid = 101;
    line.relieferid = gamer.role().heroes[5].id;
    gamer.role().setLineup(line);
    const int64_t fallen = line.heroid[1], hurt = line.heroid[3];
    const Side boss = monsterSide({{11001, 5}}).scale(300);

    const Fight first = fight(session, FIGHT_TYPE_3001, ownSide(session, 5).startWith({{fallen, 0}, {hurt, 7}}), boss);
    std::multiset<int64_t> kinds;
    for (const battle::WarriorInfo& warrior : first.data.atk.warrior) kinds.insert(warrior.wtype);
    EXPECT_EQ(kinds, (std::multiset<int64_t>{1, 1, 1, 1, 2, 3, 5}));
    EXPECT_EQ(first.data.atk.warrior[0].curr_hp, 7);
    EXPECT_FALSE(first.won);
    for (const auto& [hero, health] : first.own.health()) EXPECT_EQ(health, 0);
    EXPECT_GT(first.damage, 0);

    const Fight second = fight(session, FIGHT_TYPE_3001, ownSide(session, 5), Side(boss).startWith(first.foe.health()));
    EXPECT_EQ(second.data.def.warrior[0].curr_hp, boss.health()[5] - first.damage);
    EXPECT_THROW(fight(session, FIGHT_TYPE_3001, first.own, boss), Refused);
}

TEST_F(Practice, ASeriesEndsWhenItIsDecided) {
    Gamer gamer;
    Session& session = gamer.session();
    const Side strong = playerSide(session, 1001), weak = playerSide(session, 1200), none;

    const struct {
        std::vector<Side> own, foes;
        size_t fights;
        bool won;
    } cases[] = {{{strong, strong, weak}, {weak, weak, strong}, 2, true},
                 {{strong, weak, strong}, {weak, strong, weak}, 3, true},
                 {{weak, weak, strong}, {strong, strong, weak}, 2, false},
                 {{strong, none}, {weak, weak, weak}, 1, false}};

    for (const auto& c : cases) {
        const Series played = series(session, FIGHT_TYPE_10002, c.own, c.foes);
        EXPECT_EQ(played.fights.size(), c.fights);
        EXPECT_EQ(played.won, c.won);
    }
}

// --- with a client ---------------------------------------------------------------------------------------------------
TEST(PracticeClient, TheVeteranHasEveryGateBehindItAndAnyTimeCanBeReached) {
    Client client;
    client.logInVeteran().enterCity();
    EXPECT_TRUE(client.isOpen("UICity"));
    EXPECT_GE(g_player.lv, 120);
    EXPECT_GE(g_player.levelid, 360);
    EXPECT_GE(g_player.svropenday, 15);
    EXPECT_GE(g_player.worldLv, 70);
    EXPECT_GE(HeroCache->heroInfo.size(), 500u);
    EXPECT_GE(ItemCache->itemInfo.size(), 2000u);

    client.skipTo("00:10").skipToSeasonDay(21).skipTo("23:30");
    EXPECT_EQ(weekSecond(g_server_time), weekSecond(7, 23, 30));
    EXPECT_EQ(seasonOf(client.world(), 1).day, 21);
    EXPECT_EQ(g_player.svropenday, serverDay(client.world(), 1));
}

TEST(PracticeClient, HearsOfWhatATestSetsOnTheServerAndFindsItAfterANewLogin) {
    Client client;
    client.logIn().role().player.gold = 5;
    sendMail(client.session(), 1, {"星光"}, {{GOLD, 10}});
    client.advance(0).open("UIMail");
    EXPECT_EQ(g_player.gold, 5);
    EXPECT_EQ(client.text("Text_mail_num"), "3/50");
    client.tap("Button_mail_draw").advance(.1).logInAnew();
    EXPECT_FALSE(client.isOpen("UIMail"));
    EXPECT_EQ(g_player.gold, 15);
}
}  // namespace
