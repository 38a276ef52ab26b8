#include "app/towers/floors.h"

#include "cache/player.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/attempts.h"
#include "kit/camp_strip.h"
#include "kit/items.h"
#include "kit/rewards.h"
#include "kit/stand.h"
#include "proto/tower.h"
#include "tables/monster.h"
#include "tables/player.h"
#include "tables/tower.h"

std::vector<int64_t> floorsInSight(int64_t cleared, size_t height) {
    std::vector<int64_t> floors;
    const int64_t top = std::min(std::max<int64_t>(cleared + 2, 3), int64_t(height));
    for (int64_t floor = top; floor >= 1; floor--) floors.push_back(floor);
    return floors;
}

void showOwnFloor(Node& list, int64_t cleared) { list.scrollTo(cleared < 2 ? 100 : 0); }

void drawMonsters(Node& list, const List& monsters) {
    list.setVisible(monsters.size() > 0).fill(monsters.pairs(), [](Node& cell, const List::Pair& place) {
        const auto monster = g_tab<TAB_Monster>(place.id);
        standBody(cell["Panel_hero_hold"], monster->RoleShapesID, .3f);
        cell["Text_hero_lv"].setText(levelText(monster->Level));
        cell["Image_type"].setPicture(campMark(monster->HeroRace));
    });
}

void redrawTowerChoice() {
    if (UIBase* choice = g_manager->find("UITowerChoice")) choice->drawUI();
}

void showFloorRewards(Node& list, int64_t firstDrop, int64_t resDrop, bool cleared) {
    std::vector<item::Award> rewards;
    if (!cleared) rewards = dropRewards(firstDrop);
    const int firsts = int(rewards.size());
    for (const item::Award& award : dropRewards(resDrop)) rewards.push_back(award);
    showRewards(list, std::move(rewards), [firsts](Node& cell, const item::Award& award, int index) {
        cell.role("first")->setVisible(index < firsts);
        g_showItemTips(cell, {{"configid", award.configid}, {"nogetway", true}});
    });
}

// --- the climb tower ---

player::Plan planOf(int64_t tid) {
    for (const player::Plan& plan : g_player.planlist)
        if (plan.tid == tid) return plan;
    return {};
}

Attempts climbSweeps() {
    return {.left = g_player.tower_curr_count,
            .buyable = g_getVipCount(BOUGHT_TOWER_SWEEPS, g_player.vipLv) - g_player.tower_buy_count,
            .priceStep = g_player.tower_buy_count,
            .priceRow = TOWER_PRICES};
}

// Without a free sweep, the sweep's own request pays: nothing has to be bought before.
static void sweepFloor(UIBase& screen, int64_t layer) {
    const Attempts sweeps = climbSweeps();
    const auto sweep = [layer] {
        g_submit(tower::MSG_TOWER_FASTCHALLENGE_REQ{.layer = layer},
                 [](const tower::MSG_TOWER_FASTCHALLENGE_RESP& answer) { g_award(answer.award); }, {.costs = true});
    };
    const std::string offer =
        g_getStrById(908 /*是否花费%s%s购买1次挑战？…*/, {Attempts::CURRENCY, sweeps.price(), sweeps.buyable});
    withAttempt(screen, sweeps, offer, 887 /*购买次数已用完*/, sweep, sweep, {.waits = true});
}

void drawClimbButtons(UIBase& screen, Node& holder, int64_t layer, Fn challenge) {
    const Attempts sweeps = climbSweeps();
    const bool cleared = layer <= g_player.tower_process;
    const auto sweep = [&screen, layer] { sweepFloor(screen, layer); };
    holder.role("challenge")->setVisible(layer == g_player.tower_process + 1).onTap(std::move(challenge));
    holder["Button_raiding"].setVisible(cleared && sweeps.left > 0).onTap(sweep);
    holder["Button_raiding_cost"].setVisible(cleared && sweeps.left <= 0).onTap(sweep);
    holder["Text_raiding_cost"].setText(sweeps.price());
}

// --- the purgatory tower ---

void drawStar(Node& holder, int64_t slot, bool lit) {
    holder[{"Image_star_light_", slot}].setVisible(lit);
    holder[{"Image_star_dark_", slot}].setVisible(!lit);
}

void drawConditions(Node& holder, int64_t layer, const std::vector<int64_t>& met) {
    const List conditions = g_tab<TAB_PurgatoryTower>(layer)->u_StarType;
    for (size_t i = 0; i < 3; i++) {
        const auto condition = g_tab<TAB_PurgatoryTask>(conditions[i]);
        holder[{"Text_cond_", i + 1}].setText(fillSlots(condition->s_Describe, {condition->Progress}));
        drawStar(holder, int64_t(i) + 1, std::count(met.begin(), met.end(), int64_t(conditions[i])) > 0);
    }
}

void openPurgatoryFloor(int64_t layer, int64_t stars) {
    g_closeDlgWithName("UITowerPurMass");
    g_openDlgWithName("UITowerPurMass", DlgManager::_ui, {{"data", {{"id", layer}, {"star", stars}}}});
}
