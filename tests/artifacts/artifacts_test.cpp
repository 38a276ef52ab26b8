#include "practice/rules/artifacts.h"

#include "battle/battle_table.h"
#include "cache/ArtifactCache.h"
#include "cache/HeroCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "heroes/growing.h"
#include "kit/goods.h"
#include "practice/fight.h"
#include "practice/rules/supreme.h"
#include "pretend.h"
#include "tables/common.h"
#include "tables/fight.h"
#include "tables/guide.h"

namespace {
constexpr int64_t SCROLL = 1010, STONE = 1011, DUST = 1012, POWDER = 1013, SEAL = 1024, SHARD = 1054;

class Artifacts : public Growing {
protected:
    explicit Artifacts(const char* edition = "") : Growing(edition) { client.role().player.lv = 30; }

    void own(int64_t count, Artifact each = {.lv = 1, .skilllv = 1}) {
        for (each.configid = 1; each.configid <= count; each.configid++) giveArtifact(client.session(), each);
    }

    void enter() {
        client.advance(.1).logInAnew().enterCity();
        tap({"Button_btn_func12"});
        client.sent();
        client.toasts();
    }

    void claim(int number) { tap({"Button_get_" + std::to_string(number)}); }

    void claimAll() {
        for (int number = 1; number <= 4; number++) {
            claim(number);
            EXPECT_EQ(client.isOpen("UIMagicActivate"), number == 4);
            if (number < 4) dismiss("UIReward");
        }
    }

    void doAllTasks() {
        practice::Role& role = client.role();
        role.player.levelid = 40;
        role.player.tower_process = 10;
        role.player.maxfightpower = 40000;
        role.add(practice::makeHero(11513, 5, 30));
        for (const TAB_ArtifactOpen& task : g_tabSrc<TAB_ArtifactOpen>()) role.did(task.Type, 3);
        client.advance(.1);
    }

    int sent(std::string_view request) {
        const std::string all = client.sent();
        int count = 0;
        for (size_t at = all.find(request); at != all.npos; at = all.find(request, at + 1)) count++;
        return count;
    }

    Node& model() { return *client.widget("UIMagic/Panel_model").children.at(0); }
    static Artifact owned(int64_t configid) { return orEmpty(ArtifactCache->find(configid)); }
    static int64_t power() { return HeroCache->getFightMaxHero()->fight; }
};

struct MarloArtifacts : Artifacts {
    MarloArtifacts() : Artifacts("marlo") {}
};
}  // namespace

TEST_F(Artifacts, TasksUnlockAllFiveAndLeadToTheShowcase) {
    enter();
    EXPECT_TRUE(model().grey() && !client.shows("Button_left"));
    EXPECT_EQ(client.text("ListView_task[3]/Text_task_content"), "进行1次高级召唤(0/1)");
    tap({"Panel_model"});
    dismiss("UITipsMagic");
    tap({"Button_go_4"});
    ASSERT_TRUE(client.isOpen("UICall"));
    tap({"Button_btn_func12"});

    doAllTasks();  // the open screen learns of it only by pushes
    EXPECT_TRUE(client.widget("Button_btn_func12").dot().on);
    const int64_t before = power();
    for (int64_t configid = 1; configid <= 5; configid++) {
        EXPECT_EQ(client.text("UIMagic/Text_magic_name"), g_tab<TAB_Artifact>(configid)->s_Name);
        claimAll();
        EXPECT_EQ(client.text("UIMagicActivate/Text_name"), g_tab<TAB_Artifact>(configid)->s_Name);
        tap({"UIMagicActivate/Button_close"});
        if (configid < 5) dismiss("UIReward");
    }
    EXPECT_FALSE(client.isOpen("UIReward"));
    tap({"UIGuide/Panel_touch_2"});
    EXPECT_TRUE(client.advance(1).isOpen("UIGuildTask"));
    tap({"Panel_magic_effect_5"});
    EXPECT_FALSE(client.isOpen("UIGuildTask"));
    client.open("UIMagicShow", {{"showguide", true}}).advance(.4);
    tap({"UIGuide/Panel_touch_2"});
    ASSERT_TRUE(client.isOpen("UIGuildTask"));
    tap({"UIMagicShow/Button_back"});
    EXPECT_FALSE(client.isOpen("UIGuildTask"));
    tap({"Button_model_show", "Panel_magic_effect_2"});
    EXPECT_TRUE(!client.isOpen("UIMagicShow") && client.shows("Panel_culture"));
    EXPECT_EQ(client.text("UIMagic/Text_magic_name"), "赤焰盏+1");
    EXPECT_GT(power(), before);
    client.logInAnew();
    EXPECT_EQ(ArtifactCache->count(), 5);
}

