#include "app/guild/guild_widgets.h"
#include "kit/returns_popup.h"
#include "kit/rewards.h"

// The reward of every level of guild activity.
class UIGuildActiveReward : public UIBase {
    void onInit() override {
        const auto levels = g_tabSrc<TAB_GuildMembersLv>([](const TAB_GuildMembersLv&) { return true; });
        nodes["ListView_chapter_reward"].fill(levels, [](Node& row, const TAB_GuildMembersLv* level) {
            Awards rewards;
            addReturns(rewards, level->u_Reward.pairs());
            row["Text_chapter"].setText({"活跃等级", level->id, g_getStrById(53 /*级*/)});
            showRewards(row["ListView_reward"], rewards, [](Node& cell, const item::Award& award, int) {
                g_showItemTips(cell, {{"configid", award.configid}, {"nogetway", true}});
            });
        });
    }
};
SCREEN(UIGuildActiveReward)
KIND(UIGuildActiveReward, OfGuild)
