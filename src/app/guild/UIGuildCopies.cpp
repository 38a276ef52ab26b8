#include <cmath>

#include "app/guild/guild_widgets.h"
#include "app/guild/rally.h"
#include "cache/FightCache.h"
#include "cache/fight.h"
#include "kit/camp_strip.h"
#include "kit/countdown.h"
#include "kit/most_of_drop.h"
#include "kit/popups.h"
#include "kit/rank_list.h"
#include "kit/rewards.h"
#include "kit/stand.h"
#include "tables/attribute.h"
#include "tables/common.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/hero.h"
#include "tables/monster.h"
#include "tables/player.h"

using namespace faction;

// The guild's chain of bosses: the chosen stage with its health, rewards and best damage, and the ways to fight it.
class UIGuildCopies : public UIBase {
    static constexpr int64_t BONUS = 2;
    static constexpr RuleId RULE = 2 /*公会副本*/;
    const int64_t stages = int64_t(g_tabSrc<TAB_GuildLevel>().size());
    int64_t selectLevel = 0, bossShown = 0;
    std::optional<MSG_FACTION_LEVEL_LIST_RESP>
        levelListResp;  // counts and bonus are read from myGuild(), which is kept up to date

    static int64_t currentStage() { return std::max<int64_t>(myGuild().curLevel, 1); }
    static const TAB_Monster& bossOf(const TAB_GuildLevel& stage) { return *g_tab<TAB_Monster>(stage.u_Monster[0][0]); }

    void onInit() override {
        seedLineup(GUILD_COPY_LINEUP);
        nodes["Button_tips"].onTap([] { g_openRule(RULE); });
        nodes["Button_gather"].onTap([this] { offerRally(); });
        nodes["Button_rewards"].onTap([this] { giveWayTo("UIGuildCopiesReward", {{"levelid", selectLevel}}); });
        onceAnswered("Text_look_hurt", &UIGuildCopies::openRanking);
        onceAnswered("Button_activate", &UIGuildCopies::offerBonus);
        onceAnswered("Button_challenge", &UIGuildCopies::challenge);
        onceAnswered("Button_raiding", &UIGuildCopies::offerSweep);
        onceAnswered("Button_add_num", &UIGuildCopies::addChallenge);
        on([this](const MSG_FACTION_LEVEL_LIST_RESP& answer) {
            levelListResp = answer;
            drawUI();
        });
        on([this](const MSG_FACTION_LEVEL_UPDATE_RESP& push) {
            if (!levelListResp) return;
            levelListResp->curhp = push.curhp;
            levelListResp->maxhp = push.maxhp;
            selectCurrent();
        });
        drawOn<MSG_FACTION_BUY_LEVEL_RESP, MSG_FACTION_LEVEL_BUY_RESP, MSG_FACTION_LEVELAUTO_RESP>();
        selectCurrent();
    }

    void onceAnswered(const char* button, void (UIGuildCopies::*act)()) {
        nodes[button].onTap([this, act] {
            if (levelListResp) (this->*act)();
        });
    }

    void closeUI() override {
        close();
        g_openDlgWithName(myGuild().id ? "UIGuildHall" : "UIGuildCreate", DlgManager::_ui);
    }

    void giveWayTo(const char* popup, const Value& args) {
        g_openDlgWithName(popup, DlgManager::_window, args);
        close();
    }

    void midnightRefresh() override { askForStage(); }
    void askForStage() { submit(MSG_FACTION_LEVEL_LIST_REQ{.levelid = {selectLevel}}); }

    void select(int64_t stage) {
        if (stage > currentStage()) return g_showTipsById(1031 /*请先通关前面的关卡*/);
        selectLevel = stage;
        askForStage();
        drawUI();
    }

    void selectCurrent() {
        constexpr int64_t IN_VIEW = 5;
        select(std::min(currentStage(), stages));
        const int64_t before = std::max<int64_t>(selectLevel - 3, 0);  // keeps the chosen head in the middle
        nodes["ListView_monster"].scrollTo(std::clamp(percentOf(before, stages - IN_VIEW), 0., 100.));
    }

    // --- drawing ---
    void drawUI() override {
        nodes["ListView_monster"].fillCells(size_t(stages),
                                            [this](Node& cell, int index) { drawHead(cell, index + 1); });
        drawBoss(*g_tab<TAB_GuildLevel>(selectLevel));
        drawBestDamage();
        drawBonus();
        const bool current = selectLevel == currentStage();
        nodes["Button_challenge"].setGrey(!current);
        nodes["Button_raiding"].setGrey(!current || !levelListResp || levelListResp->hurt <= 0);
        nodes["Text_buy_num"].setText(myGuild().count);
        nodes["Text_last_buy_num"].setText(myGuild().buycount);
    }

