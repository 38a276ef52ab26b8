#include "app/adventure/invasion.h"

#include "../fight/as_edited.h"
#include "adventurer.h"
#include "app/adventure/hero_cells.h"
#include "cache/fight.h"
#include "practice/rules/feats.h"
#include "tables/task.h"

using namespace invasion;

class Invasion : public Adventures {
protected:
    Invasion() {
        client.role().give({{LIFE_CRYSTAL, 200}});
        tap("Panel_Tran_3");
    }

    static int64_t standing() {
        for (const planewar::Grid& cell : PlanewarCache->mapData)
            if (cell.status == gs_occ) return cell.location;
        return 0;
    }

    static int64_t next() {  // the next cell; preferably a shop, or a cell on the way to one
        int64_t best = 0;
        for (const planewar::Grid& cell : PlanewarCache->mapData)
            if (cell.status == gs_select && (!best || cell.location <= 11)) best = cell.location;
        return best;
    }

    void enter(int64_t location) {
        client.advance(.5);
        tap("Panel_lattice" + std::to_string(location) + "/Panel_respond");
    }

    void pickRelic() {
        if (!client.isOpen("UIChampionSelect")) return;
        EXPECT_FALSE(client.shows("Button_sure"));
        tap("ListView_sys[1]");
        tap("Button_sure");
        client.advance(.3);
    }

    void heal() {
        tap("Button_revive");
        tap("Button_sure");
        agree();
        dismiss("UIChampionRevive");
    }

    void shop(int64_t location) {
        const int64_t crystals = held(LIFE_CRYSTAL);
        client.answersAfter(1).tap("Button_go");
        dismiss("UIChampionShop");
        client.advance(1).answersAfter(0);
        enter(location);
        EXPECT_TRUE(client.shows("Button_relinquish")) << "he is inside, though he did not wait for the answer";
        tap("ListView_item[0]/Button_costbuy");
        agree();
        dismiss("UIReward");
        EXPECT_EQ(held(LIFE_CRYSTAL), crystals + 1);
        EXPECT_TRUE(client.shows("ListView_item[0]/Image_soldout"));
        tap("Button_relinquish");
        shops++;
    }

    void take(int64_t location) {
        const int64_t kind = cellAt(location).gtype;
        enter(location);
        if (kind == gt_shop) return shop(location);
        if (kind == gt_hire) {
            tap("ListView_help_hero[0]/CheckBox_find");
            tap("Button_sure");
            return;
        }
        if (kind == gt_pool || kind == gt_resurrection) {
            if (tap("Button_sure").isOpen("UISureAgain")) agree();
            return;
        }
        tap("Button_challenge");
        if (closeResult())
            pickRelic();
        else
            heal();
    }

    void crossLayer() {
        for (int steps = 0; standing() != EXIT && steps < 40 && !HasFailure(); steps++) take(next());
        ASSERT_EQ(standing(), EXIT);
        const int64_t badges = held(8010);
        client.advance(.5);
        tap("Panel_over");
        dismiss("UIReward");
        EXPECT_GT(held(8010), badges);
    }

    int shops = 0;
};

TEST_F(Invasion, ABeatenRivalLeavesARelicAndAllOfItSurvivesALogin) {
    enter(3);
    tap("Button_form");
    fightAsEdited(client, FIGHT_TYPE_3002);
    ASSERT_TRUE(closeResult());
    pickRelic();
    EXPECT_EQ(standing(), 3);
    EXPECT_EQ(cellAt(2).status, gs_out);
    EXPECT_EQ(cellAt(4).status, gs_out) << "it does not touch the player's cell";
    EXPECT_EQ(cellAt(5).status, gs_select);
    EXPECT_EQ(client.text("Text_coin"), "70") << "64 badges, and a tenth more while the activity runs";

    client.logInAnew();
    enterHall();
    tap("Panel_Tran_3");
    EXPECT_EQ(standing(), 3);
    EXPECT_EQ(tap("Button_equip").widget("ListView_sys").cells(), 1);
    dismiss("UIChampionBag");
    tap("Button_hero");
    const std::vector<HeroPtr>& heroes = PlanewarCache->heroData;
    EXPECT_TRUE(std::any_of(heroes.begin(), heroes.end(), [](const HeroPtr& hero) { return isWounded(*hero); }));

    client.skip(PlanewarCache->resettime).advance(3);
    EXPECT_EQ(standing(), START);
}

