#include "cache/ActivityCache.h"
#include "kit/fight_mode.h"
#include "tables/activity.h"
#include "tables/monster.h"

// The next difficulty of a boss of the trial activity. Opened with `trialact` {groupid, difficulty}, where `difficulty`
// is the last one that the player has beaten.
class TrialActivity : public FightMode {
    using FightMode::FightMode;
    const Value trialact = args["trialact"];
    const int64_t group = trialact["groupid"].toInt(), difficulty = trialact["difficulty"].toInt() + 1;
    const std::vector<const TAB_Trial*> rows = g_tabSrc<TAB_Trial>(  // one for each range of world levels
        [this](const TAB_Trial& row) { return row.GroupId == group && row.Difficulty == difficulty; });

    Foes foes() const override {
        if (rows.empty()) return {};
        const std::string_view name = g_tab<TAB_Monster>(rows[0]->u_MonsterId[0][0])->s_Name;
        const auto& bosses = ActivityCache->trialData.bosslist;
        const int64_t worldLevel = bosses.empty() ? g_player.worldLv : bosses[0].worldlv;
        for (const TAB_Trial* row : rows)
            if (worldLevel >= row->u_WorldLevelAverage[0] && worldLevel <= row->u_WorldLevelAverage[1])
                return monsterFoes(name, row->u_MonsterId);
        return monsterFoes(name, rows[0]->u_MonsterId);
    }

    bool isRecommended(const hero::Hero& hero) const override {
        return !rows.empty() && std::count(rows[0]->u_Recommend.begin(), rows[0]->u_Recommend.end(), hero.configid);
    }

    Rank rank(const hero::Hero& hero) const override { return {hero.star, isRecommended(hero), hero.fight}; }

    void onFight() override {
        sendChallenge<activity::MSG_ACTIVITY_TRIALCHALLENGE_RESP>(
            activity::MSG_ACTIVITY_TRIALCHALLENGE_REQ{.groupid = group},
            [act = trialact.with("aviewbase", args["aviewbase"])](const auto& answer, Fight& fight) {
                fight.more = {
                    {"trialact",
                     act.with("score", answer.score).with("lastscore", answer.lastscore).with("hurt", answer.hurt)}};
            });
    }

public:
    static void showResult(const RunningBattle& battle, bool) {
        const Value act = battle.otherData["trialact"];
        openResult("UIActivityTitleFightEnd",
                   {{"trialact", act.with("award", battle.awardValue()).with("battledata", battle.table)}});
    }
};
FIGHT_MODE(TrialActivity, FIGHT_TYPE_10000)
