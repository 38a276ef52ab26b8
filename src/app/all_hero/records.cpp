// The series that the player has fought in the all-hero arena, and their battles.
#include "app/all_hero/all_hero.h"
#include "cache/player_card.h"
#include "kit/dates.h"
#include "kit/replay.h"
#include "kit/reports.h"

using namespace competition;

namespace {
using Series = CompetitionState::Series;

// A battle from the player's point of view.
struct Sides {
    const bool attacked, won;
    const Playerdata &own, &other;

    explicit Sides(const WarRecord& record)
        : attacked(isMe(readPlayer(record.ack))),
          won(attacked == (record.result == 1)),
          own(attacked ? record.ack : record.def),
          other(attacked ? record.def : record.ack) {}
};
}  // namespace

// The series; a row opens its battles.
class UIAllHeroVideo : public UIBase {
    void onInit() override {
        submit(MSG_COMPETITION_WARRECORD_REQ{}, [this] { drawList(); });
    }

    void drawList() {
        nodes["Image_no_list"].setVisible(CompetitionCache->fightlog.empty());
        nodes["ListView_list"].fill(CompetitionCache->fightlog, drawRow);
    }

    static void drawRow(Node& row, const Series& series) {
        const Sides sides(series);
        drawSide(row["Panel_line_show"], sides.own, sides.attacked ? series.act_power : series.def_power, sides.won);
        drawSide(row["Panel_other_show"], sides.other, sides.attacked ? series.def_power : series.act_power,
                 !sides.won);
        row["Text_success"]
            .setText(g_getStrById(outcomeText(sides.attacked, sides.won)))
            .setColor(sides.won ? GREEN : RED);
        row["Text_fight_time"].setText(momentText(series.create_time));
        row["Button_data"].onTap([data = std::make_shared<Series>(series)] {
            g_openDlgWithName("UIAllHeroVideoList", DlgManager::_window, {{"data", data}});
        });
    }

    static void drawSide(Node& panel, const Playerdata& side, int64_t power, bool won) {
        const int64_t change = side.score - side.oldscore;
        drawPlayer(panel, readPlayer(side));
        panel["Image_result_win"].setVisible(won);
        panel["Image_result_lose"].setVisible(!won);
        panel["Text_player_fu"].setText(g_getStrById(1164 /*[%s区]*/, {side.serverid}));
        panel["Text_power_fen"].setText(side.score);
        panel["Text_power_number"].setText(power);
        drawScoreChange(panel["Image_integral_up"], panel["Text_up"].setVisible(change != 0), change);
        panel["Text_no_change_integral"].setVisible(change == 0).setText(g_getStrById(2287 /*无变化*/));
    }
};
SCREEN(UIAllHeroVideo)

// The battles of the series `data`, team against team.
class UIAllHeroVideoList : public UIBase {
    const std::shared_ptr<Series> data = _args["data"].to<Series>();

    void onInit() override {
        on([](const MSG_COMPETITION_HERO_RESP&) { g_openDlgWithName("UIAllHeroMessage"); });
        const auto group = CompetitionCache->groudFightlog.find(data->group);
        const std::vector<WarRecord> battles =
            group == CompetitionCache->groudFightlog.end() ? std::vector<WarRecord>{*data} : group->second;
        const Sides first(battles.front());
        const int64_t wins = std::count_if(battles.begin(), battles.end(), [](auto& one) { return Sides(one).won; });
        nodes["Text_server_my"].setText(nameWithZone(first.own.serverid, first.own.name));
        nodes["Text_server_enemy"].setText(nameWithZone(first.other.serverid, first.other.name));
        nodes["Text_num"].setText({wins, "/", battles.size()});
        nodes["ListView_list"].fill(battles, [this](Node& row, const WarRecord& battle) { drawRow(row, battle); });
    }

    void drawRow(Node& row, const WarRecord& battle) {
        const Sides sides(battle);
        const Report report = readReport(battle);
        setPlayer(row["Panel_line_show"], sides.own, sides.won);
        setPlayer(row["Panel_other_show"], sides.other, !sides.won);
        row["Text_round_num"].setText({battle.round, "/", battle.maxround});
        row["Text_fight_time"].setText(momentText(battle.create_time));
        row["Button_data"].setVisible(battle.battleid).onTap([report] { openStatistics(report); });
        row["Button_round"].setVisible(battle.battleid).onTap([report] {
            watchBattle({report.battle, report.instance});
        });
    }

    static void setPlayer(Node& panel, const Playerdata& side, bool won) {
        const int64_t score = side.oldscore;
        Team team{readPlayer(side), side.lineup};
        for (int64_t& slot : team.lineup.heroid)
            if (slot > 0) slot = team.heroes.emplace_back(CompetitionCache->getHero(slot, score)).id;
        if (side.reliefer.configid) team.reliefer = CompetitionCache->getHero(side.reliefer.configid, score);
        drawTeam(panel, team, [score](const hero::Hero& hero) {
            send(MSG_COMPETITION_HERO_REQ{.heroid = hero.configid, .score = score});
        });
        panel["Text_player_name"].setText(teamTitle(side.lineup.index));
        panel["Image_result"].setPicture(won ? "common_244.png" : "common_245.png");
    }
};

static Value sampleSeries() {
    const std::vector<Series>& log = CompetitionCache->fightlog;
    return {{"data", std::make_shared<Series>(log.empty() ? Series() : log.front())}};
}
SAMPLE(UIAllHeroVideoList, sampleSeries())
SCREEN(UIAllHeroVideoList)
