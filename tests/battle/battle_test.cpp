#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>

#include "battle/battle_log.h"
#include "battle/battle_player.h"
#include "battle/fight_times.h"
#include "battle/make_battle.h"
#include "battle/prologue.h"
#include "tables/load.h"

namespace {
class Battle : public testing::Test {
protected:
    static void SetUpTestSuite() { initLocalDatasTab(); }
};

// Compares the health of all fighters with the record after every volley.
struct Checker : BattleView {
    const BattlePlayer* player = nullptr;
    int volleys = 0;

    void finished(const BattlePosition& at) override {
        const battle::Round& round = *roundOf(player->table(), at.round);
        if (size_t(at.action) < volleyOf(round, at.volley).size()) return;
        std::map<int64_t, int64_t> recorded;  // by fighter
        for (const auto& warrior : round.warrior) recorded[warrior.id] = warrior.curr_hp;
        for (int64_t volley = 1; volley <= at.volley; volley++)
            for (const battle::Action* action : volleyOf(round, volley))
                for (const battle::Target& target : action->target) recorded[target.id] = target.curr_hp;
        for (int64_t place = 1; place <= PLACES; place++) {
            const Fighter* fighter = player->at(place);
            if (!fighter) continue;
            int64_t health = fighter->health;
            for (const BattleChange* change : fighter->open) {  // changes that haven't landed yet
                health = std::clamp<int64_t>(health + change->target->off_hp - change->landed, 0, fighter->most());
                if (change->synced) health = *change->synced;
            }
            ASSERT_EQ(health, recorded[fighter->warrior.id]) << place << " after " << at.round << "." << at.volley;
        }
        volleys++;
    }

    void over() override {
        for (int64_t place = 1; place <= PLACES; place++)
            if (const Fighter* fighter = player->at(place)) {
                EXPECT_GT(fighter->clipSpeed, 0);
                EXPECT_TRUE(fighter->open.empty());
            }
    }
};

std::vector<int64_t> healths(const BattlePlayer& player) {
    std::vector<int64_t> all;
    for (int64_t place = 1; place <= PLACES; place++) all.push_back(player.at(place) ? player.at(place)->health : -1);
    return all;
}
}  // namespace

TEST_F(Battle, EveryChangeLandsOnceWhateverTheFrames) {
    int volleys = 0;
    for (uint64_t seed = 1; seed <= 2000; seed++) {
        SCOPED_TRACE(seed);
        const auto table = getBattleData(makeBattle(seed, {1001, 8, AllFeatures}));
        Checker view;
        BattlePlayer player(table, seed % 2 ? replayRules : sceneRules, view);
        view.player = &player;
        player.setSpeed(int(seed % 3) + 1);
        player.start();
        uint64_t frame = seed;
        int frames = 0;
        for (; !player.over() && frames < 1000000; frames++) {
            frame = frame * 6364136223846793005u + 1442695040888963407u;
            player.update(seed % 5 ? .001 * double(1 + (frame >> 33) % 1000) : .016);
        }
        ASSERT_TRUE(player.over());
        volleys += view.volleys;
        if (HasFailure()) return;
    }
    EXPECT_GT(volleys, 40000);
}

TEST_F(Battle, EndsAlikeWhereverItIsResumed) {
    for (uint64_t seed = 1; seed <= 40; seed++) {
        const auto table = getBattleData(makeBattle(seed, {1001, 6, AllFeatures}));
        BattleView view;
        const auto play = [&](BattlePosition from) {
            BattlePlayer player(table, sceneRules, view);
            player.start(from);
            while (!player.over()) player.update(.05);
            return healths(player);
        };
        const auto through = play({});
        for (const battle::Round& round : table->round)
            for (int64_t volley = 1; !volleyOf(round, volley).empty(); volley += 3)
                ASSERT_EQ(play({round.round, volley, 1}), through) << seed << ": " << round.round << "." << volley;
    }
}