TEST_F(Invasion, WhoTapsOnARivalInHasteBeginsNoBattle) {
    const Point tile = client.advance(.5).widget("Panel_lattice3/Panel_respond").centre();
    for (int taps = 0; taps < 4; taps++) {
        for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, {tile.x, tile.y - 56});
        client.advance(.35);
    }
    EXPECT_TRUE(client.isOpen("UIChampionFight")) << "whose 挑战 has come to lie under the finger";
}

TEST_F(Invasion, ABattleIsKeptForWhoLeavesTheMapBeforeItBegins) {
    enter(3);
    tap("Button_form");
    client.tap("Button_challenge").advance(.3);
    EXPECT_EQ(client.text("Text_coin"), "0") << "the gain would tell how the battle ends";
    g_closeDlgWithName("UIChampion");
    client.advance(1);
    EXPECT_FALSE(isSceneOpen(FIGHT_TYPE_3002));
    EXPECT_TRUE(FightCache->find(FIGHT_TYPE_3002));
    ASSERT_TRUE(resumeBattle(FIGHT_TYPE_3002, INVASION_LINEUP));
}

TEST_F(Invasion, WhileAChallengeIsPendingNoOtherCellOpens) {
    for (const bool inScene : {false, true}) {
        const int64_t cell = inScene ? next() : 3;
        enter(cell);
        if (inScene) tap("Button_form");
        client.answersAfter(3).tap("Button_challenge").advance(.5);
        enter(cell);
        EXPECT_FALSE(client.isOpen("UIChampionFight")) << "a second challenge would give the relic up";
        client.answersAfter(0).advance(3);
        ASSERT_TRUE(closeResult());
        EXPECT_TRUE(client.isOpen("UIChampionSelect"));
        pickRelic();
    }
}

TEST_F(Invasion, ThreeLayersLeadToTheEnd) {
    client.role().player.tower_process = HARD_FROM_FLOOR;
    enter(3);
    tap("CheckBox_jump");
    dismiss("UIChampionFight");
    crossLayer();
    client.answer(planewar::MSG_PLANEWAR_UPDATE_GRID_RESP{.grid = {cellAt(EXIT), cellAt(17)}});  // in any order
    client.advance(.6);
    tap("Panel_over");
    EXPECT_EQ(client.text("Text_title_name"), "第二层");
    crossLayer();
    EXPECT_EQ(shops, 1);
    tap("Panel_over");
    tap("Panel_difficulties/Button_sure");
    EXPECT_EQ(client.text("Text_title_name"), "第三层困难");
    crossLayer();
    dismiss("UIChampionOver");
    client.sent();
    EXPECT_EQ(tap("Panel_over").sent(), "");
    EXPECT_FALSE(PlanewarCache->reddotAdvChampion());
    const List hard = g_tab<TAB_AdvAchievement>(57)->u_Param;
    EXPECT_EQ(practice::featOf(*client.world().clients().at(0), practice::InvasionCleared, hard), 1);
}

TEST_F(Invasion, AHiredHeroCanStandInTheLineup) {
    take(2);
    client.sent();
    tap("Button_hero");
    const auto hired = std::find_if(PlanewarCache->heroData.begin(), PlanewarCache->heroData.end(),
                                    [](auto& hero) { return hero->lease; });
    ASSERT_NE(hired, PlanewarCache->heroData.end());
    lineup::Lineup line = g_player.lineups[INVASION_LINEUP];
    line.heroid = {0, (*hired)->id, 0, 0, 0, 0, 0, 0, 0};
    saveLineup(line);
    EXPECT_EQ(client.advance(.5).role().lineup(INVASION_LINEUP).heroid, line.heroid);
}
