#include "app/guild/guild_widgets.h"
#include "kit/amount.h"
#include "kit/rewards.h"

// What the guild's game gives for each number of finds, the most first.
class UIGuildGameReward : public UIBase {
    void onInit() override {
        std::vector<const TAB_GuildZapoReward*> rows;
        for (const TAB_GuildZapoReward& row : g_tabSrc<TAB_GuildZapoReward>()) rows.insert(rows.begin(), &row);
        nodes["ListView_all_reward"].fill(rows, [](Node& cell, const TAB_GuildZapoReward* row) {
            cell["Text_cengshu"].setText(timesText(row->id));
            showRewards(cell["ListView_reward"], dropRewards(row->Reward));
        });
    }
};
SCREEN(UIGuildGameReward)
KIND(UIGuildGameReward, OfGuild)
