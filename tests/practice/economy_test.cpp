// The shipped game as an economy: everything that costs something can be earned, and what is earned is of use.
#include <cmath>
#include <set>

#include "battle/make_battle.h"
#include "battle/staging.h"
#include "cache/ItemCache.h"
#include "cache/MissionCache.h"
#include "cache/hero_growth.h"
#include "cache/materials.h"
#include "client.h"
#include "frame/screen_command.h"
#include "practice/rules/artifacts.h"
#include "practice/rules/champion.h"
#include "practice/rules/chaos.h"
#include "practice_player.h"
#include "proto/arena.h"
#include "proto/dimensional.h"
#include "proto/mail.h"
#include "proto/mission.h"
#include "tables/adventure.h"
#include "tables/arena.h"
#include "tables/artifact.h"
#include "tables/campaign.h"
#include "tables/city.h"
#include "tables/common.h"
#include "tables/competition.h"
#include "tables/drop.h"
#include "tables/equip.h"
#include "tables/expedition.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/guild.h"
#include "tables/guild_war.h"
#include "tables/hearten.h"
#include "tables/island.h"
#include "tables/labyrinth.h"
#include "tables/ladder.h"
#include "tables/league.h"
#include "tables/lineup.h"
#include "tables/national.h"
#include "tables/player.h"
#include "tables/shop.h"
#include "tables/source.h"
#include "tables/task.h"
#include "tables/text.h"
#include "tables/tower.h"
#include "tables/treasure.h"

namespace {
// The daily income of a player who pays nothing, has unlocked all features and is halfway through each.
class Income {
public:
    std::map<int64_t, double> sums;

    Income() {
        constexpr double IDLE = 720, WEEKLY = 1. / 7;  // idle: minutes
        const auto stage = g_tab<TAB_Level>(200);
        drop(stage->HangUpReward, IDLE);
        drop(stage->HangUpReward2, IDLE / 5);
        for (const TAB_Instance& row : g_tabSrc<TAB_Instance>())
            if (row.Difficulty == 4) drop(row.ResDrop, 2);
        for (const TAB_DailyMission& row : g_tabSrc<TAB_DailyMission>()) drop(row.Dropid);
        for (const TAB_DailyActive& row : g_tabSrc<TAB_DailyActive>()) drop(row.Dropid);
        const auto missions = g_tabSrc<TAB_AdventureMission>();
        for (const TAB_AdventureMission& row : missions) drop(row.Reward, 4. / double(missions.size()));
        const auto arena = g_tab<TAB_QualifyingReward>(1);
        drop(arena->u_EveryDayReward[6][2]);
        drop(arena->u_EndReward[6][2], WEEKLY);
        for (size_t box = 0; box < 3; box++) drop(arena->u_TimeReward[box][1], WEEKLY);
        drop(g_tab<TAB_ClimbTower>(100)->ResDrop, 5);
        drop(g_tab<TAB_PurgatoryTower>(20)->ResDrop, 3);
        for (int64_t level = 60; level < 80; level++) drop(g_tab<TAB_EndlessLevel>(level)->EveryDayReward);
        for (const List::Pair& gain : g_tab<TAB_GuildBuild>(1)->u_Reward.pairs()) sums[gain.id] += double(gain.count);
        drop(g_tab<TAB_GuildLevel>(10)->u_Drop[0], 3);
        drop(g_tab<TAB_ConquerReward>(1)->Dropid, .5);
        drop(g_tab<TAB_ConquerReward>(2)->Dropid, .5);
        drop(g_tab<TAB_ChaosLevel>(5)->DropId2, 2);
        drop(g_tab<TAB_TreasureLevel>(10)->ResDrop, 5);
        drop(g_tab<TAB_BossLevel>(1)->EveryReward, 6 * WEEKLY);
        drop(g_tab<TAB_NationalArena>(3)->WinDropid, 5);
        drop(g_tab<TAB_NationalArena>(3)->LoseDropid, 5);
        for (const TAB_GroupReward& row : g_tabSrc<TAB_GroupReward>())
            if (row.Type == 1 || row.u_Param[1] == 99999) drop(row.Dropid, WEEKLY);
        drop(g_tab<TAB_ChampionReward>(8)->DropId, 2 * WEEKLY);
        drop(g_tab<TAB_WarArenaRank>(9)->DropId, WEEKLY);
        for (const auto& [coin, count] : {std::pair(8009, 150.), {8036, 400 * WEEKLY}, {8007, 200.}})
            sums[coin] += count;
        for (const TAB_ElevateStar& row : g_tabSrc<TAB_ElevateStar>())  // three heroes are resolved
            if (row.StarID == 13303 && row.StarLevel == 3)
                for (const List::Pair& gain : row.u_Sacrifice.pairs()) sums[gain.id] += 3 * double(gain.count);
        buy();
        for (const auto& [pack, count] : std::map(sums))
            for (const List gift : g_tab<TAB_Item>(pack)->u_GiftItem)
                if (g_tab<TAB_Item>(pack)->ItemType == 3001) sums[gift[0]] += count * double(int64_t(gift[1]));
    }

    double of(int64_t item) const { return sums.count(item) ? sums.at(item) : 0; }

private:
    void drop(int64_t id, double times = 1) {
        std::map<int64_t, double> weights;  // the total weight of each group, which gives one of its items
        for (const TAB_Drop* row : dropRows(id)) weights[row->DropGroupID] += double(row->Weight);
        for (const TAB_Drop* row : dropRows(id))
            sums[row->DropItemID] += times * double(row->MinDropNum) * double(row->Weight) /
                                     (row->DropType == 1 ? weights[row->DropGroupID] : 10000);
    }

