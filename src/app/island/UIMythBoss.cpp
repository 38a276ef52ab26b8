#include "app/island/myth_boss.h"
#include "cache/player.h"
#include "kit/activity_jump.h"
#include "kit/amount.h"
#include "kit/countdown.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "kit/openers.h"
#include "kit/rewards.h"
#include "kit/stand.h"
#include "platform/device/files.h"

using namespace boss;

// The mythic boss, in three difficulties that are cleared in their order.
class UIMythBoss : public UIBase {
    struct Level {
        const char* tab;
        int64_t feature;  // the row of TAB_Source that opens it
        TextId caption;   // above its rewards
    };

    static constexpr Level LEVELS[] = {
        {"Panel_easy", 0, 836 /*简单*/}, {"Panel_hard", 85, 837 /*困难*/}, {"Panel_nightmare", 89, 1536 /*噩梦*/}};
    std::map<int64_t, Boss> offered;  // by difficulty, from 1
    int64_t isDifficulty = 0;         // 0 before the first answer

    static const Level& levelOf(int64_t difficulty) { return LEVELS[difficulty - 1]; }

    static bool isUnlocked(int64_t difficulty, bool tell) {
        return !levelOf(difficulty).feature || g_checkFuncOpen(levelOf(difficulty).feature, tell);
    }

    void onInit() override {
        wireControls();
        on([this](const MSG_BOSS_INFO_RESP& answer) { takeInfo(answer); });
        on([this](const MSG_BOSS_CHALLENGE_RESP&) { returnUI(); });
        returnUI();
    }

    void returnUI() { submit(MSG_BOSS_INFO_REQ{}); }
    void midnightRefresh() override { returnUI(); }  // the bosses are alive again

    void wireControls() {
        for (int64_t difficulty = 1; difficulty <= 3; difficulty++) {
            Node& tab = nodes[levelOf(difficulty).tab];
            tab["Image_lock"].setVisible(!isUnlocked(difficulty, false));
            tab.onTap([this, difficulty] {
                if (isDifficulty && isUnlocked(difficulty, true)) chooseType(difficulty);
            });
        }
        for (const char* way : {"Button_info", "Image_headBg", "Image_item_bg"})
            nodes[way].onTap([this] { openStrategy(); });
        nodes["Image_rule"].onTap([] { openMythBossRule(); });
        nodes["Button_shop"].onTap([] { g_openDlgWithName("UIShop", DlgManager::_ui); });
        nodes["Image_indent"].setScale(-1, 1);
        nodes["Button_indent"].onTap([this] { showInfo(); });
        nodes["Button_fight"].onTap([this] {
            if (!offered.count(isDifficulty) || g_player.boss_process != isDifficulty - 1) return;
            g_openDlgWithName("UILineup", DlgManager::_window, {{"configid", offered[isDifficulty].configid}});
        });
    }

    void takeInfo(const MSG_BOSS_INFO_RESP& answer) {
        for (Boss one : answer.boss) {  // if the table lacks this level of the boss, the next lower one is shown
            const auto rows = g_tabSrc<TAB_MythBoss>([&](const TAB_MythBoss& row) { return row.id <= one.configid; });
            if (rows.empty()) continue;
            one.configid = rows.back()->id;
            offered[rows.back()->Difficulty] = one;
        }
        const int64_t cleared = g_player.boss_process;
        const bool goesOn = (cleared == 1 || cleared == 2) && isUnlocked(cleared + 1, false);
        chooseType(isDifficulty ? isDifficulty : goesOn ? cleared + 1 : 1);
        countdown(nodes["Text_Endtime"], answer.reset_time, {.text = 356 /*重置倒计时：*/});
    }

    void chooseType(int64_t chosen) {
        isDifficulty = chosen;
        for (int64_t difficulty = 1; difficulty <= 3; difficulty++)
            nodes[levelOf(difficulty).tab].setBright(difficulty != chosen);
        for (const auto& [holder, effect] : {std::pair("Panel_effect_ground", 1131), {"Panel_effect_bg", 1182}}) {
            nodes[holder].clear();
            if (chosen > 1) loopEffect(nodes[holder], effect);
        }
        drawUI();
    }

    void drawUI() override {
        if (!isDifficulty) return;
        const auto found = offered.find(isDifficulty);
        const Boss shown = found == offered.end() ? Boss() : found->second;
        const auto row = g_tab<TAB_MythBoss>(shown.configid);
        drawBoss(row->ShowMonster);
        nodes["Text_clear_tips"].setText(row->s_TipS);
        nodes["Text_reward"].setText(g_getStrById(levelOf(isDifficulty).caption));
        std::vector<item::Award> rewards;
        for (const List::Pair& one : row->u_ShowDrop.pairs())
            rewards.push_back({.configid = one.id, .count = one.count});
        showRewards(nodes["ListView_reward"], std::move(rewards));
        drawProgress();
        drawWeakestClear(weakestFirst(shown.note));
    }

    // A boss without an animated model is shown as a still picture.
    void drawBoss(int64_t model) {
        const bool moves = !g_getdecode(Words{"res/sanim/sanim_", model, ".clip"}.text).empty();
        Node& still = nodes["Image_hero_icon"].setVisible(model && !moves);
        if (still.visible()) still.setPicture({"res/icon/hero/hero_body_", model, ".png"});
        nodes["Panel_effect_hero"].clear();
        if (moves) standBody(nodes["Panel_effect_hero"], model, .6f);
    }

    void drawProgress() {
        const int64_t cleared = g_player.boss_process;
        const bool defeated = cleared >= isDifficulty, locked = cleared < isDifficulty - 1;
        nodes["Image_defeat"].setVisible(defeated);
        nodes["Image_hero_icon"].setGrey(defeated);
        nodes["Text_open_level"].setVisible(locked).setText(isDifficulty == 3 ? g_getStrById(1535 /*请先通关困难难度*/)
                                                                              : "请先通关简单难度");
        nodes["Text_fight"].setText(defeated ? "已击败" : "挑战");
        nodes["Button_fight"].setBright(!defeated && !locked);
    }

    void drawWeakestClear(const Clears& clears) {
        nodes["Image_noplayer"].setVisible(clears.empty());
        nodes["Image_headBg"].setVisible(!clears.empty());
        if (clears.empty()) return;
        g_setPlayerIcon(nodes["Image_head"], clears[0].configid, 0);
        nodes["Text_lv"].setText(levelText(clears[0].lv));
        nodes["Text_playername"].setText(clears[0].name);
    }

    void showInfo() {
        Node& arrow = nodes["Image_indent"];
        const bool shown = arrow.scale().x < 0;
        play(shown ? "hide_info" : "show_info");
        arrow.setScale(shown ? 1 : -1, 1);
    }

    void openStrategy() {
        if (!offered.count(isDifficulty)) return;
        const Boss& shown = offered[isDifficulty];
        g_openDlgWithName(
            "UIMythBosslist", DlgManager::_window,
            {{"bossIndex", shown.configid}, {"note", std::make_shared<Clears>(shown.note)}, {"isEasy", isDifficulty}});
    }
};
SCREEN(UIMythBoss)