namespace {
// Adds rows for these tests to a shipped table.
void addRows(const char* table, const char* columns, const char* rows) {
    const std::string folder = testing::TempDir() + "battle_rows" + std::to_string(getpid());
    std::filesystem::create_directories(folder);
    std::ofstream(folder + "/" + table + "_1") << table << "=" << table << " or {}\n"
                                               << table << "[-1]={" << columns << "}\n"
                                               << rows;
    EXPECT_EQ(loadTables({folder}, table), std::vector<std::string>());
    std::filesystem::remove_all(folder);
}

battle::Action action(int64_t effect, int64_t from, std::vector<int64_t> targets, int64_t change = -10) {
    battle::Action action{.atype = skillAction, .configid = effect, .fireindex = 1, .costerid = from, .position = from};
    for (const int64_t place : targets)
        action.target.push_back({.id = place, .position = place, .off_hp = change, .max_hp = 1000});
    return action;
}

std::shared_ptr<BattleTable> battleOf(std::vector<battle::Action> actions) {
    battle::BattleData record;
    record.goundid = 1001;
    record.round = {{.round = 1, .warrior = {}, .action = std::move(actions)}};
    for (const int64_t place : {1, 4, 5, 10, 13, 14}) {
        const battle::WarriorInfo warrior{.id = place,
                                          .wtype = heroType,
                                          .configid = 11202,
                                          .position = place,
                                          .level = 1,
                                          .curr_hp = 1000,
                                          .max_hp = 1000,
                                          .star = 2};
        (place < 10 ? record.atk : record.def).warrior.push_back(warrior);
        record.round[0].warrior.push_back(warrior);
    }
    return getBattleData(record);
}

// The times at which actions begin and the battle ends.
struct Times : BattleView {
    const BattlePlayer* player = nullptr;
    std::vector<double> at;
    std::string hits;
    void begins(const BattlePosition&, const battle::Action&) override { at.push_back(player->now()); }
    void over() override { at.push_back(player->now()); }

    void hit(const Fighter& fighter, const battle::Target&, int64_t amount, const Share&, int64_t) override {
        hits += std::to_string(fighter.place()) + ":" + std::to_string(amount) + " ";
    }

    void play(const std::shared_ptr<BattleTable>& table, int speed = 1, const BattleRules& rules = replayRules) {
        BattlePlayer playing(table, rules, *this);
        player = &playing;
        playing.setSpeed(speed);
        playing.start();
        for (int i = 0; i < 10000 && !playing.over(); i++) playing.update(.01);
        EXPECT_TRUE(playing.over());
    }
};
}  // namespace