    // Spends all coins on each item that they buy, up to the shop's limit.
    void buy() {
        const std::map<int64_t, double> coins = sums;
        const std::map<int64_t, double> days = {{1, 1}, {2, 7}, {3, 30}};
        for (const TAB_Goods& row : g_tabSrc<TAB_Goods>()) {
            const auto held = coins.find(row.u_Price[0]);
            if (held == coins.end() || row.BuyVipMin > 0) continue;
            double count = held->second / double(std::max<int64_t>(row.u_Price[1], 1));
            if (row.BuyLimit && days.count(row.LimitType))
                count = std::min(count, double(row.BuyLimit) / days.at(row.LimitType));
            sums[row.ItemID] += count * double(row.Num);
        }
    }
};

// All columns with the costs of a step.
constexpr std::pair<const char*, const char*> COSTS[] = {{"TAB_AidProject", "u_Consume2"},
                                                         {"TAB_ArtifactRefine", "u_Consume"},
                                                         {"TAB_ArtifactRefine", "u_Material"},
                                                         {"TAB_ArtifactSkillUp", "u_Consume"},
                                                         {"TAB_ArtifactSkillUp", "u_Material"},
                                                         {"TAB_ArtifactTrans", "u_ActCost"},
                                                         {"TAB_ArtifactTrans", "u_Cost"},
                                                         {"TAB_ArtifactUpgrade", "u_Consume"},
                                                         {"TAB_ArtifactUpgrade", "u_Material"},
                                                         {"TAB_BreakThrough", "u_NeedItem"},
                                                         {"TAB_ElevateStar", "u_Consume2"},
                                                         {"TAB_EquipComp", "u_Consume"},
                                                         {"TAB_Exchange", "u_Cost"},
                                                         {"TAB_ForgeLevel", "u_Cost"},
                                                         {"TAB_HallowsAdv", "u_Cost"},
                                                         {"TAB_HallowsLevel", "u_Cost"},
                                                         {"TAB_HeartenLevel", "u_Consume"},
                                                         {"TAB_HeartenLevel", "u_Material"},
                                                         {"TAB_HeartenRefine", "u_Consume"},
                                                         {"TAB_HeartenRefine", "u_Material"},
                                                         {"TAB_HeartenSkill", "u_Consume"},
                                                         {"TAB_HeartenSkill", "u_Material"},
                                                         {"TAB_HeroExp", "u_Consume"},
                                                         {"TAB_LearnSkill", "u_NeedItem"},
                                                         {"TAB_Resonance", "u_ClearKey"},
                                                         {"TAB_Return", "u_Cost"},
                                                         {"TAB_RuneComp", "u_Consume"},
                                                         {"TAB_RuneRefine", "u_Cost"},
                                                         {"TAB_Skin", "u_Cost"},
                                                         {"TAB_TotemGrade", "u_Cost"},
                                                         {"TAB_TotemLevel", "u_Cost"},
                                                         {"TAB_Treasure", "u_Synthesis"},
                                                         {"TAB_Treasure", "u_Wash"}};

std::map<int64_t, std::vector<int64_t>> costsIn(const char* table, const char* column) {  // all counts of each item
    std::map<int64_t, std::vector<int64_t>> costs;
    const Table& rows = *Table::named(table);
    const auto place = std::find_if(rows.columns.begin(), rows.columns.end(),
                                    [&](const Table::Column& one) { return !strcmp(one.name, column); });
    for (size_t i = 0; i < rows.size(); i++) {
        const List cell = *reinterpret_cast<const List*>(reinterpret_cast<const char*>(rows.at(i)) + place->offset);
        std::vector<List::Pair> pairs = cell.pairs();
        if (cell.size() == 2 && cell[0].kind() == List::Number) pairs = {{cell[0], cell[1]}};
        for (const List::Pair& one : pairs) costs[one.id].push_back(one.count);
    }
    for (auto& [item, counts] : costs) std::sort(counts.begin(), counts.end());
    return costs;
}

std::vector<int64_t> numbersIn(std::string_view text) {
    std::vector<int64_t> numbers;
    for (size_t i = 0; i < text.size(); i++) {
        if (!isdigit(text[i])) continue;
        if (!i || !isdigit(text[i - 1])) numbers.push_back(0);
        numbers.back() = numbers.back() * 10 + text[i] - '0';
    }
    return numbers;
}
}  // namespace

// Limits how many days a player has to save for the first, the middle and the last step.
TEST(Economy, WhateverACostNamesIsEarned) {
    Client client;
    const Income income;
    const std::map<int64_t, double> slower = {
        {1021, 4},  // changes a grown hero into another one; from the weekly contests
        {1020, 4},  // returns a grown hero for his materials; also from there
        {1054, 5},  // artifact skins, for the look
        {8015, 2},  // the last stars are a year's work
        {1057, 2}   // the top level of a talent
    };
    for (const auto& [table, column] : COSTS)
        for (const auto& [item, counts] : costsIn(table, column)) {
            const double aDay = income.of(item);
            if (g_tab<TAB_Item>(item)->ItemType / 1000 == 9) continue;  // any book from the shop will do
            ASSERT_GT(aDay, 0) << table << " " << column << " costs " << item << ", which nothing gives";
            const double patience = slower.count(item) ? slower.at(item) : 1;
            EXPECT_LE(double(counts.front()) / aDay, 4 * patience) << table << " " << column << " " << item;
            EXPECT_LE(double(counts[counts.size() / 2]) / aDay, 14 * patience) << table << " " << column << " " << item;
            EXPECT_LE(double(counts.back()) / aDay, 45 * patience) << table << " " << column << " " << item;
        }
    for (const TAB_Goods& goods : g_tabSrc<TAB_Goods>())
        if (const int64_t coin = goods.u_Price[0];
            coin != 8014 && coin != 1009 && coin != 8020)  // coins from the wheel and from summons
            EXPECT_GT(income.of(coin), coin == 98004 || coin == 8040 ? -1 : 0) << goods.id << " " << coin;
}

