// Saving and listing line-ups.
#include "practice/rules/lineups.h"

#include "practice/rules.h"

namespace practice {

static std::vector<hero::Hero> guestsOf(Session& session, int64_t lineuptype) {
    std::vector<hero::Hero> guests;
    OnGuests::run(session, lineuptype, guests);
    return guests;
}
Side sideWithGuests(Session& session, int64_t lineuptype) {
    Team team = teamOf(session, session.role->player.id, lineuptype);
    for (const hero::Hero& guest : guestsOf(session, lineuptype)) team.heroes.push_back(guest);
    return teamSide(session, self(session), team);
}

static const Handler list([](Session& session, const lineup::MSG_LINEUP_LIST_REQ&,
                             lineup::MSG_LINEUP_LIST_RESP& answer) { answer.lineups = session.role->lineups; });
static const Handler save([](Session& session, const lineup::MSG_LINEUP_SAVE_REQ& request,
                             lineup::MSG_LINEUP_SAVE_RESP&) {
    Role& role = *session.role;
    lineup::Lineup line{request.lineuptype, request.index,  request.formationid, request.weaponid,
                        request.heartenid,  request.heroid, request.relieferid};
    require(line.lineuptype >= 1 && line.lineuptype <= 30);
    line.heroid.resize(9);
    std::set<int64_t> guests, placed;
    for (const hero::Hero& guest : guestsOf(session, line.lineuptype)) guests.insert(guest.id);
    const auto place = [&](int64_t id) {
        require(!id || ((role.hero(id) || guests.count(id)) && placed.insert(id).second), ERR_NO_HERO);
    };
    std::for_each(line.heroid.begin(), line.heroid.end(), place);
    place(line.relieferid);
    role.setLineup(line);
});
}  // namespace practice
