#include "app/towers/floors.h"
#include "cache/PlayerCache.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "frame/guide.h"
#include "kit/jump.h"
#include "kit/popups.h"
#include "kit/recharge_entry.h"
#include "proto/tower.h"
#include "tables/fight.h"
#include "tables/tower.h"

// The climb tower: its floors are beaten one after the other, and swept afterwards.
class UITower : public UIBase {
    void onInit() override {
        _args.ignore("uifrom");
        nodes["Button_rank"].onTap([] { g_openUIBySouceType(source::TowerRanks); });
        nodes["Button_instr"].onTap([] { g_openRule(1 /*无限之塔*/); });
        nodes["Button_rewards"].onTap([] { g_openDlgWithName("UITowerTarget"); });
        nodes["Text_rewards"].setText(g_getStrById(2242 /*通关奖励*/));
        addReddot(nodes["Button_rewards"], [] { return hasRewards(); }, {.dx = -16, .dy = -10});
        marloCoins(*this);
        drawOn<tower::MSG_TOWER_FASTCHALLENGE_RESP, tower::MSG_TOWER_CHALLENGE_RESP, player::MSG_PLAYER_UPDATE_RESP>();
        drawUI();
        showOwnFloor(nodes["ListView_tower"], g_player.tower_process);
        seedLineup(TOWER_LINEUP);
    }

    void onExit() override { redrawTowerChoice(); }
    void midnightRefresh() override { drawUI(); }

    static bool hasRewards() {
        return PlayerCache->reddotPlanPass(CLIMB_PLAN) ||
               (planOf(CLIMB_PASS_PLAN).activation == 1 && PlayerCache->reddotPlanPass(CLIMB_PASS_PLAN));
    }

    void drawUI() override {
        drawBaseInfo();
        nodes["ListView_tower"].fill(floorsInSight(g_player.tower_process, g_tabSrc<TAB_ClimbTower>().size()),
                                     [this](Node& row, int64_t layer, int index) { drawFloor(row, layer, index); });
    }

    void drawBaseInfo() {
        const Attempts sweeps = climbSweeps();
        const bool free = sweeps.left > 0;
        nodes["Text_settle"].setText(g_getStrById(free ? 359 /*免费次数：*/ : 362 /*可购买次数：*/));
        nodes["Text_settle_num"].setText(free ? Words(sweeps.left)
                                              : Words{sweeps.buyable, "/", sweeps.buyable + g_player.tower_buy_count});
    }

    void drawFloor(Node& row, int64_t layer, int index) {
        const auto floor = g_tab<TAB_ClimbTower>(layer);
        const bool cleared = layer <= g_player.tower_process;
        row["Text_layers"].setText(floor->s_Name);
        row["Image_mask"].setVisible(layer > g_player.tower_process + 1);
        row["Image_celebrity_bg"].setPicture(cleared ? "res/common_bg/common_bg_38.png" : "look/tower-storey");
        row["Panel_cleared"].setVisible(cleared);
        drawMonsters(row["ListView_heros"], cleared ? List() : floor->u_Monster);
        drawClimbButtons(*this, row, layer, [this] { openLine(); });
        row.role("challenge")->name = Words{"Button_challenge_", index + 1}.text;  // guides find it by its row
        row["Button_message"].onTap([layer] {
            g_openDlgWithName("UITowerMessage", DlgManager::_window, {{"layer", layer}});
        });
    }

    void openLine() {
        openScene({{"_type", FIGHT_TYPE_2000},
                   {"line_type", TOWER_LINEUP},
                   {"uifrom", name()},
                   {"uifromZOrder", int(DlgManager::_ui)}});
        delayFunc([this] { close(); });
        if (g_manager->find("UIGuildTask")) g_checkLearnTaskEnd(name());
    }
};
SCREEN(UITower)