    void drawHead(Node& cell, int64_t stage) {
        const TAB_GuildLevel& row = *g_tab<TAB_GuildLevel>(stage);
        const bool locked = stage > currentStage();
        cell["Image_monster_hero"]
            .setPicture({"res/icon/HeroHead/herohead_", bossOf(row).Icon, ".png"})
            .setGrey(locked);
        cell["Text_monster_chapter"].setText(row.s_Name);
        cell["Image_over"].setVisible(stage < currentStage());
        cell["Image_lock"].setVisible(locked);
        cell["Image_select"].setVisible(stage == selectLevel);
        cell.onTap([this, stage] { select(stage); });
    }

    int64_t percent() const {
        if (selectLevel < currentStage()) return 0;
        if (!levelListResp) return 100;
        return int64_t(std::clamp(std::ceil(percentOf(levelListResp->curhp, levelListResp->maxhp)), 0., 100.));
    }

    void drawBoss(const TAB_GuildLevel& stage) {
        nodes["LoadingBar_hp"].setVisible(bool(levelListResp)).setPercent(double(percent()));
        nodes["Text_69"].setText(levelListResp ? Words{percent(), "%"} : "");
        nodes["Image_kill_over"].setVisible(percent() == 0);
        if (std::exchange(bossShown, stage.id) == stage.id) return;
        const auto hero = g_tab<TAB_Hero>(stage.u_HeroId[0]);
        nodes["Text_chapter"].setText(stage.s_Name);
        nodes["Text_boss_name"].setText(hero->s_Name);
        nodes["Image_type"].setPicture(professionMark(hero->HeroType));
        standBody(nodes["Panel_hero"], bossOf(stage).RoleShapesID, .5f);
        showRewards(nodes["ListView_hurt_reward"], mostOfDrop(stage.u_Drop[0]));
        showRewards(nodes["ListView_kill_reward"], mostOfDrop(stage.u_Drop[1]));
    }

    std::vector<LevelLog> damageEntries() const {  // highest first
        const auto stage = GuildCache->levelLog.find(selectLevel);
        if (stage == GuildCache->levelLog.end()) return {};
        std::vector<LevelLog> entries = stage->second.loglist;
        std::stable_sort(entries.begin(), entries.end(), g_sort_table_max(&LevelLog::hurtsum));
        return entries;
    }

    void drawBestDamage() {
        std::vector<LevelLog> best = damageEntries();
        best.resize(std::min<size_t>(best.size(), 3));
        nodes["Text_no"].setVisible(best.empty() && GuildCache->levelLog.count(selectLevel));
        nodes["ListView_hurt_rank"].fill(best, [](Node& row, const LevelLog& entry, int index) {
            drawPlace(row, index + 1);
            row["Text_player_name"].setText(entry.name);
            row["Text_hurt_num"].setText({"[", g_getBigNumString(entry.hurtsum), g_getStrById(525 /*伤害*/), "]"});
        });
    }

    void openRanking() {
        if (damageEntries().empty() && isPending<MSG_FACTION_LEVEL_LIST_REQ>()) return;
        giveWayTo("UIGuildCopiesRank", {{"loglist", std::make_shared<std::vector<LevelLog>>(damageEntries())}});
    }

    // --- the attack bonus and the rally call ---
    static Words bonusOf(int64_t purchases) {
        return {purchases * int64_t(g_tab<TAB_ExtraAttributes>(BONUS)->u_AddAtt[0][1]) / 100, "%"};
    }

    static bool isBonusFull() { return myGuild().addcount >= globalValue(GUILD_COPY_BONUS_CAP); }

    void drawBonus() {
        nodes["Text_buff_des"].setText(g_getStrById(520 /*攻击提升：%s*/, {bonusOf(myGuild().addcount)}));
        nodes["Button_activate"].setBright(!isBonusFull());
        Node& time = nodes["Text_end_time"].setVisible(myGuild().endtime > g_server_time);
        const auto ended = [this] {
            drawUI();
            askForStage();
        };
        if (time.visible()) countdown(time, myGuild().endtime, {.text = 674 /*剩余时间：%s*/, .ended = ended});
    }

