// Battle reports: a library of matches between computer players, and the role's last battles against players.
#include "practice/fight.h"
#include "practice/rules.h"
#include "practice/rules/gear.h"
#include "proto/warreport.h"
#include "tables/device.h"
#include "tables/fight.h"

namespace practice {
namespace {
using namespace warreport;
constexpr int64_t ARENA = 16, ALL_SERVERS = 26, PERSONAL = 999;
constexpr int64_t CATEGORIES[] = {ARENA, 18, ALL_SERVERS, 20, 22};
constexpr int64_t IN_A_CATEGORY = 3,
                  FIRST_OWN = 10000;  // the id of a library report is category * 100 + number

struct ReportShelf {
    std::vector<Record> own, collected;  // newest last
    std::set<int64_t> praised;           // today
    std::map<int64_t, int64_t> plays, shares, praises;
    KEEP(own, collected, praised, plays, shares, praises)
};

const Kept<ReportShelf> shelf("battle reports");

warreport::Side sideOf(Session& session, const Person& who) {
    auto side = card<warreport::Side>(session, who);
    Team team = teamOf(session, who.id);
    const Outfit outfit = outfitOf(session, who, team);
    side.itemlist = outfit.items;
    side.totem = outfit.cards;
    side.lineup = team.line;
    side.formationid = team.line.formationid;
    side.server_flag = "S" + std::to_string(who.serverid);
    const std::vector<Person>& all = people(who.serverid);
    side.rank = 1 + std::count_if(all.begin(), all.end(), [&](const Person& other) { return other.power > who.power; });
    for (const hero::Hero& hero : team.heroes)
        (hero.id == team.line.relieferid ? side.reliefer : side.herolist.emplace_back()) = hero;
    return side;
}

Record recordOf(Session& session, int64_t id, int64_t category, int64_t battleid, const battle::BattleData& data,
                const Person& attacker, const Person& defender) {
    return {.id = id,
            .fighttype = category,
            .battleid = battleid,
            .result = data.returncode == 1,
            .maxround = data.maxround,
            .round = int64_t(data.round.size()),
            .instance = session.role->player.instance,
            .note = data.notes,
            .ack = sideOf(session, attacker),
            .def = sideOf(session, defender),
            .create_time = session.now()};
}

Record libraryReport(Session& session, int64_t id) {
    const int64_t category = id / 100, number = id % 100;
    require(
        std::count(std::begin(CATEGORIES), std::end(CATEGORIES), category) && number >= 1 && number <= IN_A_CATEGORY,
        ERR_NO_BATTLE);
    Record& record = session.remembered<std::map<int64_t, Record>>()[id];  // computed once for each client
    if (!record.id) {
        const size_t place = size_t(category * 3 + number * 17) % 120;
        const Person& attacker = people(session.serverid)[place + size_t(number % 2)];
        const Person& defender =
            people(category == ALL_SERVERS ? session.serverid % SERVERS + 1 : session.serverid)[place + 2];
        const int64_t battleid = exhibition(FIGHT_TYPE_100, attacker.id, defender.id);
        record = recordOf(session, id, category, battleid, replay(session, battleid), attacker, defender);
        record.play = id * 7 % 190 + 20;
        record.forward = id % 13;
        record.praise = id * 3 % 47;
    }
    record.create_time = session.now() / HOUR * HOUR - number * 2 * HOUR - category * 7 * MINUTE;
    return record;
}

auto withId(int64_t id) {
    return [id](const Record& record) { return record.id == id; };
}

Record anyReport(Session& session, int64_t id) {
    for (const std::vector<Record>* kept : {&shelf(session).own, &shelf(session).collected})
        if (const auto found = std::find_if(kept->begin(), kept->end(), withId(id)); found != kept->end())
            return *found;
    return libraryReport(session, id);
}

// Adds the role's praises, plays and shares to the reports.
std::vector<Record> marked(Session& session, std::vector<Record> records) {
    const ReportShelf& own = shelf(session);
    for (Record& record : records) {
        const auto added = [&](const std::map<int64_t, int64_t>& counts) {
            return counts.count(record.id) ? counts.at(record.id) : 0;
        };
        record.play += added(own.plays);
        record.forward += added(own.shares);
        record.praise += added(own.praises);
        record.praised = int64_t(own.praised.count(record.id));
        record.collection = std::any_of(own.collected.begin(), own.collected.end(), withId(record.id));
    }
    return records;
}

const OnFought keepOwn([](Session& session, const Fight& fought) {
    constexpr size_t KEPT = 10;
    const Person foe = fought.foe.isPlayer ? person(session, fought.foe.id) : Person{};
    if (!foe || fought.data.goundid == FIGHT_TYPE_10002) return;  // the all-hero arena lists its battles itself
    std::vector<Record>& own = shelf(session).own;
    if (own.size() == KEPT) own.erase(own.begin());
    const int64_t category = fought.data.goundid == FIGHT_TYPE_5000 ? ARENA : PERSONAL;
    own.push_back(recordOf(session, FIRST_OWN + fought.id, category, fought.id, fought.data, self(session), foe));
});
const On morning(NewDay, [](Session& session) {
    shelf(session).praised.clear();
    session.role->player.warreportpraise = 0;
});

const Handler library([](Session& session, const MSG_WARREPORT_LIST_REQ& request, MSG_WARREPORT_LIST_RESP& answer) {
    for (const int64_t category : CATEGORIES) {
        const int64_t count = request.fighttype == category ? IN_A_CATEGORY : request.fighttype == 0;
        for (int64_t number = 1; number <= count; number++)
            answer.recordlist.push_back(libraryReport(session, category * 100 + number));
    }
    answer.recordlist = marked(session, std::move(answer.recordlist));
    answer.fighttype = request.fighttype;
    answer.praisenum = session.role->player.warreportpraise;
});
const Handler collection([](Session& session, const MSG_WARREPORT_COLLECTION_LIST_REQ&,
                            MSG_WARREPORT_COLLECTION_LIST_RESP& answer) {
    answer.recordlist = marked(session, shelf(session).collected);
});
const Handler personal([](Session& session, const MSG_WARREPORT_PERSONAL_RECORD_REQ&,
                          MSG_WARREPORT_PERSONAL_RECORD_RESP& answer) {
    answer.recordlist = marked(session, shelf(session).own);
});

const Handler collect([](Session& session, const MSG_WARREPORT_COLLECTION_REQ& request,
                         MSG_WARREPORT_COLLECTION_RESP& answer) {
    constexpr size_t MOST = 20;
    std::vector<Record>& collected = shelf(session).collected;
    const auto known = std::find_if(collected.begin(), collected.end(), withId(request.id));
    require(request.optype ? known == collected.end() && collected.size() < MOST : known != collected.end());
    if (request.optype)
        collected.push_back(anyReport(session, request.id));
    else
        collected.erase(known);
    answer.id = request.id;
});
const Handler praise([](Session& session, const MSG_WARREPORT_PRAISE_REQ& request, MSG_WARREPORT_PRAISE_RESP& answer) {
    answer.id = anyReport(session, request.id).id;
    require(session.role->player.warreportpraise++ < g_tab<TAB_ReVideo>(1)->time, ERR_PRAISES);
    require(shelf(session).praised.insert(request.id).second);
    shelf(session).praises[request.id]++;
    answer.award = session.give({{GOLD, 2000}});
});
const Handler tally([](Session& session, const MSG_WARREPORT_OPERATION_REQ& request) {
    constexpr int64_t PLAYED = 2;
    const int64_t id = anyReport(session, request.id).id;
    (request.optype == PLAYED ? shelf(session).plays : shelf(session).shares)[id]++;
});
}  // namespace
}  // namespace practice