TEST(Economy, WhateverIsEarnedIsTaken) {
    Client client;
    // These are spent by requests (summons, hunts, boards, dates, seals), or fill a bar by themselves.
    std::set<int64_t> taken = {1002, 1003, 1004, 1005, 1006, 1007, 1008, 1024, 1037, 1064,
                               8003, 8004, 8005, 8006, 8008, 8011, 8012, 8013, 8027, 8029};
    for (const auto& [table, column] : COSTS)
        for (const auto& [item, counts] : costsIn(table, column)) taken.insert(item);
    for (const TAB_Goods& goods : g_tabSrc<TAB_Goods>()) taken.insert(goods.u_Price[0]);
    for (const TAB_ArtifactTrans& skin : g_tabSrc<TAB_ArtifactTrans>()) taken.insert(skin.Show);
    for (const TAB_ArtifactSmelt& row : g_tabSrc<TAB_ArtifactSmelt>()) taken.insert(row.SmeltID);
    for (const auto& [id, count] : Income().sums) {
        const auto item = g_tab<TAB_Item>(id);
        const int64_t kind = item->ItemType / 1000;
        const bool material = kind == 1 || kind == 8 || kind > 12;
        EXPECT_TRUE(!material || item->ItemType == 1023 || item->u_ComposeID.size() || taken.count(id))
            << id << item->s_Name;
    }
}

// A coin is only worth something if a screen shows its shop, and the client counts it there.
TEST(Economy, EveryShopCanBeSeenAndItsCoinCounted) {
    Client client;
    client.logIn();
    const std::set<int64_t> elsewhere = {14, 19, 20, 21, 22, 23, 24, 25};  // not in the mall, and not for treasures
    for (const TAB_Goods& goods : g_tabSrc<TAB_Goods>()) {
        EXPECT_TRUE(goods.GroupID <= 10 || goods.GroupID >= 26 || elsewhere.count(goods.GroupID)) << goods.id;
        EXPECT_TRUE(g_tab<TAB_Shop>(goods.GroupID)) << goods.id;
        if (const int64_t coin = goods.u_Price[0]; !ItemCache->getItemCount(coin)) {
            client.role().give({{coin, 1}});
            client.advance(0);
            EXPECT_EQ(ItemCache->getItemCount(coin), 1) << coin;
        }
    }
}

