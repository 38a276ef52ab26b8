#include "app/all_hero/all_hero.h"
#include "kit/amount.h"
#include "kit/result.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"
#include "kit/statistics.h"

// The end of a series, opened with `fight_type`, `battleData` (its first battle) and `award`.
class UIAllHeroWin : public ResultScreen {
    const CompetitionState& state = *CompetitionCache;
    const int64_t score = state.battleScore, change = score - state.battleOldscore;
    const int64_t tier = tierOfScore(score), oldTier = tierOfScore(state.battleOldscore);
    bool hubMoved = tier == oldTier;

    static AllHeroHub* hub() { return g_manager->find<AllHeroHub>("UIAllHeroFight"); }

    void onInit() override {
        end.won = state.result == 1;
        drawResult({.closesItself = true});
        setRich(nodes["Text_title"], g_getStrById(2804 /*积分结算*/));
        drawScore();
        drawRewards();
        nodes["Button_next"].onTap([this] {
            close();
            startMatch();
        });
        if (tier != oldTier) send(competition::MSG_COMPETITION_INFO_REQ{});
    }

    void drawScore() {
        const int64_t bound = g_tab<TAB_NationalArena>(tier)->u_RankLv[1];
        nodes["Text_exp_num"].setText(isTopTier(tier) ? Words(score) : progressText(score, bound));
        nodes["LoadingBar_exp"].setPercent(isTopTier(tier) ? 100 : percentOf(score, bound));
        Node &kept = nodes["Panel_one"].setVisible(tier == oldTier), &changed = nodes["Panel_two"];
        changed.setVisible(tier != oldTier);
        Node& panel = tier == oldTier ? kept : changed;
        drawTier(panel["Image_icon"], panel["Text_level"], oldTier);
        panel["Text_fen"].setText(score);
        drawScoreChange(panel["Image_up"], panel["Text_up"], change);
        drawTier(changed["Image_icon_0"], changed["Text_level_0"], tier);
        changed["Text_player_num"].setText(state.playersIn(oldTier));
    }

    void drawRewards() {
        constexpr size_t PER_ROW = 4;
        const bool few = end.award.size() < PER_ROW;
        const bool guided = g_manager->find("UIWeakGuide") || g_manager->find("UIGuide");
        Node& list = nodes["ListView_reward"];
        showRewards(list, end.award, [few, guided](Node& cell, const item::Award& reward, int) {
            if (few) g_showItemTips(cell, {{"configid", reward.configid}, {"nogetway", true}});
            if (!few && guided) cell.onTap(nullptr);
        });
        if (end.award.size() > PER_ROW) delayFunc([&list] { list.scrollTo(100, .3); }, 1);
    }

    void update() override {
        if (hubMoved || !hub()) return;
        hubMoved = true;
        hub()->scrollByIndex(change > 0);
        hub()->setActionPos(change > 0);
    }

    void onExit() override {
        if (hub()) hub()->jumpAction();
    }

    void timeUp() override {
        nodes["Text_close_time"].setVisible(false);
        if (!g_manager->find("UIWeakGuide")) close();
    }

    void showFightData() override {
        if (!end.table) return;
        openStatistics({.notes = end.notes,
                        .leftName = end.table->atk.name,
                        .rightName = end.table->def.name,
                        .table = state.battleids.empty() ? nullptr : end.table},
                       DlgManager::_tips);
    }
};
SCREEN(UIAllHeroWin)
KIND(UIAllHeroWin, Result)
SAMPLE(UIAllHeroWin,
       {{"fight_type", FIGHT_TYPE_10002}, {"award", Value::list({{{"configid", ALL_HERO_COIN}, {"count", 60}}})}})
