#include <random>

#include "app/guild/guild_widgets.h"
#include "cache/ZappoquCache.h"
#include "kit/activity_jump.h"
#include "kit/cost.h"
#include "kit/effect.h"
#include "kit/follow.h"
#include "kit/items.h"
#include "kit/recharge_entry.h"
#include "kit/rewards.h"
#include "proto/voltrix.h"
#include "tables/common.h"
#include "tables/global_value.h"
#include "tables/player.h"
#include "tables/text.h"

using namespace voltrix;

// The guild's game: six covered cells, and a reward by how many of them hide the creature.
class UIGuildGame : public UIBase {
    static constexpr int64_t GLOW = 1069, OPENING = 1168, DECORATION = 1169;  // effects
    static constexpr int64_t RECHARGE = 70;
    static constexpr RuleId RULE = 910 /*公会探宝*/,
                            SHARED_RULE = 10 /*界限挑战*/;  // the fallback where the tables have no row RULE

    bool searched = false;  // shows the number of finds, even if it is 0

    static int64_t board() { return ZappoquCache->info.voltrix_flag; }
    static int64_t findsADay() { return g_getVipCount(GUILD_GAME_FINDS, g_player.vipLv); }
    static int64_t leaveFindNum() { return findsADay() - ZappoquCache->info.find_count; }
    static int64_t leaveBrushNum() { return globalValue(GUILD_GAME_FREE_REFRESHES) - ZappoquCache->info.free_count; }
    Node& cell(int64_t number) { return nodes[{"Panel_open", number}]; }

    void onInit() override {
        nodes["Button_begin_find"].onTap([this] { beginFind(); });
        nodes["Button_refurbish"].onTap([this] { reBrush(); });
        nodes["Button_get"].onTap([this] { claim(); });
        nodes["Button_reward"].onTap([] { g_openDlgWithName("UIGuildGameReward"); });
        nodes["Button_explain"].onTap([] {
            g_openDlgWithName("UIGuildRule", DlgManager::_window,
                              Value::list({g_tab<TAB_Rule>(RULE) ? RULE : SHARED_RULE}));
        });
        nodes["Button_add_gem"].onTap([this] {
            if (g_checkFuncOpen(RECHARGE)) leaveFor(StoreTab::Packages);
        });
        loopEffect(nodes["Panel_effect_decorate"], DECORATION);
        on([this](const player::MSG_PLAYER_UPDATE_RESP&) { drawCounters(); });
        drawOn<MSG_VOLTRIX_INFO_RESP, MSG_VOLTRIX_FIND_RESP, MSG_VOLTRIX_REFRESH_RESP, MSG_VOLTRIX_AWARD_RESP>();
        send(MSG_VOLTRIX_INFO_REQ{});
        drawUI();
    }

    void midnightRefresh() override {
        searched = false;
        send(MSG_VOLTRIX_INFO_REQ{});
    }

    void leaveFor(StoreTab tab) {
        close();
        openRechargeStore(tab);
    }

    void drawUI() override {
        const int64_t found = ZappoquState::found(board());
        for (int64_t number = 1; number <= ZappoquState::CELLS; number++) drawCell(number, found > 0);
        nodes["Panel_find"].setVisible(found > 0);
        nodes["Panel_change"].setVisible(found == 0);
        nodes["Image_find_over"].setVisible(searched || found > 0);
        nodes["Text_find_num"].setText(found);
        nodes["Button_refurbish"].setGrey(found == ZappoquState::CELLS);
        showRewards(nodes["ListView_rewards"], dropRewards(g_tab<TAB_GuildZapoReward>(found)->Reward));
        drawCounters();
    }