    void offerBonus() {
        if (isBonusFull()) return g_showTipsById(1092 /*增益已达到上限*/);
        const auto buy = [this] { submit(MSG_FACTION_LEVEL_BUY_REQ{}, {.costs = true}); };
        confirm(g_getStrById(531 /*是否花费%s%s，将全公会成员…*/,
                             {DIAMONDS, globalValue(GUILD_COPY_BONUS_PRICE), bonusOf(myGuild().addcount + 1)}),
                buy, {.rich = true});
    }

    void offerRally() {
        if (myGuild().authority <= GuildMember) return g_showTipsById(493 /*只有会长和副会长可以操作*/);
        if (!mayRally()) return g_showTipsById(2235 /*集结令刚刚发出，请稍后再…*/);
        confirm(g_getStrById(530 /*确定向公会成员发出集结令…*/), rally, {.rich = true});
    }

    // --- challenges ---
    static int64_t price() { return purchasePrice(GUILD_COPY_PRICES, 0); }

    // Checks the purchase after the player has confirmed it. `then` runs without waiting for the answer.
    void offerChallenge(const std::string& offer, Fn then) {
        if (myGuild().buycount <= 0) return g_showTipsById(2034 /*今日次数已全部用完*/);
        const auto buy = [then] {
            if (myGuild().buycount <= 0) return g_openTips({g_getStrById(526 /*剩余购买次数：*/), "0"});
            if (g_player.diamond < price()) return g_showTipsById(312 /*%s不足*/, {g_tab<TAB_Item>(DIAMONDS)->s_Name});
            if (g_submit(MSG_FACTION_BUY_LEVEL_REQ{.count = 1}, {.costs = true}) && then) then();
        };
        confirm(offer, buy, {.rich = true});
    }

    void addChallenge() {
        if (myGuild().count > 0) return g_showTipsById(541 /*还有挑战次数，不需要购买*/);
        offerChallenge(g_getStrById(543 /*是否花费%s%s，购买%s次挑战…*/, {DIAMONDS, price(), 1}), nullptr);
    }

    void challenge() {
        if (selectLevel != currentStage())
            return g_openTips({"只能", g_getStrById(98 /*挑战*/), g_getStrById(157 /*当前*/), "关卡"});
        if (myGuild().count > 0 || FightCache->find(FIGHT_TYPE_4000)) return enterBattle();
        offerChallenge(g_getStrById(2032 /*次数不足，是否花费%s%s购买…*/, {DIAMONDS, price(), 1}),
                       [this] { enterBattle(); });
    }

    void enterBattle() {
        openScene({{"_type", FIGHT_TYPE_4000},
                   {"line_type", GUILD_COPY_LINEUP},
                   {"leveleid", currentStage()},
                   {"uifrom", name()},
                   {"uifromZOrder", int(DlgManager::_ui)},
                   {"percent", percent()}});
        close();
    }

    void offerSweep() {
        if (selectLevel != currentStage()) return g_showTipsById(386 /*现在不能挑战这一关*/);
        if (myGuild().count <= 0 && myGuild().buycount <= 0) return g_showTipsById(2034 /*今日次数已全部用完*/);
        const std::vector<LevelLog> entries = damageEntries();
        const auto own = [](const LevelLog& entry) { return entry.playerid == g_player.id; };
        if (std::none_of(entries.begin(), entries.end(), own)) return g_showTipsById(637 /*没有伤害记录，不能扫荡*/);
        const Fn go = [this] { sweep(selectLevel); };
        if (myGuild().count > 0)
            return confirm(g_getStrById(542 /*扫荡将按%s点伤害结算，是…*/, {levelListResp->hurt}), go, {.rich = true});
        offerChallenge(g_getStrById(2033 /*次数不足，是否花费%s%s购买…*/, {DIAMONDS, price(), 1, levelListResp->hurt}),
                       go);
    }

    void sweep(int64_t stage) {
        submit(MSG_FACTION_LEVELAUTO_REQ{},
               [stage](const MSG_FACTION_LEVELAUTO_RESP& answer) {
                   const auto award = std::make_shared<std::vector<item::Award>>(answer.award);
                   g_openDlgWithName("UIGuildCopiesEnd", DlgManager::_window,
                                     {{"sweepHurt", answer.sumhurt}, {"award", award}, {"leveleid", stage}});
                   g_showTipsById(1180 /*扫荡%s成功*/, {g_tab<TAB_GuildLevel>(stage)->s_Name});
               },
               {.costs = true});
    }
};
SCREEN(UIGuildCopies)
KIND(UIGuildCopies, OfGuild)
