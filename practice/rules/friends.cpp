// Friends among the computer players. They accept applications after a moment, apply themselves and give daily gifts.
#include "practice/rules/friends.h"

#include "practice/rules.h"
#include "practice/rules/rankings.h"
#include "proto/nfriend.h"
#include "tables/global_value.h"

namespace practice {
namespace {
using namespace nfriend;
enum Relation : int64_t { IsFriend, IsBlacklisted, HasGiven, HasApplied };  // values of `ftype`
constexpr int64_t GIFT = 10, GIVEN_A_DAY = 10, COLLECTED_A_DAY = 70;
constexpr int64_t ERR_APPLICATIONS = 1033, ERR_FRIENDS_FULL = 2702, ERR_FRIENDS_ALREADY = 2703, ERR_BLACKLISTED = 2704;

struct Relations {
    std::set<int64_t> friends, blacklist, gifts, applicants;
    std::set<int64_t> given;             // friends who got a gift today
    std::map<int64_t, int64_t> asked;    // players who will accept an application, and when
    int64_t collected = 0, applied = 0;  // today
    KEEP(friends, blacklist, gifts, applicants, given, asked, collected, applied)

    bool knows(int64_t id) const { return friends.count(id) || blacklist.count(id) || applicants.count(id); }
};

const Kept<Relations> relations("friends");

Friend entry(Session& session, const Person& who, Relation relation = IsFriend) {
    Friend one = card<Friend>(session, who);
    one.ftype = relation;
    one.offtime = who.away ? session.now() - who.away : 0;
    one.present = int64_t(relations(session).given.count(who.id));
    one.instance = instanceOf(session, who.serverid);
    return one;
}

void tellOf(Session& session, int64_t id, Relation relation) {
    if (session.inScene) session.push(MSG_NFRIEND_UPDATE_RESP{.player = entry(session, person(session, id), relation)});
}

std::vector<Person> strangers(Session& session, size_t count) {
    std::vector<Person> some =
        peopleNear(session.serverid, session.role->player.fightpower, 12, session.role->random());
    const Relations& own = relations(session);
    some.erase(std::remove_if(some.begin(), some.end(), [&](const Person& who) { return own.knows(who.id); }),
               some.end());
    std::shuffle(some.begin(), some.end(), session.role->random);
    some.resize(std::min(some.size(), count));
    return some;
}

bool hasRoom(const Relations& own) { return int64_t(own.friends.size()) < globalValue(MOST_FRIENDS); }

void befriend(Relations& own, int64_t id) {
    own.applicants.erase(id);
    own.asked.erase(id);
    own.friends.insert(id);
}

void meet(Session& session, size_t friends, size_t applicants) {
    for (const Person& who : strangers(session, friends)) {
        relations(session).gifts.insert(who.id);
        befriend(relations(session), who.id);
    }
    for (const Person& who : strangers(session, applicants)) {
        relations(session).applicants.insert(who.id);
        tellOf(session, who.id, HasApplied);
    }
}

const On newcomer(NewRole, [](Session& session) { meet(session, 1, 0); });
const On veteran(Veteran, [](Session& session) { meet(session, 6, 2); });
const On morning(NewDay, [](Session& session) {
    Relations& own = relations(session);
    for (const int64_t id : own.given)  // friends return yesterday's gifts
        if (own.friends.count(id) && own.gifts.insert(id).second) tellOf(session, id, HasGiven);
    own.given.clear();
    own.collected = own.applied = session.role->player.friend_apply_count = 0;
    if (own.applicants.size() < 5) meet(session, 0, 1);
});
const On acceptance(Tick, [](Session& session) {
    Relations& own = relations(session);
    for (const auto& [id, time] : std::map(own.asked)) {
        if (time > session.now()) continue;
        own.asked.erase(id);
        session.role->player.friend_apply_count = own.applied;  // before this update the client counts by itself
        if (!hasRoom(own) || own.blacklist.count(id)) continue;
        befriend(own, id);
        tellOf(session, id, IsFriend);
    }
});

const Handler listAll([](Session& session, const MSG_NFRIEND_LIST_REQ&, MSG_NFRIEND_LIST_RESP& answer) {
    const Relations& own = relations(session);
    const std::set<int64_t>* const lists[] = {&own.friends, &own.blacklist, &own.gifts, &own.applicants};
    for (const Relation relation : {IsFriend, IsBlacklisted, HasGiven, HasApplied})
        for (const int64_t id : *lists[relation])
            answer.player.push_back(entry(session, person(session, id), relation));
    answer.presentnum = int64_t(own.given.size());
    answer.getpresentnum = own.collected;
});
const Handler recommend([](Session& session, const MSG_NFRIEND_RECOMMEND_REQ&, MSG_NFRIEND_RECOMMEND_RESP& answer) {
    for (const Person& who : strangers(session, 5)) answer.player.push_back(entry(session, who));
});
const Handler search([](Session& session, const MSG_NFRIEND_FIND_PLAYER_REQ& request,
                        MSG_NFRIEND_FIND_PLAYER_RESP& answer) {
    for (const Person& who : people(session.serverid))
        if (answer.player.size() < 20 && who.name.find(request.playername) != std::string::npos)
            answer.player.push_back(entry(session, who));
});

const Handler applyTo([](Session& session, const MSG_NFRIEND_APPLY_REQ& request, MSG_NFRIEND_APPLY_RESP& answer) {
    Relations& own = relations(session);
    const int64_t id = request.playerid;
    require(person(session, id) && id != session.role->player.id, ERR_NO_PLAYER);
    require(!own.friends.count(id), ERR_FRIENDS_ALREADY);
    require(!own.blacklist.count(id), ERR_BLACKLISTED);
    require(hasRoom(own), ERR_FRIENDS_FULL);
    require(own.applied++ < globalValue(MOST_FRIEND_APPLICATIONS), ERR_APPLICATIONS);
    require(own.asked.emplace(id, session.now() + 3).second, ERR_APPLIED);
    answer.myApplyListLastId = id;
});
const Handler answerOne([](Session& session, const MSG_NFRIEND_DO_APPLY_REQ& request,
                           MSG_NFRIEND_DO_APPLY_RESP& answer) {
    Relations& own = relations(session);
    require(own.applicants.erase(request.playerid), ERR_NO_PLAYER);
    answer.agree = request.agree == 1;
    if (!answer.agree) return session.push(MSG_NFRIEND_DELETE_RESP{.playerid = request.playerid, .ftype = HasApplied});
    require(hasRoom(own), ERR_FRIENDS_FULL);
    befriend(own, request.playerid);
    answer.player = entry(session, person(session, request.playerid));
});
const Handler answerAll([](Session& session, const MSG_NFRIEND_AUTODO_APPLY_REQ& request,
                           MSG_NFRIEND_AUTODO_APPLY_RESP& answer) {
    Relations& own = relations(session);
    answer.agree = request.agree == 1;
    require(!answer.agree || hasRoom(own), ERR_FRIENDS_FULL);
    for (const int64_t id : std::set(own.applicants))
        if (!answer.agree) {
            own.applicants.erase(id);
            session.push(MSG_NFRIEND_DELETE_RESP{.playerid = id, .ftype = HasApplied});
        } else if (hasRoom(own)) {
            befriend(own, id);
            tellOf(session, id, IsFriend);
        }
});

const Handler present([](Session& session, const MSG_NFRIEND_PRESENT_REQ& request, MSG_NFRIEND_PRESENT_RESP& answer) {
    Relations& own = relations(session);
    const int64_t count = counted(int64_t(request.friendid.size()));
    for (const int64_t id : request.friendid) require(own.friends.count(id) && own.given.insert(id).second);
    answer.presentnum = counted(int64_t(own.given.size()), GIVEN_A_DAY);
    answer.friendid = request.friendid;
    answer.award = session.give({{FRIENDSHIP, GIFT * count}});
    session.role->did(FriendGift, count);
});
const Handler collect([](Session& session, const MSG_NFRIEND_GETPRESENT_REQ& request,
                         MSG_NFRIEND_GETPRESENT_RESP& answer) {
    Relations& own = relations(session);
    const int64_t count = counted(int64_t(request.friendid.size()), COLLECTED_A_DAY - own.collected);
    for (const int64_t id : request.friendid) require(own.gifts.erase(id));
    answer.getpresentnum = own.collected += count;
    answer.friendid = request.friendid;
    answer.award = session.give({{FRIENDSHIP, GIFT * count}});
});

const Handler part([](Session& session, const MSG_NFRIEND_REMOVE_REQ& request, MSG_NFRIEND_REMOVE_RESP& answer) {
    Relations& own = relations(session);
    answer.playerid = request.playerid;
    answer.ftype = request.ftype == IsBlacklisted;
    require((answer.ftype ? own.blacklist : own.friends).erase(request.playerid), ERR_NO_PLAYER);
    own.gifts.erase(request.playerid);
});
const Handler shun([](Session& session, const MSG_NFRIEND_ADD_BLACK_REQ& request, MSG_NFRIEND_ADD_BLACK_RESP&) {
    Relations& own = relations(session);
    const int64_t id = request.playerid;
    require(person(session, id) && id != session.role->player.id, ERR_NO_PLAYER);
    require(own.blacklist.insert(id).second, ERR_BLACKLISTED);
    counted(int64_t(own.blacklist.size()), globalValue(MOST_BLACKLISTED));
    own.gifts.erase(id);
    own.applicants.erase(id);
    if (own.friends.erase(id)) session.push(MSG_NFRIEND_DELETE_RESP{.playerid = id, .ftype = IsFriend});
    tellOf(session, id, IsBlacklisted);
});
}  // namespace

std::set<int64_t> friendsOf(Session& session) { return relations(session).friends; }
}  // namespace practice