TEST_F(Artifacts, PagingStopsAtTheNextOneAndCelebratesNoOldOne) {
    own(2);
    doAllTasks();
    enter();
    claim(1);
    dismiss("UIReward");
    tap({"Button_right"});
    EXPECT_EQ(client.text("Text_magic_name"), "紫晶盏+1");
    send(artifact::MSG_ARTIFACT_LIST_REQ{});
    EXPECT_FALSE(client.advance(.1).isOpen("UIMagicActivate"));
    tap({"Button_model_show", "Panel_magic_effect_4"});
    EXPECT_EQ(client.toasts(), g_getStrById(1525 /*尚未解锁*/));
    tap({"Panel_magic_effect_3"});
    EXPECT_EQ(client.text("Text_progress_num"), "1/4");
}

TEST_F(Artifacts, UnderTheStrongGuideOnlyTheSecondTaskLeadsOn) {
    client.role().player.lv = 4;
    enter();
    Pretended guide("UIGuildTask");
    constexpr int64_t STEP = 1003;
    static constexpr std::string_view NAMES[] = {"UIMagic", "Button_go_2"};
    static const List widget[] = {List::count(2), List::at(List::Text, &NAMES[0]), List::at(List::Text, &NAMES[1])};
    TAB_Guide& step = const_cast<TAB_Guide&>(*g_tab<TAB_Guide>(STEP));  // for this test it points at the button
    const List before = std::exchange(step.u_ExecuteScript, List::at(List::Items, widget));
    g_learn_id = STEP;
    g_player.lv = 1;
    g_openDlgWithName("UIGuildTask", DlgManager::_study);
    EXPECT_FALSE(client.tap("Button_go_1").isOpen("UIHook"));
    EXPECT_TRUE(client.tap("Button_go_2").isOpen("UIHook"));
    EXPECT_EQ(g_learn_id, STEP + 1);
    g_learn_id = 0;
    step.u_ExecuteScript = before;
}

TEST_F(Artifacts, OneClickFeedsUntilSomethingEndsIt) {
    own(5);
    give({{DUST, 8}, {GOLD, 1000000}});
    enter();
    const int64_t gold = held(GOLD);
    tap({"Button_use_lv_up"});
    EXPECT_TRUE(held(DUST) == 6 && held(GOLD) == gold - 3900 && owned(5).exp >= 8);
    EXPECT_EQ(client.text("ListView_magic_all_ob[0]/Text_magic_att"), std::to_string(476 + owned(5).att.at(0).value));
    client.tap("Button_one_click_lvup").advance(2);
    EXPECT_EQ(sent("UP_LV_REQ"), 4);
    g_manager->cleanUp(DlgManager::_window);  // the offer of more dust
    EXPECT_TRUE(client.advance(.1).shows("Button_one_click_lvup"));

    give({{DUST, 100}});
    client.tap("Button_one_click_lvup").advance(3);
    EXPECT_EQ(owned(5).lv, 2);
    EXPECT_EQ(owned(5).exp, 0);
    EXPECT_EQ(client.text("UIMagicLevelUp/ListView_att[0]/Text_att_next"), "1427");
    dismiss("UIMagicLevelUp");

    client.sent();
    client.tap("Button_one_click_lvup").advance(.1).tap("Button_left").advance(2);
    EXPECT_EQ(sent("UP_LV_REQ"), 1);
    client.tap("Button_one_click_lvup").advance(.1).tap("Button_skill").advance(2);
    EXPECT_EQ(sent("UP_LV_REQ"), 1) << "goes on behind another page";
    EXPECT_TRUE(client.shows("Panel_skill_lv"));
    tap({"Button_level_up"});
    client.world().answer(artifact::MSG_ARTIFACT_UP_LV_RESP{.returncode = 1019});
    EXPECT_FALSE(client.tap("Button_one_click_lvup").advance(2).shows("Button_stop"));
    EXPECT_EQ(sent("UP_LV_REQ"), 1);
}

TEST_F(Artifacts, SkillRefinementAndSealsRiseAsFarAsTheLevelAllows) {
    own(5, {.lv = 2, .skilllv = 1});
    giveArtifact(client.session(), {.configid = 5, .lv = 4, .skilllv = 1, .refinelv = 11, .sealcount = 19});
    give({{SCROLL, 100}, {STONE, 3}, {POWDER, 9}, {SEAL, 20}, {GOLD, 1000000}});
    enter();
    const int64_t before = power();
    tap({"Button_skill", "Button_skill_lv_up"});
    EXPECT_TRUE(owned(5).skilllv == 2 && held(SCROLL) == 90);
    EXPECT_EQ(client.text("Text_no_lv_up"), g_getStrById(568 /*神器%s级后可继续提升技能*/, {6}));
    tap({"Button_refine", "Button_refine_lv_up"});
    EXPECT_EQ(client.text("Text_magic_name"), "月弦盏+4【精炼+12】");
    EXPECT_EQ(client.text("Text_notice"), g_getStrById(1664 /*神器%s级后可继续精炼*/, {5}));
    EXPECT_TRUE(held(STONE) == 0 && held(POWDER) == 0 && power() > before);

    tap({"Button_seal", "Button_add"});
    EXPECT_EQ(client.text("Text_number"), "6");
    tap({"Button_use"});
    client.toasts();
    tap({"Button_max"});
    EXPECT_EQ(client.toasts(), g_getStrById(1913 /*已达到当前等级的使用上限*/));
    dismiss("UIMagicSeal");
    tap({"Button_left", "Button_seal"});
    EXPECT_EQ(client.toasts(), g_getStrById(1900 /*神器达到3级后开启圣印*/));
    client.logInAnew();
    EXPECT_TRUE(owned(5).sealcount == 25 && held(SEAL) == 14);
}

