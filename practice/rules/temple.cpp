// The hall of heroes. Each role has its own hall. At first, some of the best computer players hold seats.
#include "proto/temple.h"

#include "practice/fight.h"
#include "practice/rules.h"
#include "practice/rules/arena.h"
#include "practice/rules/profile.h"
#include "tables/adventure.h"
#include "tables/fight.h"
#include "tables/global_value.h"

namespace practice {
namespace {
using namespace temple;
constexpr size_t KEPT_LOGS = 10;
constexpr int64_t ERR_COOLDOWN = 1018;

struct Hall {
    std::vector<Seat> seats;
    int64_t faildtime = 0;
    KEEP(seats, faildtime)
};

const Kept<Hall> hall("temple");

Holder holderOf(const Person& who) {
    return {.id = who.id,
            .name = who.name,
            .configid = who.modelid,
            .lv = who.lv,
            .headid = who.head,
            .headframe = who.frame};
}

Log logOf(Session& session, const Person& who, int64_t evolutions, int64_t battleid, bool won) {
    const Team team = teamOf(session, who.id);
    Log log{.name = who.name,
            .powerval = team.power(),
            .fighttime = session.now(),
            .result = won,
            .evolutioncount = evolutions,
            .battleid = battleid,
            .linetype = team.line.formationid};
    for (const hero::Hero& hero : team.heroes)
        (hero.id == team.line.relieferid ? log.reliefer : log.linelist.emplace_back()) = {
            .configid = hero.configid, .lv = hero.lv, .starlv = hero.star};
    return log;
}

std::vector<Seat>& seatsOf(Session& session) {
    std::vector<Seat>& seats = hall(session).seats;
    for (Seat& seat : seats)
        if (seat.info.id == session.role->player.id) seat.info = holderOf(self(session));  // he may have a new name
    if (!seats.empty()) return seats;
    const std::vector<Person>& best = people(session.serverid);
    for (const TAB_Temple& row : g_tabSrc<TAB_Temple>()) {
        Seat& seat = seats.emplace_back(Seat{.pos = row.id});
        if (row.id % 3 == 0 || size_t(row.id) >= best.size()) continue;  // only its guard holds this seat
        const Person &holder = best[size_t(row.id) - 1], &beaten = best[size_t(row.id)];
        seat.info = holderOf(holder);
        seat.evolutioncount = 5;
        seat.loglist = {logOf(session, holder, 5, decidedMatch(FIGHT_TYPE_3003, holder.id, beaten.id, true), true)};
    }
    return seats;
}

Seat& seatAt(Session& session, int64_t pos) {
    for (Seat& seat : seatsOf(session))
        if (seat.pos == pos) return seat;
    refuse();
}

void takeSeat(Session& session, Seat& won) {
    for (Seat& seat : seatsOf(session)) {
        if (seat.info.id != session.role->player.id) continue;
        seat.info = {};
        takeAppearance(session, OfTitle, g_tab<TAB_Temple>(seat.pos)->GetTitle);
    }
    won.info = holderOf(self(session));
    giveAppearance(session, OfTitle, g_tab<TAB_Temple>(won.pos)->GetTitle);
}

const Handler open([](Session& session, const MSG_TEMPLE_OPEN_REQ&, MSG_TEMPLE_OPEN_RESP& answer) {
    answer = {.arenarank = arenaRank(session), .faildtime = hall(session).faildtime, .bosslist = seatsOf(session)};
});
const Handler look([](Session& session, const MSG_TEMPLE_BOSSINFO_REQ& request, MSG_TEMPLE_BOSSINFO_RESP& answer) {
    answer = {.pos = request.pos, .bossdata = seatAt(session, request.pos)};
});
// Each evolution makes a seat's guards 1% stronger.
const Handler challenge([](Session& session, const MSG_TEMPLE_CHALLENGE_REQ& request,
                           MSG_TEMPLE_CHALLENGE_RESP& answer) {
    Seat& seat = seatAt(session, request.pos);
    const auto row = g_tab<TAB_Temple>(seat.pos);
    require(seat.info.id != session.role->player.id);
    require(session.role->player.lv >= g_tab<TAB_Adventure>(TEMPLE_MODE)->OpenLv, ERR_LEVEL);
    require(arenaRank(session) <= row->NeedArena, ERR_NOT_REACHED);
    require(hall(session).faildtime + row->CdTime <= session.now(), ERR_COOLDOWN);

    const int64_t evolutions = seat.evolutioncount + counted(request.evolutioncount, 10);
    Side guards = monsterSide(row->u_Monster.pairs(), row->Formationid, seat.info.id ? seat.info.name : row->s_Name);
    for (Combatant& guard : guards.fighters) guard.warrior.level = evolutions / 2 + globalValue(TEMPLE_GUARD_LEVEL);
    Fight fought = fight(session, FIGHT_TYPE_3003, ownSide(session), guards.scale(100 + evolutions));
    answer.data = std::move(fought.data);
    seat.loglist.push_back(logOf(session, self(session), evolutions, fought.id, fought.won));
    if (seat.loglist.size() > KEPT_LOGS) seat.loglist.erase(seat.loglist.begin());
    if (!fought.won) return void(hall(session).faildtime = session.now());
    seat.evolutioncount = evolutions;
    takeSeat(session, seat);
});
}  // namespace
}  // namespace practice