    void drawCell(int64_t number, bool open) {
        constexpr int64_t CREATURE = 7, FIRST_TRIFLE = 8, TRIFLES = 5;
        Node& widget = cell(number);
        const bool holds = g_isFinishByIndex(board(), number);
        const auto& [finds, refreshes, price, flag] = ZappoquCache->info;
        std::minstd_rand luck{uint32_t(finds * 1000 + refreshes * 100 + price * 10 + number)};
        luck();  // skip the first number: it has the same remainder after every refresh
        const int64_t picture = holds ? CREATURE : FIRST_TRIFLE + int64_t(luck() % TRIFLES);
        widget["Image_close"].setVisible(!open);
        widget["Image_open"].setVisible(open);
        widget["Image_monster_open"].setVisible(open).setPicture({"ui_guildgame_", picture, ".png"});
        widget["Image_monster_open"].setOpacity(holds ? 1 : .45f);
        widget["Panel_effect_open"].clear();
        if (open && holds) loopEffect(widget["Panel_effect_open"], GLOW);
    }

    void drawCounters() {
        const auto draw = [this](const char* label, int64_t left, int64_t all) {
            nodes[label]
                .setText({left, "/", all})
                .setColor(left > 0 ? Color{0x31, 0xDA, 0x68} : Color{0xFF, 0x2B, 0x36});
        };
        draw("Text_search_num", leaveFindNum(), findsADay());
        draw("Text_refurbish_num", leaveBrushNum(), globalValue(GUILD_GAME_FREE_REFRESHES));
        draw("Text_refurbish_num1", leaveBrushNum(), globalValue(GUILD_GAME_FREE_REFRESHES));
        const bool free = leaveBrushNum() > 0;
        nodes["Button_refurbish"].setText(free ? g_getStrById(253 /*免费刷新*/) : "刷新");
        nodes["Panel_have_freecount"].setVisible(free);
        nodes["Image_gem"].setVisible(!free);
        nodes["Text_money"].setText(ZappoquCache->info.refresh_cost);
        showHeld(nodes["Text_gem"], DIAMONDS);
    }

    // Plays the opening of all cells. Those that showed the creature before a refresh (in `lastFlag`) stay open.
    void reveal(int64_t lastFlag) {
        searched = true;
        nodes["Image_find_over"].setVisible(true);
        play("head_text");
        for (int64_t number = 1; number <= ZappoquState::CELLS && board(); number++) {
            if (g_isFinishByIndex(lastFlag, number)) continue;
            Node& place = cell(number)["Panel_effect_open"];
            place.clear();
            playEffect(place, OPENING, "animation", [&place, holds = g_isFinishByIndex(board(), number)] {
                if (holds) loopEffect(place, GLOW);
            });
        }
    }

    void beginFind() {
        if (leaveFindNum() > 0)
            submit(MSG_VOLTRIX_FIND_REQ{}, [this] { reveal(0); }, {.costs = true});
        else if (g_player.vipLv + 1 < int64_t(g_tabSrc<TAB_VipPrivilege>().size()))
            confirm(g_getStrById(1917 /*免费次数已用完，提升贵族…*/), [this] { leaveFor(StoreTab::Vip); });
        else
            g_showTipsById(1249 /*今日寻找次数已用完*/);
    }

    void reBrush() {
        const int64_t lastFlag = board();
        if (ZappoquState::found(lastFlag) == ZappoquState::CELLS) return g_openTips("已经全部找到了");
        const int64_t price = leaveBrushNum() > 0 ? 0 : ZappoquCache->info.refresh_cost;
        if (price > g_player.diamond) return g_showTipsById(128 /*钻石不足*/);
        if (!holdsOr(Short::Silent, {{DIAMONDS, price}})) return;
        if (!submit(MSG_VOLTRIX_REFRESH_REQ{}, [this, lastFlag] { reveal(lastFlag); }, {.costs = true})) return;
        for (int64_t number = 1; number <= ZappoquState::CELLS; number++)
            if (!g_isFinishByIndex(lastFlag, number)) drawCell(number, false);
    }

    void claim() {
        searched = false;
        submit(MSG_VOLTRIX_AWARD_REQ{}, [](const MSG_VOLTRIX_AWARD_RESP& answer) { g_award(answer.award); });
    }
};
SCREEN(UIGuildGame)
KIND(UIGuildGame, OfGuild)