TEST_F(Battle, ActionsTakeTheirTime) {
    constexpr int64_t RUNS = 900001, STANDS = 900002, THRICE = 900003, BOUNCES = 900004, NUMBERS = 900005;
    addRows(
        "TAB_EffectPerfor",
        R"("ActionType","WhetherMove","SkillOffset","Camera","Dark","BigMove","s_Show","GroupID","StartEffectType","StartEffectOffset","u_StartEffect","StartEffectCorrect","Start_Flip","StartPoint","OrbType","OrbEffect","HitEffectType","u_HitEffect","AuxiliaryEffectType","u_AuxiliaryEffect","StartSound","OrbSound","HitSound","BigSound","SceneEffectId","CardId")",
        "TAB_EffectPerfor[900001]={1,1,10,0,0,0,\"\",1,0,0,{},100,1,0,0,0,1,{1,5,1},0,{},0,0,0,0,0,0}\n"
        "TAB_EffectPerfor[900002]={1,0,0,0,0,0,\"\",1,0,0,{},100,1,0,0,0,1,{},0,{},0,0,0,0,0,0}\n"
        "TAB_EffectPerfor[900003]={3,0,0,0,1,0,\"\",1,0,0,{},100,1,0,0,0,1,{},0,{},0,0,0,0,0,0}\n"
        "TAB_EffectPerfor[900004]={1,0,0,0,0,0,\"\",1,0,0,{},100,1,0,4,7,1,{},0,{},0,0,0,0,0,0}\n");
    addRows(
        "TAB_Effect",
        R"("s_Describe","Type","HurtType","u_Params","u_ParamVal1","ParamOper","u_ParamVal2","ParamType","ParamRatio","FixedValue","PerforID","BuffID","EffectOddsType","EffectOdds","ColourID","SycFlag")",
        "TAB_Effect[900001]={\"\",0,0,{},{},0,{},0,0,0,900001,0,0,0,1,2}\n"
        "TAB_Effect[900002]={\"\",0,0,{},{},0,{},0,0,0,900002,0,0,0,1,2}\n"
        "TAB_Effect[900003]={\"\",0,0,{},{},0,{},0,0,0,900003,0,0,0,1,2}\n"
        "TAB_Effect[900004]={\"\",0,0,{},{},0,{},0,0,0,900004,0,0,0,1,2}\n"
        "TAB_Effect[900005]={\"\",0,0,{},{},0,{},0,0,0,0,0,0,0,1,2}\n");
    battle::Action with = action(NUMBERS, 1, {10}, -5);
    with.byeffectid = THRICE;

    const struct {
        std::vector<battle::Action> actions;
        int speed;
        double seconds;  // of the first action
        const char* hits;
    } cases[] = {
        {{action(RUNS, 1, {10})}, 1, 1.45, "10:-10 "},  // it runs there, hits, runs back and pauses
        {{action(RUNS, 1, {10})}, 3, 1.03, "10:-10 "},
        {{action(RUNS, 1, {10}), action(RUNS, 1, {10})}, 1, 1.10, "10:-10 10:-10 "},  // it stays there for its next hit
        {{action(STANDS, 1, {10})}, 1, .95, "10:-10 "},
        {{action(STANDS, 1, {10}), action(RUNS, 1, {13})}, 3, .57, "10:-10 13:-10 "},
        {{action(THRICE, 1, {10, 13})}, 1, 1.52, "10:-3 13:-3 10:-3 13:-3 10:-4 13:-4 "},
        {{action(THRICE, 1, {10}), with}, 1, 1.52, "10:-3 10:-1 10:-3 10:-2 10:-4 10:-2 "},
        {{action(BOUNCES, 1, {10, 13, 14})}, 1, .95, "10:-10 13:-10 14:-10 "},
        {{action(NUMBERS, 1, {10, 13})}, 1, 0, "10:-10 13:-10 "},
        {{action(-5, 1, {10})}, 1, 0, "10:-10 "},    // nobody knows the effect
        {{action(RUNS, 9, {10})}, 1, 0, "10:-10 "},  // nobody stands there
        {{action(RUNS, 1, {11, 99})}, 1, 1.45, ""},
    };

    for (const auto& [actions, speed, seconds, hits] : cases) {
        Times times;
        times.play(battleOf(actions), speed);
        SCOPED_TRACE(std::to_string(&actions - &cases[0].actions) + " " + hits);
        ASSERT_GE(times.at.size(), 2u);
        EXPECT_NEAR(times.at[1], seconds, .006);
        EXPECT_EQ(times.hits, hits);
    }

    struct : BattleView {
        int64_t damage = 0;
        void combo(int64_t, int64_t hurt, int64_t) override { damage = hurt; }
    } blow;
    battle::Action heals = action(NUMBERS, 1, {1}, 5);
    heals.byeffectid = RUNS;
    BattlePlayer striking(battleOf({action(RUNS, 1, {10}), heals}), replayRules, blow);
    striking.start();
    while (!striking.over()) striking.update(.01);
    EXPECT_EQ(blow.damage, -10) << "what the own side gains is none";

    battle::Action told = action(0, 0, {14});
    told.atype = syncAction;
    told.target[0].curr_hp = 500;
    BattleView view;
    BattlePlayer player(battleOf({action(BOUNCES, 1, {10, 13, 14, 10, 13, 14}), told}), replayRules, view);
    player.start();
    while (!player.over()) player.update(.01);
    EXPECT_EQ(player.at(14)->health, 500) << "the record's word on it counts, though more flew towards it";
}

