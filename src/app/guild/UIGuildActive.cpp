#include "app/guild/guild_widgets.h"
#include "kit/amount.h"
#include "kit/attributes.h"
#include "kit/items.h"
#include "kit/jump.h"
#include "kit/returns_popup.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"

using namespace faction;

// The guild's tasks, and the levels of activity that they lead to.
class UIGuildActive : public UIBase {
    void onInit() override {
        nodes["Text_46"].setText(g_getStrById(1140 /*公会活跃*/));
        nodes["Text_reward_open"].onTap([] { g_openDlgWithName("UIGuildActiveReward"); });
        nodes["Button_get_reward"].onTap([this] { getReward(); });
        addReddot(nodes["Button_get_reward"], [] { return GuildCache->reddotActive(); }, {.dx = -6, .dy = -5});
        drawOn<MSG_FACTION_GETTASK_RESP>();
        send(MSG_FACTION_GETTASK_REQ{});
        drawUI();
    }

    void midnightRefresh() override { send(MSG_FACTION_GETTASK_REQ{}); }

    void drawUI() override {
        const MSG_FACTION_GETTASK_RESP own = GuildCache->activeData.value_or(MSG_FACTION_GETTASK_RESP{});
        nodes["Text_guild_now_num"].setText(myGuild().enliven);
        setRich(nodes["Text_days"], g_getStrById(763 /*今日活跃：%s  本周活跃：%s*/, {own.dayactive, own.weekactive}));
        drawLevel(own.activelv, own.totalactive);
        std::vector<Task> tasks;
        for (const Task& task : own.tasklist)
            if (g_tab<TAB_GuildActive>(task.id)) tasks.push_back(task);
        nodes["ListView_mission"].fill(tasks, drawTask);
    }

    void drawLevel(int64_t level, int64_t total) {
        const auto now = g_tab<TAB_GuildMembersLv>(level), next = g_tab<TAB_GuildMembersLv>(level + 1);
        const int64_t gained = total - now->LvActive, span = next->LvActive - now->LvActive;
        nodes["Text_active_lv_num"].setText(level);
        nodes["LoadingBar_active"].setPercent(next ? percentOf(gained, span) : 100);
        nodes["Text_active_add_num"].setText(next ? progressText(gained, span) : g_getStrById(1454 /*已达到最高等级*/));

        const Attributes coming = attributesOf(next->u_AddAttribute.pairs());
        Attributes held = now ? attributesOf(now->u_AddAttribute.pairs()) : coming;
        if (!now)
            for (Attribute& one : held) one.value = 0;
        drawAttributes(nodes["ListView_magic_ob_att"], held);
        drawAttributes(nodes["ListView_magic_ob_att_0"], coming);

        Awards rewards;
        addReturns(rewards, next->u_Reward.pairs());
        showRewards(nodes["ListView_item_reward"], rewards);
        for (const char* part : {"Image_55", "Panel_next"}) nodes[part].setVisible(bool(next));
        nodes["Button_get_reward"].setVisible(GuildCache->reddotActive());
        nodes["Text_get_reward"].setVisible(!GuildCache->reddotActive()).setText({"达到", level + 1, "级可领取"});
    }

    static void drawTask(Node& row, const Task& task) {
        constexpr int64_t DAILY = 1;
        const auto rule = g_tab<TAB_GuildActive>(task.id);
        const bool done = task.progress >= rule->Time;
        row["Image_mission"].setPicture({"common_", rule->ResetType == DAILY ? 213 : 212, ".png"});
        row["Text_mission_name"].setText(rule->s_Name);
        row["Text_active_num"].setText(rule->ActiveReward);
        row["Text_times"].setText(progressNote(task.progress, rule->Time));
        row["Image_over"].setVisible(done);
        row["Button_go"].setVisible(!done).onTap([source = rule->Sourceid] { goToPlace(source); });
    }

    void getReward() {
        if (!GuildCache->reddotActive()) return g_showTipsById(899 /*活跃不足，不能领取*/);
        submit(MSG_FACTION_ACTIVEUP_REQ{}, [](const MSG_FACTION_ACTIVEUP_RESP& answer) {
            send(MSG_FACTION_GETTASK_REQ{});
            g_award(answer.award);
        });
    }
};
SCREEN(UIGuildActive)
KIND(UIGuildActive, OfGuild)
