#pragma once
#include "cache/team.h"
#include "proto/battle.h"
#include "tables/ids.h"

// A battle that the server has stored, as lists of records show it. A side has heroes only if the message has them.
struct Report {
    Team atk, def;
    bool attackerWon = false;
    int64_t time = 0;
    int64_t battle = 0;    // for the replay
    std::string instance;  // the server that stores the battle; empty: the player's own
    int64_t change = 0;    // change of the score or the place
    int64_t stage = 0;
    int64_t round = 0, maxround = 0;  // of a tournament, or the rounds of the battle
    std::vector<battle::NoteItem> notes;

    bool defendedBy(int64_t playerid) const { return def.who.id == playerid && atk.who.id != playerid; }
};

// From any record of a battle. A single player in it, such as the one who cleared a floor, becomes the attacker.
Report readReport(const AnyRecord&);

template <class Record>
std::vector<Report> readReports(const std::vector<Record>& records) {
    std::vector<Report> reports;
    for (const Record& record : records) reports.push_back(readReport(record));
    return reports;
}

std::vector<Report> newestFirst(std::vector<Report>);
TextId outcomeText(const Report&, int64_t playerid);  // attack won or lost, defence held or lost
TextId outcomeText(bool attacked, bool won);
