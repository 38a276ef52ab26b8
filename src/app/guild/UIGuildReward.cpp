#include "app/guild/difficulties.h"
#include "app/guild/guild_widgets.h"
#include "kit/rewards.h"

// The reward tiers of each difficulty of the board.
class UIGuildReward : public UIBase {
    const std::vector<const TAB_GuildLevel*> stages = difficulties();
    size_t chosen = 0;

    void onInit() override { drawUI(); }

    void drawUI() override {
        nodes["ListView_hero"].setVisible(!stages.empty());
        nodes["ListView_hero"].fillCells(stages.size(),
                                         [this](Node& cell, int index) { drawHead(cell, size_t(index)); });
        const List tiers = stages.empty() ? List() : stages[chosen]->u_BloodReward;
        nodes["ListView_goods"].fill(std::vector<List>(tiers.begin(), tiers.end()), &drawTier);
    }

    void drawHead(Node& cell, size_t index) {
        const int64_t difficulty = int64_t(index) + 1;
        const bool closed = difficulty > myGuild().curLevel;
        cell["Text_name"].setText(closed ? Words{"难度", difficulty} : Words(stages[index]->s_Name));
        cell["Panel_hero_item_not"].setVisible(closed);
        cell["Image_head"].setPicture({"res/icon/UIGuildHead/guildhead_", difficulty, ".png"});
        cell["Image_man"].setPicture({"res/icon/UIGuildHead/guildhead_mask_", difficulty, ".png"});
        cell["Image_select"].setVisible(index == chosen);
        cell.onTap([this, index] {
            chosen = index;
            drawUI();
        });
    }

    static void drawTier(Node& row, const List& tier, int index) {
        const bool kill = thresholdOf(tier) == 100;
        row["Text_order"].setText(g_getStrById(961 /*第%s档*/, {index + 1}));
        row["Panel_blood"].setVisible(!kill);
        row["Text_blood_num"].setText(g_getStrById(960 /*削减生命%s%*/, {thresholdOf(tier)}));
        row["Text_blood_kill"].setVisible(kill);
        std::vector<item::Award> rewards;
        for (size_t i = 1; i < tier.size(); i++) rewards.push_back({.configid = tier[i][0], .count = tier[i][1]});
        showRewards(row["ListView_reward"], rewards);
    }
};
SCREEN(UIGuildReward)