// If an item names a source, it must be available there.
TEST(Economy, SourcesLeadToWhereAnItemIsGot) {
    Client client;
    std::map<int64_t, std::set<int64_t>> got;  // by source
    const auto drop = [&](std::initializer_list<int64_t> sources, std::initializer_list<int64_t> drops) {
        for (const int64_t id : drops)
            for (const TAB_Drop* row : dropRows(id))
                for (const int64_t source : sources) got[source].insert(row->DropItemID);
    };
    for (const TAB_Level& row : g_tabSrc<TAB_Level>()) {
        drop({1, 15}, {row.HangUpReward, row.HangUpReward2});
        drop({1}, {row.FirstClearReward, row.ExtraDropid});
    }
    for (const TAB_AdventureMission& row : g_tabSrc<TAB_AdventureMission>()) drop({11}, {row.Reward});
    for (const TAB_DailyMission& row : g_tabSrc<TAB_DailyMission>()) drop({37}, {row.Dropid});
    for (const TAB_DailyActive& row : g_tabSrc<TAB_DailyActive>()) drop({37}, {row.Dropid});
    for (const TAB_Achievement& row : g_tabSrc<TAB_Achievement>()) drop({37}, {row.Dropid});
    for (const TAB_Instance& row : g_tabSrc<TAB_Instance>()) drop({45 + row.Type}, {row.ResDrop});
    for (const TAB_ClimbTower& row : g_tabSrc<TAB_ClimbTower>()) drop({2}, {row.FirstDrop, row.ResDrop});
    for (const List& box : g_tab<TAB_QualifyingReward>(1)->u_TimeReward) drop({8}, {box[1]});
    for (const List& band : g_tab<TAB_QualifyingReward>(1)->u_EveryDayReward) drop({8}, {band[2]});
    for (const List& band : g_tab<TAB_QualifyingReward>(1)->u_EndReward) drop({8}, {band[2]});
    for (const TAB_EquipComp& row : g_tabSrc<TAB_EquipComp>()) got[9].insert(row.id);
    for (const TAB_RuneComp& row : g_tabSrc<TAB_RuneComp>())
        for (const List::Pair& made : row.u_Success.pairs()) got[10].insert(made.id);
    for (const TAB_ExpeditionTreasure& row : g_tabSrc<TAB_ExpeditionTreasure>())
        for (const List::Pair& found : row.u_Raward.pairs()) got[165].insert(found.id);
    for (const TAB_PurgatoryTower& row : g_tabSrc<TAB_PurgatoryTower>()) drop({81}, {row.FirstDrop, row.ResDrop});
    for (const TAB_TreasureLevel& row : g_tabSrc<TAB_TreasureLevel>()) drop({124}, {row.FirstDrop, row.ResDrop});
    for (const TAB_ChaosLevel& row : g_tabSrc<TAB_ChaosLevel>()) drop({33}, {row.DropId, row.DropId2});
    for (const TAB_BossLevel& row : g_tabSrc<TAB_BossLevel>()) {
        drop({32}, {row.EveryReward, row.KoiReward});
        for (const List& band : row.u_EndReward) drop({32}, {band[2]});
    }
    for (const TAB_LabyrinthGoal& row : g_tabSrc<TAB_LabyrinthGoal>()) drop({67}, {row.Dropid});
    for (const TAB_EndlessLevel& row : g_tabSrc<TAB_EndlessLevel>()) drop({22}, {row.EveryDayReward});
    for (const List& band : g_tab<TAB_EndlessReward>(1)->u_RewardDrop) drop({22}, {band[2]});
    for (const TAB_GuildWarRank& row : g_tabSrc<TAB_GuildWarRank>()) drop({53}, {row.DropId});
    for (const TAB_UnrealPrice& row : g_tabSrc<TAB_UnrealPrice>())
        for (const List::Pair& prize : row.u_Reward.pairs()) got[121].insert(prize.id);
    for (const TAB_StageFinReward& row : g_tabSrc<TAB_StageFinReward>())
        for (const List::Pair& prize : row.u_Reward.pairs()) got[163].insert(prize.id);
    for (const TAB_HeartenOpen& row : g_tabSrc<TAB_HeartenOpen>()) drop({42}, {row.FirstCLear, row.DailyGift});
    for (const TAB_GroupReward& row : g_tabSrc<TAB_GroupReward>()) drop({115}, {row.Dropid});
    for (const TAB_WarArenaRank& row : g_tabSrc<TAB_WarArenaRank>()) drop({68}, {row.DropId});
    for (const TAB_ChampionReward& row : g_tabSrc<TAB_ChampionReward>()) drop({102}, {row.DropId});
    for (const TAB_ConquerReward& row : g_tabSrc<TAB_ConquerReward>()) drop({31}, {row.Dropid});
    for (const TAB_ConquerChallenger& row : g_tabSrc<TAB_ConquerChallenger>()) drop({31}, {row.Dropid});
    for (const TAB_ConquerCave& row : g_tabSrc<TAB_ConquerCave>()) drop({31}, {row.Dropid});
    for (const TAB_GuildLevel& row : g_tabSrc<TAB_GuildLevel>()) drop({5}, {row.u_Drop[0]});
    for (const TAB_GuildBuild& row : g_tabSrc<TAB_GuildBuild>())
        for (const List::Pair& gain : row.u_Reward.pairs()) got[4].insert(gain.id);
    for (const TAB_ElevateStar& row : g_tabSrc<TAB_ElevateStar>())
        for (const List::Pair& gain : row.u_Sacrifice.pairs()) got[185].insert(gain.id);
    const std::map<int64_t, int64_t> shops = {{1, 21}, {2, 57},  {3, 64},  {4, 61},  {5, 62},   {6, 58},
                                              {7, 63}, {8, 60},  {9, 59},  {10, 82}, {14, 68},  {19, 7},
                                              {20, 7}, {21, 81}, {22, 81}, {23, 32}, {24, 115}, {25, 121}};
    for (const TAB_Goods& row : g_tabSrc<TAB_Goods>()) {
        if (shops.count(row.GroupID)) got[shops.at(row.GroupID)].insert(row.ItemID);
        if (row.GroupID >= 26) got[166].insert(row.ItemID);
    }
    // By requests, not from tables.
    const std::map<int64_t, std::set<int64_t>> played = {{3, {8011, 8012, 98004}},
                                                         {6, {8006}},
                                                         {7, {1009, 8020}},
                                                         {8, {8009}},
                                                         {10, {8028}},
                                                         {23, {8014}},
                                                         {24, {8002}},
                                                         {35, {8027}},
                                                         {37, {8013}},
                                                         {51, {2008, 2009, 2010}},
                                                         {67, {8001}},
                                                         {68, {8001, 8036}},
                                                         {77, {8002}},
                                                         {102, {2004, 8029}},
                                                         {121, {8028}},
                                                         {124, {100001}}};  // treasures, for the lamp's oil
    for (const auto& [source, items] : played) got[source].insert(items.begin(), items.end());
    for (auto& [source, items] : got)
        for (const int64_t pack : std::set(items))
            for (const List gift : g_tab<TAB_Item>(pack)->u_GiftItem) items.insert(gift[0]);
    for (const TAB_Item& item : g_tabSrc<TAB_Item>())
        for (const int64_t source : item.u_SourceID) {
            if (item.ItemType == 10001) continue;  // treasures are drawn and forged from others
            if (item.id == 1401101) continue;      // stands for all runes
            if (item.ItemType == IT_HERO_ITEM && (source == 6 || source == 7)) continue;
            const bool token = (source == 15 && item.id >= 1071 && item.id <= 1092) ||  // event tokens of quick fights
                               (source == 167 && (item.id == 1093 || item.id == 1094 || item.id == 1095 ||
                                                  item.ItemType == 3004));  // event tokens
            EXPECT_TRUE(token || got[source].count(item.id)) << item.id << " " << item.s_Name << " is not got at "
                                                             << source << " " << g_tab<TAB_Source>(source)->s_Name;
        }

    // The rewards of each mode, as the halls, the calendar and the reminders show them.
    const std::pair<int64_t, List> shown[] = {
        {45, g_tab<TAB_Adventure>(1)->u_ItemShow},   {22, g_tab<TAB_Adventure>(2)->u_ItemShow},
        {31, g_tab<TAB_Adventure>(3)->u_ItemShow},   {51, g_tab<TAB_Adventure>(4)->u_ItemShow},
        {67, g_tab<TAB_Island>(1)->u_ItemShow},      {33, g_tab<TAB_Island>(2)->u_ItemShow},
        {32, g_tab<TAB_Island>(3)->u_ItemShow},      {124, g_tab<TAB_Island>(4)->u_ItemShow},
        {68, g_tab<TAB_SeverFight>(1)->u_ItemShow},  {102, g_tab<TAB_SeverFight>(2)->u_ItemShow},
        {115, g_tab<TAB_SeverFight>(3)->u_ItemShow}, {121, g_tab<TAB_SeverFight>(4)->u_ItemShow},
        {163, g_tab<TAB_SeverFight>(5)->u_ItemShow}, {2, g_tab<TAB_TowerChoice>(1)->u_ItemShow},
        {81, g_tab<TAB_TowerChoice>(2)->u_ItemShow}};
    for (int64_t instance = 46; instance <= 50; instance++) got[45].insert(got[instance].begin(), got[instance].end());
    const auto expectGot = [&](int64_t source, int64_t item) {
        EXPECT_TRUE(got[source].count(item))
            << item << " " << g_tab<TAB_Item>(item)->s_Name << " is shown, not got, at " << source;
    };
    for (const auto& [source, items] : shown)
        for (const int64_t item : items) expectGot(source, item);
    for (const TAB_ActivityCalendar& row : g_tabSrc<TAB_ActivityCalendar>())
        for (const int64_t item : row.u_Reward) expectGot(row.Jumpid, item);
    for (const TAB_MainReminder& row : g_tabSrc<TAB_MainReminder>())
        for (const List& reward : row.u_Reward) expectGot(row.JumpId, reward[0]);
}

