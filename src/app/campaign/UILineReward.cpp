#include "cache/PlayerCache.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "kit/rewards.h"
#include "tables/campaign.h"

// Rewards for the time that the player is online today, and how long the next one takes.
class UILineReward : public UIBase {
    const RowsOf<TAB_HangupTime> rows = g_tabSrc<TAB_HangupTime>();
    size_t reached = 0;  // rows whose time has come

    void onInit() override {
        drawOn<player::MSG_PLAYER_ONLINE_AWARD_RESP>();
        drawUI();
    }

    size_t reachedNow() const {
        const int64_t online = PlayerCache->getOnlineTime();
        return size_t(std::count_if(rows.begin(), rows.end(), [=](auto& row) { return online >= row.Time; }));
    }

    void drawUI() override {
        reached = reachedNow();
        std::vector<item::Award> rewards;
        for (const TAB_HangupTime& row : rows)
            rewards.push_back({.configid = row.u_Itemid[0], .count = row.u_Itemid[1]});
        showRewards(nodes["ListView_goods"], std::move(rewards),
                    [this](Node& cell, const item::Award& award, int index) { drawState(cell, award, index); });
        update();
    }

    void drawState(Node& cell, const item::Award& award, int index) const {
        const bool taken = PlayerCache->online && g_isFinishByIndex(PlayerCache->online->flag, index + 1);
        const bool ready = !taken && size_t(index) < reached;
        cell["Image_get"].setVisible(taken);
        setIconGrey(cell["Panel_item"], taken);
        cell.setDot(ready, -4, -4);
        cell["Panel_get_effect"].clear();
        cell.onTap(nullptr);
        if (ready) {
            loopEffect(cell["Panel_get_effect"], ITEM_GLOW);
            cell.onTap([index] {
                g_submit(player::MSG_PLAYER_ONLINE_AWARD_REQ{.configid = index + 1},
                         [](const player::MSG_PLAYER_ONLINE_AWARD_RESP& answer) { g_award(answer.award); });
            });
        } else if (!taken) {
            g_showItemTips(cell, {{"configid", award.configid}, {"nogetway", true}});
        }
    }

    void update() override {
        if (reachedNow() != reached) return drawUI();
        nodes["Panel_next"].setVisible(reached < rows.size());
        if (reached < rows.size())
            nodes["Text_today_fight_num"].setText(g_getLeaveTimeH(rows[reached].Time - PlayerCache->getOnlineTime()));
    }
};
SCREEN(UILineReward)