TEST_F(Artifacts, TheTopOfEachTrackOffersNothing) {
    own(5, {.lv = 70, .skilllv = 16, .refinelv = 210});
    enter();
    EXPECT_EQ(client.text("Text_magic_all_num"), g_getStrById(1454 /*已达到最高等级*/));
    for (const auto& [tab, button] : {std::pair("Button_skill", "Button_skill_lv_up"),
                                      {"Button_refine", "Button_refine_lv_up"},
                                      {"Button_level_up", "Button_use_lv_up"}})
        EXPECT_TRUE(client.tap(tab).shows("Text_max") && !client.shows(button)) << tab;
}

TEST_F(Artifacts, ASkinIsSmeltedForActivatedRaisedWornAndMoved) {
    own(5);
    give({{1055, 1}, {1535, 240}});
    enter();
    tap({"Button_magically", "Button_get_activate"});
    EXPECT_EQ(client.toasts(), g_getStrById(2176 /*材料不足，无法激活*/));
    tap({"Button_fuse", "Button_fast_to"});
    EXPECT_EQ(sent("SMELT_REQ"), 0);
    tap({"Button_fast_get", "Button_fast_to"});
    EXPECT_TRUE(held(SHARD) == 7200 && held(1055) == 1);
    dismiss("UIReward");
    dismiss("UIMagicSmelt");

    tap({"UIMagicMagically/Button_right", "Button_fuse"});
    dismiss("UIMagicSmelt");
    EXPECT_TRUE(client.widget("UIMagicMagically/Button_left").dot().on);
    tap({"Button_get_activate"});
    EXPECT_EQ(client.text("UIMagicActivate/Text_name"), "星河");
    dismiss("UIMagicActivate");
    tap({"UIMagicMagically/Button_magically", "Button_click_lvup"});
    EXPECT_TRUE(owned(5).skinid == 14 && held(SHARD) == 200);
    EXPECT_EQ(client.text("Text_now_level"), "2级");
    dismiss("UIMagicMagically");
    EXPECT_EQ(model().name, "60007 animation_1");

    tap({"Button_left", "Button_magically", "UIMagicMagically/Button_magically"});
    EXPECT_EQ(owned(4).skinid, 0);
    tap({"UISureAgain/Button_Sure"});
    client.logInAnew();
    EXPECT_TRUE(owned(4).skinid == 14 && owned(5).skinid == 0);
    tryBuy({{.itemId = 1534}}, {});  // the same skin for seven days
    EXPECT_EQ(client.toasts(), "已拥有");
}

TEST_F(Artifacts, ATimedSkinEndsAfterSevenDays) {
    own(5);
    enter();
    const int64_t plain = power();
    give({{1526, 1}});
    tap({"Button_magically", "UIMagicMagically/Button_magically", "Button_click_lvup"});
    EXPECT_TRUE(client.shows("Button_get_activate") && owned(5).skinid == 1 && power() > plain);
    dismiss("UIMagicMagically");
    client.skip(167 * 3600).advance(1.2);
    EXPECT_EQ(owned(5).skinid, 1);
    client.skip(3600).advance(1.2);
    EXPECT_TRUE(owned(5).skinid == 0 && ArtifactCache->callyData.empty() && power() == plain);
}

TEST_F(Artifacts, TasksEarnASkinWhereTheTableListsIt) {
    int64_t& listed = const_cast<TAB_ArtifactTrans&>(*g_tab<TAB_ArtifactTrans>(7)).Ifhide;
    listed = 1;
    own(5);
    client.role().player.lv = 70;
    practice::supreme(client.session()).best = 18;
    for (const TAB_ArtifactTaskAct& task : g_tabSrc<TAB_ArtifactTaskAct>()) {
        client.role().did(task.Type, task.Progress);
        client.role().add(practice::makeHero(11513, 10));
    }
    enter();
    EXPECT_EQ(ArtifactCache->reddotGettask(), 7);
    tap({"Button_magically"});
    for (int number = 1; number <= 4; number++) {
        claim(number);
        dismiss("UIReward");
    }
    EXPECT_EQ(client.text("Text_magic_time"), g_getStrById(1920 /*永久*/));
    listed = 0;
}

