#pragma once
#include "cache/team.h"
#include "proto/battle.h"
#include "tables/ids.h"

// A battle that the server has kept, as lists of records show it. A side has heroes only where the message tells them.
struct Report {
    Team atk, def;
    bool attackerWon = false;
    int64_t time = 0;
    int64_t battle = 0;    // for the replay
    std::string instance;  // that keeps it; empty: the player's own
    int64_t change = 0;    // of the score or the place
    int64_t stage = 0;
    int64_t round = 0, maxround = 0;  // of a tournament, or those that were fought
    std::vector<battle::NoteItem> notes;

    bool defendedBy(int64_t playerid) const { return def.who.id == playerid && atk.who.id != playerid; }
};

// From any record of a battle. One that names a single player (who has cleared a floor) has him as the attacker.
Report readReport(const AnyRecord&);
template <class Record>
std::vector<Report> readReports(const std::vector<Record>& records) {
    std::vector<Report> reports;
    for (const Record& record : records) reports.push_back(readReport(record));
    return reports;
}
std::vector<Report> newestFirst(std::vector<Report>);
TextId outcomeText(const Report&, int64_t playerid);  // the text id: attack won or lost, defence held or lost
TextId outcomeText(bool attacked, bool won);
