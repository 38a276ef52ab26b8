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
    const std::vector<hero::Hero> guests = guestsOf(session, lineuptype);
    const lineup::Lineup& saved = session.role->lineup(lineuptype);
    const auto isPlaced = [&](const hero::Hero& guest) {
        return std::count(saved.heroid.begin(), saved.heroid.end(), guest.id);
    };
    if (std::any_of(guests.begin(), guests.end(), isPlaced))
        team = teamOf(*session.role, saved);  // a line-up may consist of guests only
    team.heroes.insert(team.heroes.end(), guests.begin(), guests.end());
    return teamSide(session, self(session), team);
}

static const Handler list([](Session& session, const lineup::MSG_LINEUP_LIST_REQ&,
                             lineup::MSG_LINEUP_LIST_RESP& answer) { answer.lineups = session.role->lineups; });
static const Handler save([](Session& session, const lineup::MSG_LINEUP_SAVE_REQ& request,
                             lineup::MSG_LINEUP_SAVE_RESP&) {
    Role& role = *session.role;
    lineup::Lineup line{.lineuptype = request.lineuptype,
                        .index = request.index,
                        .formationid = request.formationid,
                        .weaponid = request.weaponid,
                        .heartenid = request.heartenid,
                        .heroid = request.heroid,
                        .relieferid = request.relieferid};
    require(line.lineuptype >= 1 && line.lineuptype <= 30);
    line.heroid.resize(9);
    std::set<int64_t> guests, placed;
    for (const hero::Hero& guest : guestsOf(session, line.lineuptype)) guests.insert(guest.id);
    const auto place = [&](int64_t& id) {
        if (id >= FIRST_GUEST && !guests.count(id)) id = 0;  // a guest who has gone home
        require(!id || ((role.hero(id) || guests.count(id)) && placed.insert(id).second), ERR_NO_HERO);
    };
    std::for_each(line.heroid.begin(), line.heroid.end(), place);
    require(placed.size() <= 5, ERR_NO_HERO);
    place(line.relieferid);
    OnLineup::run(role, line);
    role.setLineup(line);
});
}  // namespace practice
