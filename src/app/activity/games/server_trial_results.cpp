// The end of a battle of the cross-server trial, and its rankings.
#include "app/activity/games/server_trial.h"
#include "frame/requests.h"
#include "kit/players.h"
#include "kit/rank_list.h"
#include "kit/replay.h"
#include "kit/result.h"
#include "kit/statistics.h"
#include "kit/tabs.h"

using namespace activity;

namespace {
// Opened with `trialact` {groupid, difficulty, score, lastscore, hurt, award, battledata, aviewbase}.
class UIActivityTitleFightEnd : public ResultScreen {
    const Value trialact = _args["trialact"];
    const int64_t group = trialact["groupid"].toInt(), beaten = trialact["difficulty"].toInt();

    void onInit() override {
        end = BattleEnd(trialact);
        end.fight_des = g_getStrById(179 /*%s*/, {levelName(beaten + 1)});
        end.leftName = g_player.name;
        end.rightName = bossOf(*nextLevelOf(group, beaten))->s_Name;
        if (!end.won) end.award.clear();
        drawResult({});
        drawScore(trialact["score"].toInt(), trialact["lastscore"].toInt());
        nodes["Text_hurt_num"].setText(trialact["hurt"].toInt());
        nodes["Image_data"].onTap([this] {
            if (nextLevelOf(group, beaten)) showFightData();
        });
        nodes["Panel_btn"].setVisible(!end.won);
        nodes["Button_afresh"].onTap([this] { btnAfresh(); });
        nodes["Button_save"].onTap([this] { submit(MSG_ACTIVITY_TRIAL_SAVE_REQ{.save = 1}, [this] { close(); }); });
    }

    void drawScore(int64_t score, int64_t before) {
        const bool better = score > before, equal = score > 0 && score == before, worse = !better && !equal;
        const auto stamp = [](int number) {
            return Words{"res/icon/UIActivity/activity_title_fight_", number, ".png"};
        };
        nodes["Text_integral_num"].setText(score);
        nodes["Text_des_1"].setVisible(!better);
        for (const char* arrow : {"Image_hurt_arrow", "Image_integral_arrow"}) {
            nodes[arrow].setVisible(better);
            nodes[{arrow, "_0"}].setVisible(worse);
        }
        nodes["Image_stamp"].setPicture(stamp(worse ? 3 : 1));
        nodes["Image_stamp_0"].setPicture(stamp(better ? 5 : equal ? 2 : 4));
    }

    void btnAfresh() {
        if (serverTrial().remaincount >= serverTrial().count) return g_showTipsById(1991 /*挑战次数已用完*/);
        fightTrialBoss(group, beaten, trialact["aviewbase"]);
        close();
    }
};
SCREEN(UIActivityTitleFightEnd)
KIND(UIActivityTitleFightEnd, Result)
SAMPLE(UIActivityTitleFightEnd,
       {{"trialact", Value{{"groupid", 1},
                           {"score", 1280},
                           {"lastscore", 900},
                           {"hurt", 2560000},
                           {"award", Value::list({Value{{"configid", DIAMONDS}, {"count", 200}}})}}}})

// A ranking of the trial: `index` 1 is that of the whole event, 2 to 4 those of the bosses.
class TrialRanking : public UIBase {
protected:
    const int64_t ranktype = _args["index"].toInt();
    RankList list{nodes["Panel_rank_show"], 624 /*未上榜*/, nullptr, [](int64_t hurt) { return std::to_string(hurt); }};
    std::vector<RankData> entries;

    void onInit() override {
        countdown(nodes["Text_last_time"], serverTrial().sinfo.endimte,
                  {.text = 1405 /*剩余时间：%s*/, .over = 1841 /*活动已结束*/});
        list.look = [](const Ranked& row) { lookAt(row.who); };
        list.drawWaiting();
    }

    void ask() {
        submit(MSG_ACTIVITY_TRIAL_RANK_REQ{.ranktype = ranktype},
               [this](const MSG_ACTIVITY_TRIAL_RANK_RESP& answer) { drawRanks(answer.ranklist); });
    }

    void drawRanks(const std::vector<RankData>& ranks) {
        entries = ranks;
        std::vector<Ranked> rows = ranked(entries, &RankData::value, &RankData::hurt);
        for (size_t i = 0; i < rows.size(); i++) rows[i].place = entries[i].rank;
        list.draw(rows);
    }
};

// With `type` 1 it begins with the ranks, else with their rewards.
class UIActivityTitleFightRank : public TrialRanking {
    enum Tab { Ranks = 1, Rewards };
    bool asked = false;
    Tabs tabs{nodes, [this](int64_t page) {
                  nodes["Panel_rank_show"].setVisible(page == Ranks);
                  nodes["Panel_reward_show"].setVisible(page == Rewards);
                  if (page == Ranks && !std::exchange(asked, true)) ask();
              }};

    void onInit() override {
        TrialRanking::onInit();
        nodes["ListView_reawrd"].fill(rankBands(), [](Node& row, const ActivityRankRewardData& band) {
            row["Text_rank"].setText(g_getStrById(2149 /*前%s*/, {Words{band.rankmax, "%"}}));
            showRewards(row["ListView_item"], awardsOf(band.award));
        });
        tabs.select(_args["type"].toInt() == 1 ? Ranks : Rewards);
    }
};
SCREEN(UIActivityTitleFightRank)
SAMPLE(UIActivityTitleFightRank, {{"type", 1}, {"index", 1}})

// The damage done to one boss, with replays and statistics. Opened with `index`, 2 to 4.
class UIActivityTitleFightHurt : public TrialRanking {
    void onInit() override {
        TrialRanking::onInit();
        list.more = [this](Node& row, const Ranked& shown) {
            const auto is = [&](const RankData& one) {
                return one.playerid == shown.who.id && one.rank == shown.place;
            };
            const auto entry = std::find_if(entries.begin(), entries.end(), is);
            if (entry == entries.end()) return;
            row["Button_replay"].onTap([battle = *entry] {
                watchBattle({battle.battleid, instanceName(battle.instance)});
            });
            row["Button_data"].onTap([entry = *entry] {
                if (!entry.note.empty()) return showStatistics(entry, entry.note);
                fetchToShow({entry.battleid, instanceName(entry.instance)},
                            [entry](const battle::BattleData& record) { showStatistics(entry, record.notes); });
            });
        };
        ask();
    }

    static void showStatistics(const RankData& entry, const std::vector<battle::NoteItem>& notes) {
        constexpr int64_t FIRST_FOE = 10;
        const auto boss =
            std::find_if(notes.begin(), notes.end(), [](const auto& note) { return note.position >= FIRST_FOE; });
        openStatistics({.notes = notes,
                        .leftName = entry.playername,
                        .rightName = std::string(boss == notes.end() ? "" : g_tab<TAB_Monster>(boss->configid)->s_Name),
                        .result = 1,
                        .stored = {entry.battleid, instanceName(entry.instance)}});
    }
};
SCREEN(UIActivityTitleFightHurt)
SAMPLE(UIActivityTitleFightHurt, {{"index", 2}})
}  // namespace
