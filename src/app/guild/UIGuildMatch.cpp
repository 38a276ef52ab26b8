#include <cmath>
#include <cstdio>

#include "app/guild/difficulties.h"
#include "app/guild/guild_widgets.h"
#include "kit/effect.h"
#include "kit/stand.h"
#include "tables/global_value.h"
#include "tables/monster.h"

using namespace faction;

// The copy's bosses, one per difficulty, each with its remaining health and three rewards for the damage done.
class UIGuildMatch : public UIBase {
    static constexpr int64_t KILLED = 10000, TIERS = 3, RULE = 8;
    const std::vector<const TAB_GuildLevel*> stages = difficulties();

    void onInit() override {
        nodes["Button_help"].onTap([] { g_openDlgWithName("UIGuildRule", DlgManager::_window, Value::list({RULE})); });
        nodes["Button_reward"].onTap([] { g_openDlgWithName("UIGuildReward"); });
        nodes["Button_log"].onTap([] { g_openDlgWithName("UIGuildLog"); });
        nodes["Button_add"].onTap([] { g_openDlgWithName("UIGuildHint"); });
        drawOn<MSG_FACTION_LEVEL_UPDATE_RESP, MSG_FACTION_LEVEL_AWARD_RESP, MSG_FACTION_LEVEL_BUY_RESP,
               player::MSG_PLAYER_UPDATE_RESP>();
        drawUI();
        nodes["ListView_mainBoard"].scrollTo(100);
    }

    void drawUI() override {
        nodes["Text_fight_num"].setText(
            {std::max<int64_t>(g_player.factionlevel_count, 0), "/", globalValue(GUILD_COPY_CHALLENGES)});
        nodes["ListView_mainBoard"].fillCells(stages.size(), [this](Node& cell, int index) {
            drawBoss(cell, int64_t(stages.size()) - index);  // the easiest at the bottom
        });
    }

    void drawBoss(Node& cell, int64_t difficulty) {
        const TAB_GuildLevel& stage = *stages[size_t(difficulty - 1)];
        const Level& entry = orEmpty(GuildCache->getGuildCopyInfoByIndex(difficulty));
        const bool killed = entry.progress >= KILLED, closed = difficulty > myGuild().curLevel;
        const double left = 100 - double(within(entry.progress, 0, KILLED)) / 100;
        char percent[16];
        snprintf(percent, sizeof percent, left == std::floor(left) ? "%.0f%%" : "%.2f%%", left);
        cell["LoadingBar"].setPercent(left).setVisible(!killed);
        cell["Text_load_num"].setText(percent).setVisible(!killed);
        cell["Panel_black"].setVisible(killed);
        cell["Panel_no_hero"].setVisible(closed);
        cell["Text_name"].setText(closed ? "???" : stage.s_Name);
        showEffect(cell["Panel_effect_open"], 1112, difficulty == myGuild().curLevel);
        const TAB_Monster& monster = *g_tab<TAB_Monster>(stage.u_Monster[0][0]);
        cell.role("boss")->setText(closed ? "" : monster.s_Name);
        Node& boss = standWithin(cell["Panel_node"], monster.RoleShapesID, .27f);
        const Action floating = repeat(sequence({moveBy({0, 8}, 2), moveBy({0, -8}, 2)}));
        boss.run(sequence({wait(.1 * double(1 + difficulty * 3 % 5)), floating}));
        for (int64_t tier = 1; tier <= TIERS; tier++) {
            const List rewards = stage.u_BloodReward[size_t(tier - 1)];
            const int64_t left = 100 - (rewards.size() ? thresholdOf(rewards) : 0);
            cell.role(Words{"share", tier}.text)->setText(left > 0 ? Words{left, "%"} : "击败");
            drawTier(cell, difficulty, tier, rewards.size() && entry.progress >= thresholdOf(rewards) * 100);
        }
        cell.onTap([this, difficulty] { challenge(difficulty); });
    }

    static void showEffect(Node& place, int64_t effect, bool shown) {
        place.clear();
        if (shown) loopEffect(place, effect);
    }

    void drawTier(Node& cell, int64_t difficulty, int64_t tier, bool reached) {
        const bool claimed = g_isFinishByIndex(g_player.faction_level_award, (difficulty - 1) * TIERS + tier);
        Node& icon = cell[{"Image_reward", tier}].setVisible(reached);
        icon.setPicture({"UIGuild (", (claimed ? 41 : 25) + tier, ").png"}).onTap([this, difficulty, tier, claimed] {
            if (!claimed) submit(MSG_FACTION_LEVEL_AWARD_REQ{.difficulty = difficulty, .index = tier});
        });
        showEffect(cell[{"Panel_effect", tier}], 1068, reached && !claimed);
    }

    void challenge(int64_t difficulty) {
        const Level* const entry = GuildCache->getGuildCopyInfoByIndex(difficulty);
        if (!entry || difficulty != myGuild().curLevel || entry->progress >= KILLED) return;
        if (g_player.factionlevel_count <= 0) return g_showTipsById(539 /*今日挑战次数已用完*/);
        const auto fought =
            [boss = std::string(stages[size_t(difficulty - 1)]->s_Name)](const MSG_FACTION_LEVEL_RESP& answer) {
                g_showFightUI(std::make_shared<BoardFight>(BoardFight{{answer.data}, boss}));
            };
        // The request names no heroes: the server takes the saved line-up.
        g_submit(MSG_FACTION_LEVEL_REQ{}, fought, {.alone = true, .costs = true});
    }
};
SCREEN(UIGuildMatch)
