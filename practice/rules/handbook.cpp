// The handbook: an entry for every kind of hero that the role has ever had, each with one reward.
#include <utility>

#include "practice/activity.h"
#include "practice/rules.h"
#include "tables/collection.h"

namespace practice {

static const Kept<std::map<int64_t, hero::HandbookEntry>> book("handbook");

static void note(Role& role, const hero::Hero& hero) {
    hero::HandbookEntry& entry = book(role)[hero.configid];
    entry.configid = hero.configid;
    entry.star = std::max(entry.star, hero.star);
}

static const OnNewHero collect([](Role& role, hero::Hero& hero) { note(role, hero); });

static const Handler list([](Session& session, const hero::MSG_HERO_HANDBOOK_REQ&,
                             hero::MSG_HERO_HANDBOOK_RESP& answer) {
    for (const hero::Hero& hero : session.role->heroes) note(*session.role, hero);  // their stars may have risen
    for (const auto& [configid, entry] : book(session)) answer.handlist.push_back(entry);
});
static const Handler claim([](Session& session, const hero::MSG_HERO_HANDBOOKREWARD_REQ& request,
                              hero::MSG_HERO_HANDBOOKREWARD_RESP&) {
    require(book(session).count(request.configid), ERR_NO_HERO);
    require(!std::exchange(book(session)[request.configid].getreward, 1), ERR_CLAIMED);
    const List reward = g_tab<TAB_Biography>(request.configid)->u_Reward[0];
    session.give({{reward[0], reward[1]}});
});
}  // namespace practice
