#include "client.h"
#include "frame/screen_command.h"
#include "tables/attribute.h"
#include "tables/drop.h"
#include "tables/fight.h"
#include "tables/lineup.h"
#include "tables/load.h"
#include "tables/local_data.h"
#include "tables/player.h"
#include "tables/skill.h"
#include "tables/source.h"
#include "tables/text.h"
#include "tables/treasure.h"

namespace {
class Lookups : public testing::Test {
protected:
    static void SetUpTestSuite() { loadTables({"src/data"}); }

    static std::string print(const std::vector<List::Pair>& pairs) {
        std::string text;
        for (auto [id, count] : pairs) text += std::to_string(id) + ":" + std::to_string(count) + " ";
        return text;
    }
};
}  // namespace

TEST_F(Lookups, AttributesShowTheirPercentages) {
    EXPECT_EQ(attributeText(106, 15000), "150%");
    EXPECT_EQ(attributeText(104, 250), "2.5%");
    EXPECT_EQ(attributeText(104, -205), "-2.05%");
    EXPECT_EQ(attributeText(2, 250), "250");
    EXPECT_EQ(attributeText(2, 250, true), "250");
    EXPECT_EQ(attributeText(113, 250), "250");  // this attribute doesn't say how it is written
    EXPECT_EQ(attributeText(113, 250, true), "2.5%");

    EXPECT_EQ(heroPower({{18, 100}, {19, 10}, {105, 10000}, {106, 15000}}), 60);
    EXPECT_EQ(treasurePower({{106, 15}}, {}), 30);
    EXPECT_EQ(print(treasureAttributes({{102, 1}, {14, 1}, {19, 1}, {2, 1}, {18, 1}})), "18:1 19:1 14:1 102:1 ");
}

TEST_F(Lookups, HalosFollowTheCampsOfASide) {
    const struct {
        std::vector<int64_t> camps;
        const char* bonus;
        int64_t badge;
    } cases[] = {
        {{}, "", 99},
        {{1, 2, 3}, "", 99},
        {{1, 1, 1, 2, 3}, "10:1100 11:800 ", 1},
        {{4, 4, 4, 4, 5}, "10:2800 11:1900 ", 25},
        {{1, 2, 3, 4, 5}, "10:1700 11:1200 ", 6},
        {{1, 1, 2, 2, 3, 3}, "10:2100 11:1500 ", 99},
    };

    for (const auto& each : cases) {
        EXPECT_EQ(print(haloBonus(each.camps)), each.bonus);
        EXPECT_EQ(haloBadge(each.camps)->Icon, each.badge) << each.bonus;
    }
    EXPECT_EQ(activeHalos({4, 4, 4, 4, 5}).at(4)->id, 16);
}

TEST_F(Lookups, HeroesTakeTheSlotsThatSuitThem) {
    const List points = arrangement(0)->u_Point;
    EXPECT_EQ(gotoBattlePoint({{11, 1}, {12, 3}, {13, 1}, {14, 3}, {15, 1}}, points),
              (Slots{0, 12, 0, 14, 0, 11, 13, 0, 15}));
    EXPECT_EQ(freeSlot(4, points, {}), 7);
    EXPECT_EQ(freeSlot(4, points, {0, 0, 0, 1, 0, 1, 1, 0, 1}), 2);
    EXPECT_EQ(freeSlot(4, points, {0, 1, 0, 1, 0, 1, 1, 0, 1}), 0);
}

TEST_F(Lookups, GatesOpenWithWhatTheyAskFor) {
    const auto guild = g_tab<TAB_Source>(3);
    EXPECT_EQ(closedGate(*guild, {14, 99, 99, true}), Gate::Level);
    EXPECT_EQ(closedGate(*guild, {15, 99, 99, false}), Gate::Guild);
    EXPECT_EQ(closedGate(*guild, {15, 99, 99, true}), Gate::Open);
    TAB_Source place;
    place.NeedLevel = 20;
    place.NeedDay = 3;
    EXPECT_EQ(closedGate(place, {1, 19, 3}), Gate::Stage);
    EXPECT_EQ(closedGate(place, {1, -1, 2}), Gate::Day);
    EXPECT_EQ(closedGate(place, {1, 20, 3}), Gate::Open);

    const auto planeWar = g_tab<TAB_FightGround>(3002), supreme = g_tab<TAB_FightGround>(13001);
    EXPECT_TRUE(showsSkip(*planeWar, 1, 0, false) && !canSkip(*planeWar, 39, 0, false) &&
                canSkip(*planeWar, 40, 0, true));
    EXPECT_TRUE(canSkip(*supreme, 1, 12, false) && !canSkip(*supreme, 1, 12, true));
}

