#include "cache/report.h"

#include <algorithm>

#include "frame/numbers.h"
#include "frame/requests.h"

Report readReport(const AnyRecord& record) {
    Report report;
    report.attackerWon = record.number({"atkwin", "result", "resultcode", "win"}) == 1;
    if (const auto attacker = record.part({"atk", "ack"}), defender = record.part({"def"}); attacker && defender) {
        report.atk = readTeam(*attacker);
        report.def = readTeam(*defender);
    } else if (record.has("atk_name")) {
        report.atk.who = readPlayer(record, "atk_");
        report.def.who = readPlayer(record, "def_");
    } else if (record.has("rival_name")) {  // the record names only the player's rival
        report.atk.who = ownCard();
        report.def.who = readPlayer(record, "rival_");
        if (!record.number({"challenger"})) {
            std::swap(report.atk, report.def);
            report.attackerWon = !report.attackerWon;
        }
    } else {
        report.atk = readTeam(record);
    }
    report.time = record.number({"create_time", "createtime", "fighttime"});
    report.battle = record.number({"battleid"});
    report.instance = instanceName(record.number({"instance"}));
    report.change = record.number({"off_score", "off_rank"});
    report.stage = record.number({"stage"});
    report.round = record.number({"round"});
    report.maxround = record.number({"maxround"});
    report.notes = record.all<battle::NoteItem>({"note"});
    return report;
}

std::vector<Report> newestFirst(std::vector<Report> reports) {
    std::stable_sort(reports.begin(), reports.end(), g_sort_table_max(&Report::time));
    return reports;
}

TextId outcomeText(const Report& report, int64_t playerid) {
    const bool attacked = !report.defendedBy(playerid);
    return outcomeText(attacked, attacked == report.attackerWon);
}

TextId outcomeText(bool attacked, bool won) {
    if (attacked) return won ? 832 /*进攻胜利*/ : 833 /*进攻失败*/;
    return won ? 924 /*防守胜利*/ : 925 /*防守失败*/;
}