TEST(Economy, AFeatureOpensAtOneLevel) {
    Client client;
    std::map<std::string, int64_t> opens;  // the level of each screen, according to the town, the bars and the hubs
    for (const TAB_OpenShow& row : g_tabSrc<TAB_OpenShow>())
        if (row.u_OpenParms.size() == 1) opens.emplace(row.s_UiName, row.u_OpenParms[0]);
    for (const TAB_Adventure& row : g_tabSrc<TAB_Adventure>()) opens[std::string(row.s_OpenUI)] = row.OpenLv;
    for (const TAB_Island& row : g_tabSrc<TAB_Island>()) opens[std::string(row.s_OpenUI)] = row.OpenLv;

    std::map<std::string, std::set<int64_t>> announced;  // by name
    for (const TAB_Source& row : g_tabSrc<TAB_Source>()) {
        const auto command = readCommand(row.s_OpenInter);
        ASSERT_TRUE(command) << row.id;
        if (const auto gate = opens.find(command->screen); gate != opens.end())
            EXPECT_GE(row.NeedPlayerLv, gate->second) << "source " << row.id << " leads to " << gate->first;
        if (row.LevelShow) announced[std::string(row.s_Name)].insert(row.NeedPlayerLv);
    }
    for (const TAB_OpenShow& row : g_tabSrc<TAB_OpenShow>())
        if (row.u_OpenParms[0] > 1) announced[std::string(row.s_Name)].insert(row.u_OpenParms[0]);
    for (const TAB_OpenFunction& row : g_tabSrc<TAB_OpenFunction>())
        if (row.Icon) announced[std::string(row.s_Name)].insert(row.GradeNum);
    for (const TAB_Island& row : g_tabSrc<TAB_Island>()) announced[std::string(row.s_Name)].insert(row.OpenLv);
    for (const auto& [name, levels] : announced) EXPECT_EQ(levels.size(), 1u) << name << " opens at several levels";
    for (const TAB_Stronger& row : g_tabSrc<TAB_Stronger>())
        EXPECT_GE(row.OpenLv, g_tab<TAB_Source>(row.SourceId)->NeedPlayerLv) << "advice on " << row.s_Name;
    for (const TAB_OpenSystem& row : g_tabSrc<TAB_OpenSystem>())
        EXPECT_EQ(row.GradeNum, g_tab<TAB_Source>(row.SoureId)->NeedPlayerLv) << row.id;
    constexpr int64_t EXPEDITION = 165;
    EXPECT_EQ(g_tab<TAB_Source>(EXPEDITION)->NeedLevel, g_tab<TAB_ExpeditionLevel>(1)->ClearLevel);
}

// The stages that earlier tasks ask for bring the level of a task's place.
TEST(Economy, TheMainTaskLeadsToAPlaceThatIsOpen) {
    Client client;
    const player::Player& player = client.logIn().role().player;
    int64_t stage = 0;
    for (const TAB_MainTask& row : g_tabSrc<TAB_MainTask>()) {
        EXPECT_LE(g_tab<TAB_Source>(row.Source)->NeedPlayerLv, player.lv) << row.s_Des;
        while (row.Type == practice::ClearStage && stage < row.Progress)
            client.session().giveDrop(g_tab<TAB_Level>(++stage)->FirstClearReward);
    }
}

// A full bar gives `u_GrowUpAttribute` on top of `u_Attribute`. The next level doesn't begin with less.
template <class Row>
static void expectNoLevelUpWeakens() {
    for (const Row& row : g_tabSrc<Row>())
        if (const auto next = g_tab<Row>(row.id + 1))
            for (size_t i = 0; i < row.u_Attribute.size(); i++)
                EXPECT_LE(int64_t(row.u_Attribute[i][1]) + int64_t(row.u_GrowUpAttribute[i][1]),
                          int64_t(next->u_Attribute[i][1]))
                    << row.id;
}

