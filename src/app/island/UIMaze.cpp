#include "app/island/maze_board.h"
#include "cache/ActivityCache.h"
#include "cache/FightCache.h"
#include "kit/amount.h"
#include "kit/attributes.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "proto/ranking.h"
#include "tables/attribute.h"
#include "tables/fight.h"
#include "tables/global_value.h"

using namespace maze;

// The maze: its board, and around it the run's heroes, supplies, goals and blessings.
class UIMaze : public HostScreen {
    static constexpr int64_t MAZE_RANK = 15;
    MazeState::Data& run = mazeData();
    MazeBoard board{*this};
    const int64_t resettime = run.resettime;  // of the run that is shown

    void onInit() override {
        _args.ignore("maze");
        wireControls();
        on([this](const MSG_MAZE_OPEN_RESP&) {
            if (isOver()) return;
            keepFighterChosen();
            drawUI();
        });
        on([this](const MSG_MAZE_SELECEHERO_RESP&) { drawParty(nodes["ListView_hero"]); });
        on([this](const MSG_MAZE_AUTOSELECTPOS_RESP&) { updateNum(); });
        on([this](const MSG_MAZE_USESUMMON_RESP&) { updateNum(); });
        addReddot(nodes["Button_raiding"], [] { return MazeCache->changeRot(); }, {.dx = -17, .dy = -17});
        countDownToReset(nodes["Text_reset"], 1348 /*重置倒计时：%s*/);
        keepFighterChosen();
        drawUI();
    }

    void onExit() override { board.showWon(); }

    void wireControls() {
        nodes["Button_hp"].onTap([this] {
            if (run.strongestAlive())
                openSupply(1);
            else
                g_showTipsById(1466 /*没有可以战斗的英雄了*/);
        });
        nodes["Button_kill"].onTap([this] {
            if (run.isCleared())
                g_showTipsById(1667 /*本层守卫已全部击败*/);
            else
                openSupply(2);
        });
        nodes["Button_fast_shop"].onTap([this] { summonMerchant(); });
        nodes["Button_shop"].onTap([] { g_openDlgWithName("UIMazeShop"); });
        for (const char* box : {"Button_reward", "Panel_reward_effect"}) nodes[box].onTap([this] { openReward(); });
        nodes["Button_raiding"].onTap([this] { raiding(); });
        nodes["Button_att_add"].onTap([this] { showAtt(); });
        nodes["Panel_buff"].onTap([this] { nodes["Panel_buff"].setVisible(false); });
        nodes["Button_rank_show"].onTap([this] { showRank(); });
        nodes["Button_tips"].onTap([] { g_openRule(20 /*迷宫*/); });
    }

    void update() override {
        if (isOver() && !isSceneOpen(FIGHT_TYPE_9000)) endRun();  // a battle that is being watched ends first
    }

    bool isOver() const { return resettime > 0 && (g_server_time >= resettime || run.herolist.empty()); }

    void midnightRefresh() override {
        if (g_server_time < run.resettime) reloadMaze();  // the new day brings new sweeps
    }

    void endRun() {
        g_showTipsById(2121 /*迷宫已重置*/);
        g_manager->leave(Leave::ForNewDay);
        close();
        g_openDlgWithName("UIIsland", DlgManager::_ui);
    }

    void keepFighterChosen() const {
        const MazeHero* const chosen = run.hero(run.selecthero);
        if (run.herolist.empty() || (chosen && healthOf(*chosen) > 0)) return;
        if (const MazeHero* next = chosen ? run.strongestAlive() : &run.herolist.front())
            send(MSG_MAZE_SELECEHERO_REQ{.id = next->id});
    }

    void drawUI() override {
        board.draw();
        drawParty(nodes["ListView_hero"]);
        updateNum();
    }

    void updateNum() {
        const Info& held = run.InterfaceData;
        nodes["Text_title"].setText(g_getStrById(1347 /*第%s层*/, {run.curlayer}));
        nodes["Text_hp_num"].setText(held.hppotion);
        nodes["Text_kill_num"].setText(held.exorcism);
        nodes["Text_fast_shop_num"].setText(held.summon);
        drawGoalBox();
        nodes["Button_raiding"].setVisible(MazeCache->offersSweep()).setBright(run.sweepsLeft() > 0);
        setRich(nodes["Text_raiding_num"].setVisible(MazeCache->offersSweep()),
                g_getStrById(1349 /*扫荡次数：%s/%s*/, {run.sweepsLeft(), globalValue(MAZE_SWEEPS)}));
    }

