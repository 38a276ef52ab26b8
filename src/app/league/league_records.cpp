// The team fights of the week, and the battles of one of them.
#include "app/league/league_widgets.h"
#include "cache/player_card.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/dates.h"
#include "kit/replay.h"
#include "kit/reports.h"
#include "kit/statistics.h"

using namespace league;

static FightLogs inBattleOrder(FightLogs battles) {
    std::stable_sort(battles.begin(), battles.end(), g_sort_table_min(&team::FightLog::battleid));
    return battles;
}

// The last entry with the data of both teams, or null.
static const team::FightLog* summaryOf(const FightLogs& battles) {
    const auto tells = [](const team::FightLog& battle) { return battle.ackline.fightpower > 0; };
    const auto found = std::find_if(battles.rbegin(), battles.rend(), tells);
    return found == battles.rend() ? nullptr : &*found;
}

static Words nameOf(const team::TeamLine& line) { return {serverTag(line.serverid), line.name}; }

// The fights, newest first; a row opens its battles.
class UIHeroRaceVideo : public UIBase {
    void onInit() override {
        on([this](const team::MSG_TEAM_WARRECORD_RESP& answer) {
            nodes["ListView_list"].fill(fightsOf(answer.fightlog), &drawFight);
        });
        submit(team::MSG_TEAM_WARRECORD_REQ{});
        send(team::MSG_TEAM_FIGHTLOG_REQ{});
        TeamCache->setBeating(false);
    }

    static std::vector<FightLogs> fightsOf(const FightLogs& all) {  // newest first
        std::vector<FightLogs> fights;
        for (const team::FightLog& battle : all) {
            const auto same = std::find_if(fights.begin(), fights.end(), [&battle](const FightLogs& fight) {
                return fight[0].group == battle.group && fight[0].teamid == battle.teamid;
            });
            (same == fights.end() ? fights.emplace_back() : *same).push_back(battle);
        }
        std::stable_sort(fights.begin(), fights.end(),
                         [](const FightLogs& a, const FightLogs& b) { return a[0].create_time > b[0].create_time; });
        return fights;
    }

    static void drawFight(Node& row, const FightLogs& fight) {
        const auto battles = std::make_shared<FightLogs>(inBattleOrder(fight));
        const team::FightLog* const summary = summaryOf(*battles);
        const auto& defenders = orEmpty(summary).defline.members;
        const bool defended =
            std::any_of(defenders.begin(), defenders.end(), [](auto& member) { return isMe(readPlayer(member)); });
        const bool attackerWon = battles->back().result == 1, won = attackerWon != defended;
        row["Text_success"]
            .setText(g_getStrById(outcomeText(!defended, won)))
            .setColor(won ? Color{105, 144, 36} : RED);
        row["Image_mark_win"].setVisible(won);
        row["Image_mark_lose"].setVisible(!won);
        row["Text_fight_time"].setText(momentText(battles->front().create_time));
        row["Button_data"].onTap([battles] {
            g_openDlgWithName("UIHeroRaceVideoList", DlgManager::_window, {{"_type", battles}});
        });
        drawLine(row["Panel_line_show"], summary ? &summary->ackline : nullptr, attackerWon);
        drawLine(row["Panel_other_show"], summary ? &summary->defline : nullptr, !attackerWon);
    }

    static void drawLine(Node& panel, const team::TeamLine* line, bool won) {
        const Cards members = cardsOf(orEmpty(line));
        drawSeats(panel, members);
        panel["Image_result"].setPicture(won ? "common_244.png" : "common_245.png");
        panel["Text_power_number"].setText(powerOf(members));
        panel["Text_player_name"].setText(line ? nameOf(*line) : "");
        panel["Panel_standing"].setVisible(line != nullptr);
        if (!line) return;
        panel["Text_rank"].setText(g_getStrById(2288 /*第%s名*/, {line->rank}));
        panel["Text_integral"].setText({g_getStrById(819 /*积分：*/), line->score});
        drawChange(panel, "rank", line->oldrank - line->rank);
        drawChange(panel, "integral", line->score - line->oldscore);
    }

    static void drawChange(Node& panel, const char* what, int64_t gain) {
        panel[{"Image_", what, "_up"}].setVisible(gain > 0)["Text_up"].setText(changeText(gain));
        panel[{"Image_", what, "_down"}].setVisible(gain < 0)["Text_down"].setText(changeText(gain));
        panel[{"Text_no_change_", what}].setVisible(gain == 0);
    }
};
SCREEN(UIHeroRaceVideo)

// The battles of one team fight. Opened with `_type`, its FightLogs.
class UIHeroRaceVideoList : public UIBase {
    const std::shared_ptr<FightLogs> given = _args["_type"].to<FightLogs>();
    const std::shared_ptr<FightLogs> battles = std::make_shared<FightLogs>(inBattleOrder(*given));

    void onInit() override {
        if (const team::FightLog* summary = summaryOf(*given)) {
            nodes["Text_server_my"].setText(nameOf(summary->ackline));
            nodes["Text_server_enemy"].setText(nameOf(summary->defline));
        }
        nodes["Text_num"].setText(battleScore(*battles));
        drawReports(nodes, readReports(*battles), Left::Attacker, [this](Node& row, const Report& battle, int) {
            row["Text_round_num"].setText({battle.round, "/", battle.maxround});
            row["Button_round"].onTap([this, battle] { replay(battle); });
            row["Button_data"].onTap([battle] { showStatistics(battle); });
        });
    }

    void replay(const Report& battle) {
        watchBattle({battle.battle, battle.instance}, {{"_cname", name()}, {"_args", Value{{"_type", battles}}}});
    }

    static void showStatistics(const Report& battle) {
        openStatistics({battle.notes, battle.atk.who.name, battle.def.who.name}, DlgManager::_tips);
    }
};
SAMPLE(UIHeroRaceVideoList, {{"_type", sampleFight()}})
SCREEN(UIHeroRaceVideoList)