TEST(Economy, ALevelUpOfArtifactsAndCompanionsWeakensNobody) {
    Client client;
    expectNoLevelUpWeakens<TAB_ArtifactUpgrade>();
    expectNoLevelUpWeakens<TAB_HeartenLevel>();
}

// Texts that name amounts or levels agree with the columns beside them.
TEST(Economy, TextsNameTheNumbersOfTheTables) {
    Client client;
    using Numbers = std::vector<int64_t>;
    for (const TAB_Vip& row : g_tabSrc<TAB_Vip>())
        if (!row.s_Description.empty()) EXPECT_EQ(numbersIn(row.s_Description), Numbers{row.u_Configure[0]}) << row.id;
    for (const TAB_StageClear& row : g_tabSrc<TAB_StageClear>())
        if (const Numbers numbers = numbersIn(row.s_Description); !numbers.empty())
            EXPECT_EQ(numbers.back(), row.Param) << row.id;
    for (const TAB_DailyMission& row : g_tabSrc<TAB_DailyMission>())
        if (const Numbers numbers = numbersIn(row.s_Name); !numbers.empty())
            EXPECT_EQ(numbers.back(), row.Progress) << row.id;
    for (const TAB_Item& row : g_tabSrc<TAB_Item>())
        if (row.s_Describe.find("集齐") == 0 && !numbersIn(row.s_Describe).empty())
            EXPECT_EQ(numbersIn(row.s_Describe).at(0), int64_t(row.u_ComposeID[1])) << row.id;
    for (const TAB_Island& row : g_tabSrc<TAB_Island>()) {
        Numbers gates{row.OpenLv};
        if (row.SeverTime) gates.push_back(row.SeverTime);
        for (const List& level : row.u_OpenLv2) gates.push_back(level);
        EXPECT_EQ(numbersIn(row.s_Open), gates) << row.id;
    }
    for (const TAB_SeverFight& row : g_tabSrc<TAB_SeverFight>())
        EXPECT_EQ(numbersIn(row.s_Open).at(0), globalValue(GlobalValue(row.OpenLv))) << row.id;

    constexpr int64_t TOURNAMENT = 2;  // an entry of the calendar
    const int64_t clock = globalValue(CHAMPION_START_CLOCK);
    EXPECT_EQ(numbersIn(g_tab<TAB_ActivityCalendar>(TOURNAMENT)->s_AcTime), (Numbers{3, 6, clock / 100, clock % 100}));

    constexpr int64_t TIER_TASK = 2;  // of an artifact's skin
    const auto task = g_tab<TAB_ArtifactTaskAct>(TIER_TASK);
    EXPECT_NE(task->s_Des.find(g_tab<TAB_Stage>(task->u_Param[0])->s_StageName), task->s_Des.npos);

    // The numbers in the paragraphs of the help texts. Each paragraph with a number must be listed here, if possible
    // with the value that it repeats.
    const std::map<int64_t, Numbers> told = {
        {4012, {0}},
        {4051, {0}},
        {4103, {0}},
        {4108, {0}},
        {4112, {0}},
        {4272, {0}},
        {4281, {0, 9, 19}},
        {4311, {205}},
        {4322, {50}},
        {4331, {globalValue(DIMENSION_BOSS_START_HOUR), 0, globalValue(DIMENSION_BOSS_END_HOUR), 0}},
        {4412, {24}},
        {4531, {globalValue(GUILD_WAR_START_HOUR), 0, globalValue(GUILD_WAR_END_HOUR), 0}},
        {4661, {1000}},
        {4691, {0, 23}},
        {4881, {0}},
        {4733, {g_tab<TAB_TreasureRule>(1)->Star}},
        {4821, {23, 30}},
        {4822, {g_tab<TAB_StageFinRule>(1)->Rank}}};
    for (const TAB_Rule& rule : g_tabSrc<TAB_Rule>())
        for (const List& group : rule.u_describeid)
            for (const List& paragraph : group) {
                const Numbers numbers = numbersIn(g_tab<TAB_Describe>(paragraph)->s_Describe_cn);
                EXPECT_EQ(numbers, told.count(paragraph) ? told.at(paragraph) : Numbers{}) << int64_t(paragraph);
            }
}

// --- rules -----------------------------------------------------------------------------------------------------------
// These coins are given for a rank. The shops sell goods for them.
TEST_F(Practice, TournamentsAndTheGuildsPlacePayTheirCoins) {
    Gamer gamer(Gamer::Veteran);
    for (const int second : {weekSecond(3, 21, 6), weekSecond(3, 23, 0), weekSecond(8, 0, 1)}) {
        gamer.now = timeInWeek(1700000000, second);
        gamer.step();
    }
    std::map<int64_t, int64_t> mailed;
    for (const mail::Mail& one : gamer.ask<mail::MSG_MAIL_LOAD_RESP>(mail::MSG_MAIL_LOAD_REQ{}).mail)
        for (const mail::Attachment& gift : one.attachment) mailed[gift.itemid] += gift.count;
    EXPECT_GT(mailed[8016], 0) << "the champion tournament's";
    EXPECT_GT(mailed[98004], 0) << "the guild's";
}

