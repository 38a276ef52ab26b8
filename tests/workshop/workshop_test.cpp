#include "cache/ItemCache.h"
#include "cache/player.h"
#include "keeping.h"
#include "tables/equip.h"
#include "tables/global_value.h"

namespace {
constexpr int64_t SWORD = 1400101, RUNE = 1401111, FINE_RUNE = 1401112, TOP_RUNE = 1401113, OTHER_RUNE = 1401121;

class Forge : public Keeping {
protected:
    void openPage(int page) {
        g_openDlgWithName("UIEquip", DlgManager::_ui, Value::list({page}));
        client.advance(.4);
    }

    void forge(const char* button) { client.tap(button).advance(3); }
};

TEST_F(Forge, ComposesEquipmentAndLogsIt) {
    give({{SWORD, 12}});
    const int64_t gold = held(GOLD);
    tap({"Button_equip"});
    EXPECT_EQ(client.text("Text_compos_num"), "4");
    EXPECT_TRUE(client.widget("Button_equip_1").dot().on);
    tap({"Button_minus", "Button_minus", "Button_minus"});
    client.tap("Button_compose").advance(0);
    EXPECT_TRUE(client.shows("Panel_busy"));
    client.advance(3);
    dismiss("UIReward");
    EXPECT_EQ(held(SWORD + 1), 1);

    client.skip(5);
    tap({"Button_onebond", "Button_Sure"});
    dismiss("UIReward");
    EXPECT_EQ(std::tuple(held(SWORD), held(SWORD + 1), held(SWORD + 2)), std::tuple(0, 1, 1));
    EXPECT_EQ(held(GOLD), gold - 4 * 1056 - 2323);
    tap({"Button_compose"});
    EXPECT_TRUE(told(812 /*没有可合成的装备*/));
    tap({"Button_onebond"});
    EXPECT_TRUE(told(1887 /*没有可合成的装备*/));

    client.logInAnew().open("UIEquipRecord").advance(.4);
    EXPECT_EQ(client.widget("ListView_equip_show").cells(), 2);
    EXPECT_EQ(client.text("ListView_equip_show[1]/Text_cost_num"), "1,056");
}

TEST_F(Forge, TheChosenPieceStaysChosen) {
    give({{SWORD, 12}, {SWORD + 1, 12}});
    openPage(1);
    tap({"ListView_equip[1]", "Button_minus"});
    forge("Button_compose");
    dismiss("UIReward");
    forge("Button_compose");
    EXPECT_EQ(std::tuple(held(SWORD), held(SWORD + 2)), std::tuple(12, 4));
}

TEST_F(Forge, ARefusalFreesTheWorkshop) {
    give({{SWORD, 3}});
    openPage(1);
    client.tap("Button_compose").role().pay({{SWORD, 1}});
    client.advance(3);
    EXPECT_FALSE(client.shows("Panel_busy"));
    EXPECT_EQ(client.text("Text_shards_num"), "2/3");
}

TEST_F(Forge, ComposesRunesOfOneKindAndSmelts) {
    give({{OTHER_RUNE, 2}, {RUNE, 3}, {FINE_RUNE, 6}});
    client.role().player.smelt = 900;
    openPage(2);
    EXPECT_EQ(client.text("Text_rune_compos_num"), "5");
    tap({"Button_rune_compose"});
    tap({"Panel_rune_1"});
    EXPECT_EQ(client.text("Text_47"), text(105 /*已选择：*/) + "5/5");
    tap({"ListView_goods[0]/Image_select_rune_bg"});
    EXPECT_TRUE(told(363 /*请选择相同的印记*/));
    tap({"ListView_goods[10]/Image_select_rune_bg"});
    EXPECT_TRUE(told(272 /*已选满*/));
    tap({"Button_get"});
    forge("Button_oneclick");
    dismiss("UIReward");
    EXPECT_EQ(std::pair(held(FINE_RUNE), held(TOP_RUNE)), std::pair(int64_t(1), int64_t(1)));

    EXPECT_TRUE(client.widget("Button_runes").dot().on);
    tap({"Button_melting", "Button_Sure"});
    dismiss("UIReward");
    EXPECT_EQ(held(1401104), 1);
    EXPECT_EQ(client.text("Text_melting_num"), "0");
    EXPECT_FALSE(client.widget("Button_runes").dot().on);

    tap({"Button_rune_compose"});  // he no longer has five runes of any kind
    EXPECT_EQ(client.text("Text_success"), text(347 /*成功率：*/) + "60%");
    toasts();
    tap({"Button_oneclick"});
    forge("Button_Sure");
    const bool succeeded = held(FINE_RUNE) == 2;
    EXPECT_EQ(told(462 /*合成失败*/), !succeeded);
    EXPECT_EQ(held(RUNE), succeeded ? 0 : 1);
    EXPECT_EQ(held(OTHER_RUNE), 2);
}

TEST_F(Forge, RecastsKeepsAndChoosesASkill) {
    const int64_t id = piece(TOP_RUNE)->id;
    const auto rune = [id] { return *ItemCache->getItemInfo(id); };
    client.role().player.recast_count = {0, 0, 0, 0, 19};
    openBag(4);
    tap({"ListView_equip[0]", "Button_recast"});
    EXPECT_FALSE(client.shows("Button_save"));
    tap({"Button_recast_start"});
    EXPECT_FALSE(client.shows("Button_recast_start"));

    client.logInAnew().open("UIRuneRecast", {{"data", ItemCache->getItemInfo(id)}}).advance(.4);
    const std::vector<int64_t> pending = rune().ready_skill;
    tap({"Button_save"});
    EXPECT_EQ(rune().skill, pending);

    tap({"CheckBox_luck", "Button_up", "ListView_skill[1]/Button_Sure"});
    const int64_t chosen = g_tab<TAB_RuneRecast>(5)->u_Chose1[1];
    const item::Item rolled = rune();
    EXPECT_EQ(std::count(rolled.ready_skill.begin(), rolled.ready_skill.end(), chosen), 1);
    EXPECT_EQ(client.text("Text_luck_num"), "0/20");
    const int64_t diamonds = held(DIAMONDS);
    tap({"Button_recast_start"});  // the box is still ticked
    EXPECT_EQ(held(DIAMONDS), diamonds - 100);
}

TEST_F(Forge, RefinesARuneInThreeSteps) {
    const ItemPtr rune = piece(TOP_RUNE);
    const int64_t skill = rune->skill[0];
    const auto score = [&rune] { return rune->score; };
    int64_t before = score();
    EXPECT_GT(before, 0);
    openPage(2);
    tap({"Button_go_rune", "Button_wash"});
    EXPECT_TRUE(told(2944 /*请先选择印记*/));
    tap({"Button_bg", "ListView_goods[0]/Image_select_rune_bg", "Button_get", "Button_wash", "Button_Sure"});
    EXPECT_NE(client.text("Text_now"), client.text("Text_after"));
    dismiss("UIEquipRuneWin");
    tap({"Button_wash"});
    EXPECT_NE(client.text("Text_new"), "");
    EXPECT_GT(score(), std::exchange(before, score()));
    dismiss("UIEquipRuneWin");
    EXPECT_NEAR(client.widget("LoadingBar_energy").percent(), 66.7, .1);
    tap({"Button_wash"});
    dismiss("UIEquipRuneWin");
    EXPECT_EQ(rune->configid, globalValue(REFINED_RUNE));
    EXPECT_EQ(rune->prop.size(), 3u);
    EXPECT_EQ(rune->skill[0], skill + 1);
    EXPECT_GT(score(), before);
    EXPECT_TRUE(client.shows("Image_add"));
    tap({"Button_bg"});
    EXPECT_TRUE(client.shows("Image_no_list"));
}

TEST_F(Forge, MakesATreasureWithTheLockedAttribute) {
    constexpr int64_t TREASURE = 101211, NEXT = 101221;
    give({{1050, 100}, {1051, 200}});
    openPage(3);
    tap({"Button_add_once"});
    EXPECT_TRUE(told(2742 /*没有可合成的宝具*/));
    const item::Prop kept = piece(TREASURE)->prop[0];
    const int64_t washed = piece(TREASURE)->id;
    piece(TREASURE);
    piece(TREASURE);
    client.role().ownItem(washed).washcount = 4;
    client.role().changed(client.role().ownItem(washed));
    client.advance(.1);

    tap({"Button_add_once", "Button_make_new"});
    EXPECT_TRUE(told(2646 /*请选择要保留的属性*/));
    tap({"ListView_tre_data[0]", "Button_make_new"});
    EXPECT_FALSE(client.isOpen("UIReward"));
    tap({"Button_btn_func6"});  // he leaves while the effect plays
    EXPECT_FALSE(client.isOpen("UIEquip"));
    dismiss("UIReward");
    EXPECT_EQ(idsOf(itemsWhere([](const ItemPtr& one) { return one->configid == TREASURE; })), std::vector{washed});
    const item::Item made = orEmpty(ItemCache->getItemInfoByConfigid(NEXT).get());
    ASSERT_EQ(made.prop.size(), 1u);
    EXPECT_EQ(std::pair(made.prop[0].id, made.prop[0].value), std::pair(kept.id, kept.value));
}
}  // namespace