// Two battles must print the same lines as before. If a change is intended, update the file:
//     (tools/battle --seed 53 --rules scene; tools/battle --seed 3 --rules prologue --speed 3) > tests/battle/shown.txt
TEST_F(Battle, ShowsWhatItHasShownBefore) {
    std::ifstream before("tests/battle/shown.txt");
    std::string expected;
    int line = 0;
    const auto play = [&](const std::shared_ptr<BattleTable>& battle, const BattleRules& rules, int speed) {
        const BattlePlayer* playing = nullptr;
        BattleLog log([&](const std::string& what) {
            char now[16];
            snprintf(now, sizeof now, "%7.2f  ", playing->now());
            std::getline(before, expected);
            line++;
            if (!HasFailure() && now + what != expected)  // the first difference tells what has changed
                ADD_FAILURE() << "tests/battle/shown.txt:" << line << "\n  before " << expected << "\n  now    " << now
                              << what;
        });
        BattlePlayer player(battle, rules, log);
        playing = &player;
        player.setSpeed(speed);
        player.start();
        while (!player.over()) player.update(1. / 60);
    };
    play(getBattleData(makeBattle(53, {1001, 12, AllFeatures})), sceneRules, 1);
    play(prologueBattle(3), prologueRules, 3);
    EXPECT_FALSE(std::getline(before, expected)) << "no longer shown: " << expected;
}

TEST_F(Battle, EndsAtAGapOnlyInTheScene) {
    const auto table = getBattleData(makeBattle(3, {1001, 8, EmptyVolley}));
    Times replay, scene;
    replay.play(table, 1, replayRules);
    scene.play(table, 1, sceneRules);
    EXPECT_LT(scene.at.back(), replay.at.back() / 2);
}

TEST_F(Battle, AFallenReinforcementWaitsNoMoreWhereverItIsResumed) {
    battle::BattleData record = *battleOf({action(0, 1, {10})});
    const battle::WarriorInfo bench{.id = 50, .wtype = reinforcementType, .configid = 11202, .curr_hp = 9, .max_hp = 9};
    record.atk.warrior.push_back(bench);
    record.round.push_back(record.round[0]);
    record.round[1].warrior[0].curr_hp = 0;  // both have fallen on the same place
    record.round[1].warrior.push_back(bench);
    record.round[1].warrior.back().position = 1;
    record.round[1].warrior.back().curr_hp = 0;
    for (const int64_t round : {1, 2}) {
        BattleView view;
        BattlePlayer player(getBattleData(record), sceneRules, view);
        player.start({round, 1, 1});
        EXPECT_EQ(player.beside(reinforcementType, 1) != nullptr, round == 1);
    }
}