TEST_F(Practice, ALevelBringsItsOwnReward) {
    Gamer gamer;
    practice::Role& role = gamer.role();
    int64_t needed = 0, diamonds = 0;
    for (int64_t level = role.player.lv; level < 10; level++) {
        needed += g_tab<TAB_RoleExp>(level)->Exp;
        for (const List::Pair& gift : g_getRewardByDropId(g_tab<TAB_RoleExp>(level + 1)->HeroLvDrop))
            diamonds += gift.id == practice::DIAMONDS ? gift.count : 0;
    }
    const int64_t before = role.held(practice::DIAMONDS);
    EXPECT_EQ(role.give({{8004, needed}}).size(), 1u) << "what the levels bring is shown with them";
    EXPECT_EQ(role.player.lv, 10);
    EXPECT_EQ(role.held(practice::DIAMONDS), before + diamonds);
}

TEST_F(Practice, AHeroThatIsFedGivesBackWhatItHasCostAndAStarItsSpeed) {
    Gamer gamer;
    practice::Role& role = gamer.role();
    const int64_t raised = role.add(practice::makeHero(14404)).id;
    hero::MSG_HERO_UP_STAR_REQ request{.hero_id = raised};
    for (const Material& need : materialsOf(starStep(*role.hero(raised))->u_Consume1)) {
        hero::Cost& cost = request.cost.emplace_back();
        for (int64_t i = 0; i < need.count; i++) {
            hero::Hero one = practice::makeHero(need.star == 3 ? 13303 : 14404, need.star, 20);
            cost.costdata.push_back({.ctype = 1, .id = role.add(std::move(one)).id});
        }
    }
    const int64_t speed = practice::attributeOf(*role.hero(raised), SPEED);
    const auto answer = gamer.ask<hero::MSG_HERO_UP_STAR_RESP>(request);
    ASSERT_EQ(answer.returncode, 0);
    int64_t experience = 0;
    for (const item::Award& award : answer.award) experience += award.configid == 8005 ? award.count : 0;
    EXPECT_EQ(experience,
              heroLevelCost(1, 19).exp * int64_t(request.cost[0].costdata.size() + request.cost[1].costdata.size() +
                                                 request.cost[2].costdata.size()));
    EXPECT_EQ(practice::attributeOf(*role.hero(raised), SPEED), speed + 10);
}

TEST_F(Practice, TheTasksOfTheArtifactsWaitForThem) {
    Gamer gamer;
    const auto progress = [&](int64_t task) {
        for (const mission::Mission& one :
             gamer.ask<mission::MSG_MISSION_GET_LIST_RESP>(mission::MSG_MISSION_GET_LIST_REQ{.datatype = 6}).list)
            if (one.configid == task) return one.progress;
        return int64_t(-1);
    };
    constexpr int64_t UNLOCK = 16, WEAR = 17;
    EXPECT_EQ(progress(UNLOCK), 0);
    practice::giveArtifact(gamer.session(), {.configid = 1, .lv = 1, .skilllv = 1});
    EXPECT_EQ(progress(UNLOCK), 1);
    EXPECT_EQ(progress(WEAR), 0);
    gamer.ask<lineup::MSG_LINEUP_SAVE_RESP>(lineup::MSG_LINEUP_SAVE_REQ{
        .lineuptype = MAIN_LINEUP, .formationid = 1, .weaponid = 1, .heroid = {gamer.role().heroes[0].id}});
    EXPECT_EQ(progress(WEAR), 1);
}

TEST_F(Practice, AdvancedAchievementsFollowWhatIsPlayed) {
    Gamer gamer(Gamer::Veteran);
    const auto progress = [&](int64_t type, int64_t param) {
        for (const mission::Mission& one : gamer
                                               .ask<mission::MSG_MISSION_GET_LIST_RESP>(
                                                   mission::MSG_MISSION_GET_LIST_REQ{.datatype = AdvancedMission})
                                               .list)
            if (const auto row = g_tab<TAB_AdvAchievement>(one.configid); row->Type == type && row->u_Param[0] == param)
                return one.progress;
        return int64_t(-1);
    };
    EXPECT_EQ(progress(86, 0), practice::chaosFloors(gamer.session()));
    EXPECT_GT(progress(91, 0), 0);
    EXPECT_EQ(progress(87, 10), practice::chaosRank(gamer.session()) <= 10);

    EXPECT_EQ(progress(101, 1), 0);
    gamer.role().give({{SUMMON_SCROLL, 5000}});
    for (int64_t stars = 0, pulls = 0; stars < 5 && pulls < 500; pulls++) {
        gamer.role().player.hero_bag_max = 10000;
        for (const item::Award& hero :
             gamer.ask<hero::MSG_HERO_NORMAL_CONTINUITY_RESP>(hero::MSG_HERO_NORMAL_CONTINUITY_REQ{}).award)
            stars = std::max(stars, g_tab<TAB_Item>(hero.configid)->Star);
        EXPECT_EQ(progress(101, 1), stars == 5);
    }

    // Bets on the winner of a tournament's first round, and waits for its end.
    const int64_t clock = globalValue(CHAMPION_START_CLOCK);
    gamer.now =
        practice::nextTime(Words{"sat ", clock / 100, ":", clock % 100 < 10 ? "0" : "", clock % 100}.text, gamer.now)
            .value() +
        30;
    const auto held = [&] { return practice::Champion(gamer.session(), practice::Champion::OfServer); };
    gamer.step();
    EXPECT_EQ(gamer
                  .ask<arena::MSG_ARENA_CHAMP_GUESS_RESP>(
                      arena::MSG_ARENA_CHAMP_GUESS_REQ{.playerid = held().offered().winner(), .num = 10})
                  .returncode,
              0);
    EXPECT_EQ(progress(96, 0), 0);
    gamer.now += 3600;
    gamer.step();
    const int64_t rank = held().entry.bestRank;
    EXPECT_EQ(progress(96, 0), 1);
    for (const int64_t best : {1, 8, 32}) EXPECT_EQ(progress(74, best), rank <= best) << rank;
}

