#include "app/towers/floors.h"
#include "cache/TowerPurgatoryCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/requests.h"
#include "kit/openers.h"
#include "kit/popups.h"
#include "tables/fight.h"
#include "tables/player.h"
#include "tables/tower.h"

using namespace tower;

// The purgatory tower: three stars on each floor, and master floors that players take from each other.
class UITowerPurgatory : public UIBase {
    void onInit() override {
        _args.ignore("uifrom");
        wireEntries();
        drawOn<MSG_TOWER_PURGATORY_OPEN_RESP, MSG_TOWER_PURGATORY_AUTO_RESP, MSG_TOWER_PURGATORY_BUY_RESP,
               MSG_TOWER_PURGATORY_STAR_RESP, MSG_TOWER_PURGATORY_OCC_RESP, MSG_TOWER_PURGATORY_CHALLENGE_RESP>();
        drawUI();
        showOwnFloor(nodes["ListView_tower"], TowerPurgatoryCache->curlayer);
        submit(MSG_TOWER_PURGATORY_OPEN_REQ{});
        seedLineup(TOWER_LINEUP);
    }

    void onExit() override { redrawTowerChoice(); }

    void wireEntries() {
        nodes["Button_add"].onTap([this] { offerPurchase(); });
        nodes["Button_instr"].onTap([] { g_openRule(54 /*炼狱之塔*/); });
        nodes["Button_rank"].onTap(openPurgatoryRank);
        nodes["Button_rewards"].onTap([] { g_openDlgWithName("UITowerPurShop"); });
        nodes["Button_road"].onTap([] { g_openDlgWithName("UITowerPurTarget"); });
        nodes["Button_star"].onTap([] { g_openDlgWithName("UITowerPurStar", DlgManager::_ui); });
        addReddot(nodes["Button_road"], [] { return TowerPurgatoryCache->checkReddot(); }, {.dx = -15, .dy = -10});
    }

    void drawUI() override {
        drawBaseInfo();
        nodes["ListView_tower"].fill(
            floorsInSight(TowerPurgatoryCache->curlayer, g_tabSrc<TAB_PurgatoryTower>().size()),
            [this](Node& row, int64_t layer) { drawFloor(row, layer); });
    }

    void drawBaseInfo() {
        nodes["Text_settle"].setText(g_getStrById(1947 /*免费次数：*/));
        nodes["Text_settle_num"].setText(
            {TowerPurgatoryCache->count, "/", g_getVipCount(PURGATORY_ATTEMPTS, g_player.vipLv)});
        nodes["Text_surplus"].setText(g_getStrById(526 /*剩余购买次数：*/));
        nodes["Text_surplus_num"].setText(TowerPurgatoryCache->buycount);
    }

    void drawFloor(Node& row, int64_t layer) {
        const TowerPurgatoryState& own = *TowerPurgatoryCache;
        const auto floor = g_tab<TAB_PurgatoryTower>(layer);
        const int64_t stars = own.starsOf(layer);
        const bool locked = layer > own.curlayer + 1, perfect = stars == own.ALL_STARS;
        row["Text_layers"].setText(floor->s_Name);
        row["Image_mask"].setVisible(locked);
        row["Image_celebrity_bg"].setPicture(layer <= own.curlayer ? "res/icon/UITower/tower_2.png"
                                                                   : "look/purgatory-storey");
        row["Panel_cleared"].setVisible(perfect);
        for (int64_t slot = 1; slot <= own.ALL_STARS; slot++) drawStar(row, slot, slot <= stars);
        drawMonsters(row["ListView_heros"], locked || perfect ? List() : floor->u_Monster);
        drawHolder(row["Panel_lord"], floor->IsMaster ? own.holderOf(layer) : nullptr);

        const auto open = [layer, stars] { openPurgatoryFloor(layer, stars); };
        row["Button_challenge"].setVisible(!locked && !perfect).onTap(open);
        row["Button_raiding"].setVisible(perfect && own.count > 0).setDot(layer == own.curlayer, -10, -6).onTap(open);
        row["Button_raiding_cost"].setVisible(perfect && own.count <= 0).onTap(open);
        row["Text_raiding_cost"].setText(own.attempts().price());
    }

    void drawHolder(Node& panel, const Occupant* holder) {
        panel.setVisible(holder != nullptr);
        if (!holder) return;
        g_setPlayerIcon(panel["Image_head"], holder->headid, holder->headframe, holder->lv);
        panel["Image_head"].onTap([id = holder->playerid] { g_look_other_player(id); });
        panel["Text_name"].setText(holder->name);
        panel["Button_message"].setVisible(holder->playerid != g_player.id).onTap([this, rival = *holder] {
            takeOver(rival);
        });
    }

    void takeOver(const Occupant& holder) {
        if (holder.layer > TowerPurgatoryCache->curlayer) return g_showTipsById(1973 /*请先挑战到这一层*/);
        if (resumeBattle(FIGHT_TYPE_2002)) return;  // one battle at a time, so that each shows its result
        g_submit(MSG_TOWER_PURGATORY_OCC_REQ{.playerid = holder.playerid, .layer = holder.layer},
                 [](const MSG_TOWER_PURGATORY_OCC_RESP& answer) {
                     const std::string& rival = answer.data.def.name;
                     playBattle(answer.data, {FIGHT_TYPE_2002, 1, rival, rival, answer.award});
                 },
                 {.alone = true, .costs = true});
    }

    void offerPurchase() {
        const auto buy = [this] {
            if (TowerPurgatoryCache->buycount <= 0) return g_showTipsById(887 /*购买次数已用完*/);
            submit(MSG_TOWER_PURGATORY_BUY_REQ{.layer = 0}, {.costs = true});
        };
        confirm(g_getStrById(543 /*是否花费%s%s，购买%s次挑战…*/,
                             {Attempts::CURRENCY, TowerPurgatoryCache->attempts().price(), 1}),
                buy, {.rich = true});
    }
};
SCREEN(UITowerPurgatory)