    void drawGoalBox() {
        const auto goal = run.nextGoal();
        const bool due = MazeCache->awardBoxRot();
        nodes["Button_reward"].setVisible(!due);
        nodes["Text_reward_num"].setText(goal ? progressText(run.InterfaceData.killnum, goal->Number)
                                              : g_getStrById(846 /*已领取*/));
        nodes["Panel_reward_effect"].setVisible(due).setDot(due, -12, -8);
        nodes["Panel_box_effect"].clear();
        if (due) loopEffect(nodes["Panel_box_effect"], 97, "box_1");
    }

    void openReward() {
        if (!MazeCache->awardBoxRot()) return showGoals();
        submit(MSG_MAZE_GETKILLREWARD_REQ{}, [this](const MSG_MAZE_GETKILLREWARD_RESP& answer) {
            g_award(answer.award);
            updateNum();
        });
    }

    void showGoals() const {
        int64_t most = 0;
        for (const TAB_LabyrinthGoal& goal : g_tabSrc<TAB_LabyrinthGoal>()) most = goal.Number;
        const Info& counters = run.InterfaceData;
        g_openDlgWithName("UIMazeReward", DlgManager::_window,
                          {{"index", counters.rewardindex}, {"killnum", std::min(counters.killnum, most)}});
    }

    static void openSupply(int type) { g_openDlgWithName("UIMazeHp", DlgManager::_border, {{"type", type}}); }

    void summonMerchant() const {
        if (run.InterfaceData.summon <= 0) return g_showTipsById(1484 /*没有召唤流动商人的机会*/);
        const auto arrived =
            [](const MSG_MAZE_USESUMMON_RESP& answer) {  // sent with g_submit: the shop opens wherever the player is
                g_openDlgWithName("UIMazeStore", DlgManager::_window,
                                  {{"goods", std::make_shared<std::vector<maze::Goods>>(answer.shoplist)}});
            };
        g_submit(MSG_MAZE_USESUMMON_REQ{}, arrived, {.toast = 1464 /*流动商人来了*/, .costs = true});
    }

    void raiding() {
        if (isMazeReloading()) return;
        if (run.sweepsLeft() <= 0) return g_showTipsById(1455 /*今日扫荡次数已用完*/);
        if (run.isCleared()) return g_showTipsById(1355 /*本层守卫已全部击败，不用…*/);
        confirm(g_getStrById(3282 /*确定扫荡本层的守卫吗？*/), [this] { submit(MSG_MAZE_AUTOCHENALL_REQ{}); },
                {.rich = true});
    }

    void showRank() {
        submit(ranking::MSG_RANKING_INFO_REQ{.rank = MAZE_RANK}, [](const ranking::MSG_RANKING_INFO_RESP& answer) {
            g_openDlgWithName("UIMazeRank", DlgManager::_window,
                              {{"loglist", std::make_shared<std::vector<ranking::Ranker>>(answer.ranker)}});
        });
    }

    static Attributes activityBonus() {
        if (!ActivityCache->getActAvailability(activities::MazeFestival, 1)) return {};
        const ActivityPtr activity = ActivityCache->getGmdataByPicidAndActid(activities::MazeFestival, 1);
        if (!activity || activity->parameters.size() < 2) return {};
        return {{activity->parameters[0], activity->parameters[1]}};
    }

    static void drawBuff(Node& row, const Attribute& buff) {
        const auto attribute = g_tab<TAB_Attribute>(buff.id);
        row["Image_42"].setPicture({"res/icon/UIAttribute/attribute_", attribute->Icon, ".png"});
        row["Text_buff_des"].setText({attribute->s_Describe, "+", attributeText(buff.id, buff.value)});
    }

    void showAtt() {
        Attributes collected;
        for (const int64_t id : run.bufflist)
            if (const auto buff = g_tab<TAB_LabyrinthBuff>(id))
                collected.push_back({buff->u_Attribute[0], buff->u_Attribute[1]});
        const Attributes bonus = activityBonus();
        nodes["ListView_buff"].setVisible(!collected.empty()).fill(total(collected), &drawBuff);
        nodes["ListView_buff_activity"].fill(bonus, &drawBuff);
        nodes["Panel_act_limit"].setVisible(!bonus.empty());
        nodes["Text_no_buff"].setVisible(collected.empty() && bonus.empty());
        nodes["Panel_buff"].setVisible(true);
    }
};
SCREEN(UIMaze)
