#include "kit/reports.h"

#include "cache/player.h"
#include "frame/frame.h"
#include "kit/dates.h"
#include "kit/replay.h"
#include "kit/statistics.h"

static void drawSide(Node* panel, const Report& report, bool attacker) {
    if (!panel) return;
    drawTeam(*panel, attacker ? report.atk : report.def);
    if (Node* mark = panel->role("result"))
        mark->setPicture(attacker == report.attackerWon ? "common_244.png" : "common_245.png");
}

void drawReport(Node& row, const Report& report, Left left) {
    const bool defended = report.defendedBy(g_player.id), won = defended != report.attackerWon;
    const bool attackerLeft = left == Left::Attacker || !defended;
    drawSide(row.role("left"), report, attackerLeft);
    drawSide(row.role("right"), report, !attackerLeft);
    if (Node* outcome = row.role("outcome"))
        outcome->setText(g_getStrById(outcomeText(report, g_player.id))).setColor(won ? GREEN : RED);
    if (Node* change = row.role("change"))
        change->setText({!report.change ? "" : won ? "+" : "-", std::abs(report.change)}).setColor(won ? GREEN : RED);
    if (Node* time = row.role("time")) time->setText(momentText(report.time));
    if (Node* rounds = row.role("rounds"))
        rounds->setText({report.round, "/", report.maxround, g_getStrById(326 /*回合*/)});
    if (Node* replay = row.role("replay"))
        replay->onTap([battle = StoredBattle{report.battle, report.instance}] { watchBattle(battle); });
    if (Node* statistics = row.role("statistics")) statistics->onTap([report] { openStatistics(report); });
}

void drawReports(Node& area, std::vector<Report> reports, Left left, MoreOfReport more) {
    if (Node* list = area.role("reports"))
        list->fill(std::move(reports), [left, more](Node& row, const Report& report, int index) {
            drawReport(row, report, left);
            if (more) more(row, report, index);
        });
}

void openStatistics(const Report& report) {
    const StoredBattle stored{report.battle, report.instance};
    Statistics of{report.notes, report.atk.who.name, report.def.who.name, report.attackerWon, stored};
    if (!of.notes.empty()) return openStatistics(of);
    fetchToShow(stored, [of = std::move(of)](const battle::BattleData& record) mutable {
        of.notes = record.notes;
        of.fetched = true;
        openStatistics(of);
    });
}