TEST_F(MarloArtifacts, OnlyItsCrossClosesTheSkins) {
    own(5);
    give({{1526, 1}});
    enter();
    tap({"Button_magically"});
    ASSERT_TRUE(client.shows("Panel_level_up"));
    client.tap("UIMagicMagically/Panel_touch").advance(.4);
    EXPECT_TRUE(client.isOpen("UIMagicMagically"));
    tap({"Button_back_activate"});
    EXPECT_FALSE(client.isOpen("UIMagicMagically"));
}

TEST_F(Artifacts, ARefusedSkinListClosesTheScreen) {
    own(5);
    enter();
    client.world().answer(artifact::MSG_ARTIFACT_SKIN_LIST_RESP{.returncode = 1019});
    tap({"Button_magically"});
    EXPECT_FALSE(client.isOpen("UIMagicMagically"));
}

TEST_F(Artifacts, OneThatIsPutOnBeforeAFightIsSavedAndFights) {
    own(2, {.lv = 3, .skilllv = 5});
    client.role().setLineup({.lineuptype = MAIN_LINEUP, .formationid = 1, .heroid = {0, client.role().heroes[0].id}});
    give({{SEAL, 1}});
    enter();
    EXPECT_FALSE(ArtifactCache->reddotArtSeal());
    openScene({{"_type", FIGHT_TYPE_1001}, {"line_type", MAIN_LINEUP}});
    EXPECT_TRUE(client.advance(1).widget("Panel_artifact_my").dot().on);
    tap({"Panel_artifact_my", "Button_equip_2"});
    EXPECT_FALSE(client.isOpen("UIMagicChange") || client.shows("Image_add_artfact"));
    client.logInAnew();
    EXPECT_TRUE(g_player.lineups[MAIN_LINEUP].weaponid == 2 && ArtifactCache->reddotArtSeal());
    const battle::WarriorInfo beside = practice::ownSide(client.session()).fighters.back().warrior;
    EXPECT_TRUE(beside.wtype == artifactType && beside.configid == 2 && beside.level == 3);
    EXPECT_EQ(beside.skill, std::vector<int64_t>{6000205});
}

TEST_F(Artifacts, OneThatIsPutOnFightsAlsoWhereTheAnswerIsLate) {
    own(1);
    client.role().setLineup({.lineuptype = MAIN_LINEUP, .formationid = 1, .heroid = {0, client.role().heroes[0].id}});
    enter();
    openScene({{"_type", FIGHT_TYPE_1001}, {"line_type", MAIN_LINEUP}});
    client.advance(1).tap("Panel_artifact_my").advance(.4);
    const auto line = std::exchange(onSend, nullptr);
    client.tap("Button_equip_1");
    onSend = line;
    const std::string sent = client.advance(.4).tap("Button_challenge").sent();
    EXPECT_NE(sent.find("CHAPTER_CHALLENGE"), sent.npos);
    EXPECT_TRUE(sent.find("LINEUP_SAVE") == sent.npos || sent.find("weaponid: 1") != sent.npos) << sent;
}

TEST_F(Artifacts, TheAllHeroArenaLendsEachToOneTeam) {
    client.openSample("UIMagicChange").advance(.4).sent();
    EXPECT_EQ(client.widget("ListView_magic").cells(), 5);
    EXPECT_TRUE(client.shows("ListView_magic[2]/Image_line_num") && !client.shows("Button_equip_3"));
    EXPECT_TRUE(client.tap("ListView_magic[0]/Button_unloads").shows("Button_equip_1"));
    EXPECT_EQ(client.sent(), "");
}

TEST_F(MarloArtifacts, PageAndTrainingStayOnTheSameArtifact) {
    own(5);
    client.role().setLineup({.lineuptype = MAIN_LINEUP, .formationid = 1, .weaponid = 3});
    give({{DUST, 100}, {GOLD, 100000}});
    enter();
    EXPECT_NEAR(client.widget("PageView_magic_pet").scrolled(), 50, 1);
    client.drag("Panel_move", -19).drag("Panel_move", -60).advance(.4);
    EXPECT_NEAR(client.widget("PageView_magic_pet").scrolled(), 75, 1);
    tap({"Button_use_lv_up", "Button_right"});
    EXPECT_TRUE(owned(4).exp > 0 && !client.shows("Button_right"));
    EXPECT_EQ(client.text("Text_magic_all_num"), "0/69");
    tap({"PageView_magic_pet[4]/Button_look"});
    EXPECT_EQ(client.text("Text_equip_name"), "月弦盏" + g_getStrById(2173 /*（最高等级预览）*/));
}