// Each time the giant burns, he loses at most one normal hit of the attacker. The damage counts for the attacker.
TEST_F(Practice, WoundsThatLastAreWorthABlow) {
    constexpr int64_t ATTACK = 1000, GIANT = 1'000'000'000;
    int64_t ticks = 0, lost = 0, credited = 0;
    for (uint64_t seed = 1; seed <= 20; seed++) {
        BattleOptions options;
        options.atk.warrior = {makeWarrior(11407, 4, 50, 2)};
        options.def.warrior = {makeWarrior(11407, 4, 50, 11)};
        options.def.warrior[0].curr_hp = options.def.warrior[0].max_hp = GIANT;
        options.atk.warrior[0].curr_hp = options.atk.warrior[0].max_hp = GIANT;
        options.strengths = {{ATTACK, 0, 10}, {1, 0, 1}};
        const battle::BattleData data = makeBattle(seed, options);
        const int64_t giant = data.def.warrior[0].id;
        for (const battle::Round& round : data.round)
            for (const battle::Action& action : round.action)
                for (const battle::Target& target : action.target) {
                    if (target.id != giant) continue;
                    lost -= target.off_hp;
                    if (action.atype != buffAction) continue;
                    ticks++;
                    EXPECT_GE(target.off_hp, -ATTACK);
                }
        for (const battle::NoteItem& note : data.notes) credited += note.atk ? note.hurt : 0;
    }
    EXPECT_GT(ticks, 0);
    EXPECT_EQ(credited, lost);
}

// The dimensional boss becomes stronger, as its caption says, until nobody survives. In balanced modes, hits become
// stronger after some rounds, so that somebody wins.
TEST_F(Practice, ABossThatGrowsStrikesHarderAndThenKills) {
    constexpr int64_t GIANT = 1'000'000'000;
    const auto fight = [&](uint64_t seed, BattleOptions options) {
        options.rounds = 15;
        options.atk.warrior = {makeWarrior(11407, 4, 50, 2)};
        options.def.warrior = {makeWarrior(11407, 4, 50, 11)};
        for (battle::WarriorInfo* one : {&options.atk.warrior[0], &options.def.warrior[0]})
            one->curr_hp = one->max_hp = GIANT;
        options.strengths = {{1000, 0, 10}, {1000, 0, 1}};
        return makeBattle(seed, options);
    };
    const auto blows = [&](const BattleOptions& options, int64_t from, int64_t to) {
        int64_t sum = 0;
        for (uint64_t seed = 1; seed <= 20; seed++) {
            const battle::BattleData data = fight(seed, options);
            for (const battle::Round& round : data.round)
                for (const battle::Action& action : round.action)
                    for (const battle::Target& target : action.target)
                        if (round.round >= from && round.round <= to && target.id == data.atk.warrior[0].id)
                            sum -= std::min<int64_t>(target.off_hp, 0);
        }
        return sum;
    };
    const BattleOptions usual{.ground = FIGHT_TYPE_1001},
        boss{.ground = FIGHT_TYPE_6002, .growth = 10, .deadlyAfter = 10};
    EXPECT_GT(blows(boss, 6, 10) * 10, blows(usual, 6, 10) * 14);
    for (uint64_t seed = 1; seed <= 20; seed++) {
        const size_t rounds = fight(seed, boss).round.size();
        EXPECT_GT(rounds, 10u);
        EXPECT_LT(rounds, 15u) << "nobody survives it";
    }
    const BattleOptions balanced{.ground = FIGHT_TYPE_5000};
    EXPECT_EQ(blows(balanced, 1, 11), blows(usual, 1, 11));
    EXPECT_GT(blows(balanced, 12, 15) * 10, blows(usual, 12, 15) * 13);
}

TEST_F(Practice, SomebodyWhoFoughtTheDimensionalBossIsLuckyNowAndThen) {
    Gamer gamer(Gamer::Veteran);
    constexpr int64_t LUCKY = 1503, DAYS = 60;
    int64_t lucky = 0;
    std::set<int64_t> seen;
    for (int64_t day = 0; day < DAYS; day++) {
        gamer.now = timeInWeek(gamer.now, 0) + WEEK + DAY + 12 * HOUR;
        ASSERT_EQ(gamer.ask<dimensional::MSG_DIMENSIONAL_ACK_RESP>(dimensional::MSG_DIMENSIONAL_ACK_REQ{}).returncode,
                  0);
        gamer.now += DAY;
        gamer.step();
        for (const mail::Mail& one : gamer.ask<mail::MSG_MAIL_LOAD_RESP>(mail::MSG_MAIL_LOAD_REQ{}).mail)
            if (one.configid == LUCKY && seen.insert(one.id).second) lucky += !one.attachment.empty();
    }
    EXPECT_GT(lucky, 0);
    EXPECT_LT(lucky, DAYS / 3);
}

TEST_F(Practice, ANewArenaWeekBeginsAlikeForAll) {
    Gamer gamer(Gamer::Veteran);
    const auto rank = [&] { return gamer.ask<arena::MSG_ARENA_INIT_RESP>(arena::MSG_ARENA_INIT_REQ{}).rank; };
    gamer.now = timeInWeek(gamer.now, 0) + WEEK + 60;
    gamer.step();
    EXPECT_LE(rank(), 3);
    gamer.now += 5 * DAY;
    EXPECT_GT(rank(), 100);
}