TEST_F(Battle, BrokenRecordsEndCleanly) {
    const auto good = getBattleData(makeBattle(5, {1001, 4, AllFeatures}));
    const std::pair<const char*, std::function<void(BattleTable&)>> faults[] = {
        {"no rounds", [](BattleTable& table) { table.round.clear(); }},
        {"no ground", [](BattleTable& table) { table.goundid = 99; }},
        {"nobody fights", [](BattleTable& table) { table.atk = table.def = {}; }},
        {"no states",
         [](BattleTable& table) {
             for (auto& round : table.round) round.warrior.clear();
         }},
        {"places",
         [](BattleTable& table) {
             for (auto& round : table.round)
                 for (auto& action : round.action) {
                     action.position = 99;
                     for (auto& target : action.target) target.position = -target.position;
                 }
         }},
        {"numbers",
         [](BattleTable& table) {
             for (auto& round : table.round) {
                 for (auto& warrior : round.warrior) warrior.max_hp = warrior.curr_hp = INT64_MIN + 1;
                 for (auto& action : round.action)
                     for (auto& target : action.target) target.off_hp = target.id % 2 ? INT64_MAX : INT64_MIN;
             }
         }},
        {"kinds",
         [](BattleTable& table) {
             for (auto& round : table.round) {
                 for (auto& warrior : round.warrior) warrior.wtype = warrior.id * 7 - 9;
                 for (auto& action : round.action) action.atype = action.fireindex - 3;
             }
         }},
        {"volleys",
         [](BattleTable& table) {
             for (auto& round : table.round)
                 for (auto& action : round.action) action.fireindex = INT64_MAX - action.fireindex;
         }},
        {"one belongs to itself",
         [](BattleTable& table) {
             for (auto& round : table.round)
                 for (auto& action : round.action) action.byeffectid = action.configid;
         }},
    };
    for (const auto& [name, spoil] : faults)
        for (const BattleRules& rules : {replayRules, sceneRules, prologueRules}) {
            SCOPED_TRACE(name);
            const auto bad = std::make_shared<BattleTable>(*good);
            spoil(*bad);
            BattleView view;
            BattlePlayer player(bad, rules, view);
            player.start({2, 5, 1});
            for (int i = 0; i < 1000 && !player.over(); i++) player.update(1);
            EXPECT_TRUE(player.over());
            battleTime(*bad, 1.5);
            positionAfter(*bad, {-3, 9, 1}, 20, 1);
        }
}

TEST_F(Battle, BackgroundTimeAndResumingAgree) {
    const auto table = getBattleData(makeBattle(9, {5000, 5, 0}));
    const double all = battleTime(*table, 1);
    EXPECT_GT(all, 5);
    EXPECT_NEAR(battleTime(*table, 1.5), all / 1.5, 1e-9);
    EXPECT_EQ(positionAfter(*table, {2, 3, 1}, 0, 1), (BattlePosition{2, 3, 1}));
    EXPECT_GE(positionAfter(*table, {2, 3, 1}, .001, 1).volley, 3) << "it goes on from there";
    EXPECT_EQ(positionAfter(*table, {}, all + 1, 1), (BattlePosition{int64_t(table->round.size()), 1, 1}));
    BattlePosition last;
    for (double seconds = 0; seconds < all; seconds += .5) {
        const BattlePosition at = positionAfter(*table, {}, seconds, 1);
        EXPECT_FALSE(at < last) << seconds;
        last = at;
    }
}

TEST(Staging, FightersGoWhereThePerformanceSays) {
    const struct {
        int64_t moves, from;
        std::vector<int64_t> targets;
        Spot::Kind kind;
        int place;
    } cases[] = {
        {0, 1, {9}, Spot::Kind::Home, 1},         {1, 1, {13, 18}, Spot::Kind::Before, 13},
        {2, 1, {13}, Spot::Kind::SideFront, -1},  {3, 12, {2}, Spot::Kind::SideCentre, 1},
        {5, 12, {2}, Spot::Kind::SideCentre, -1}, {6, 10, {9}, Spot::Kind::Before, 3},
        {6, 1, {18}, Spot::Kind::Before, 12},     {6, 1, {13}, Spot::Kind::Before, 10},
        {7, 10, {4, 8}, Spot::Kind::Before, 8},   {8, 10, {4, 8}, Spot::Kind::Before, 5},
        {8, 1, {10, 11}, Spot::Kind::Before, 11}, {9, 1, {10}, Spot::Kind::Home, 1},
        {1, 1, {99}, Spot::Kind::Home, 1},
    };

    for (const auto& [moves, from, targets, kind, place] : cases) {
        TAB_EffectPerfor row = *g_tab<TAB_EffectPerfor>(-1);
        row.WhetherMove = moves;
        const Spot spot = spotOf(row, action(1, from, targets), from);
        EXPECT_EQ(int(spot.kind), int(kind)) << moves << " at " << targets[0];
        EXPECT_EQ(spot.place, place) << moves << " at " << targets[0];
    }
}