TEST_F(Lookups, PricesDropsAndTexts) {
    EXPECT_EQ(g_getVipCount(30000, 2), 12);
    EXPECT_EQ(g_getVipCount(30000, 99), 0);
    const List prices = g_tab<TAB_PurchaseTimes>(1)->u_Price;
    EXPECT_EQ(purchasePrice(1, 0), int64_t(prices[0]));
    EXPECT_EQ(purchasePrice(1, 99), int64_t(prices[prices.size() - 1]));

    const TAB_Drop& first = g_tabSrc<TAB_Drop>()[0];
    EXPECT_EQ(dropRows(first.DropID)[0], &first);
    for (const TAB_Drop* row : dropRows(first.DropID)) EXPECT_EQ(row->DropID, first.DropID);
    EXPECT_TRUE(g_getRewardByDropId(INT64_MAX).empty());

    EXPECT_EQ(g_getCoinCharacterByCoin("cny"), "￥");
    EXPECT_EQ(g_getCoinCharacterByCoin("eur"), "EUR ");
    EXPECT_FALSE(treasuresOpen(1, 999));
}

TEST_F(Lookups, HeroesFindTheirSteps) {
    EXPECT_EQ(getHeroBaseInfo(11202)->Star, 2);
    EXPECT_EQ(getHeroBreakInfo(11407, 6)->MaxLevel, 999);
    EXPECT_FALSE(getHeroBreakInfo(11407, 7));
    EXPECT_EQ(getElevateStarInfo(11202, 2)->MaxLevel, 50);
    EXPECT_EQ(topStar(11202)->StarLevel, 2);
    EXPECT_FALSE(topStar(5));
    EXPECT_EQ(skillAtLevel(115121, 99)->Level,
              int64_t(g_tabSrc<TAB_Skill>([](const TAB_Skill& row) { return row.GroupID == 115121; }).size()));
    const LevelCost cost = heroLevelCost(1, 2);
    EXPECT_EQ(cost.exp, 27);
    EXPECT_EQ(cost.gold, 113);
}

TEST_F(Lookups, TablesOpenAndCloseScreensAndNothingElse) {
    const auto open = readCommand(
        "g_openDlgWithName('UIWelfareTitle',DlgManager._ui,{guide = true, activityid = 7002,picture = 4},9999)");
    ASSERT_TRUE(open);
    EXPECT_EQ(open->screen, "UIWelfareTitle");
    EXPECT_EQ(open->layer, DlgManager::_ui);
    EXPECT_EQ(tableToStr(open->args), R"({"guide":true,"activityid":7002,"picture":4})");
    EXPECT_EQ(open->z, 9999);
    EXPECT_EQ(readCommand("g_openDlgWithName('UIEquip',DlgManager._ui,{2})")->args[0].toInt(), 2);
    const auto guide = readCommand("g_openDlgWithName(%s,DlgManager._view):guideBgMove({-999,-998})", "UICity");
    ASSERT_TRUE(guide);
    EXPECT_EQ(guide->screen + " " + guide->method, "UICity guideBgMove");
    EXPECT_EQ(guide->numbers, (std::vector<int64_t>{-999, -998}));
    EXPECT_TRUE(readCommand("g_closeDlgWithName('UIGuide')")->close);

    for (const char* other :
         {"", "os.exit()", "g_openDlgWithName('UIEquip')", "g_openDlgWithName(%s,DlgManager._ui)",
          "g_openDlgWithName('UIEquip',DlgManager._none)", "g_openDlgWithName('UIEquip',DlgManager._ui,{2}) os.exit()",
          "g_openDlgWithName('UIEquip',DlgManager._ui,{a = os.exit()})",
          "g_openDlgWithName('UIEquip',DlgManager._ui,{1,a = 2})",
          "g_openDlgWithName('UIEquip',DlgManager._ui,99999999999)", "g_closeDlgWithName('UIGuide'"})
        EXPECT_FALSE(readCommand(other)) << other;
}
