// Support companions: the stories whose reward is the first companion, free dates, and the four tracks of growth.
#include "practice/rules/companions.h"

#include "battle/battle_table.h"
#include "cache/companions.h"
#include "frame/numbers.h"
#include "practice/activity.h"
#include "practice/fight.h"
#include "practice/rules/games.h"
#include "practice/rules/lineups.h"
#include "practice/rules/vip.h"
#include "tables/global_value.h"
#include "tables/local_data.h"
#include "tables/player.h"
#include "tables/skill.h"

namespace practice {
using namespace hearten;

namespace {
enum : int64_t { ERR_COMPANION_OWNED = 3001, ERR_NO_DATE = 3002, ERR_DATE_LEVEL = 3003 };

struct Companions {
    std::map<int64_t, Companion> owned;
    std::map<int64_t, int64_t> bonus;  // sum of all companions, by attribute
    std::set<int64_t> rewarded;
    int64_t giftTaken = 0;
    int64_t datesSpent = 0, since = 0;  // used free dates; the next one comes back some time after `since`
    KEEP(owned, bonus, rewarded, giftTaken, datesSpent, since)
};
}  // namespace

static const Kept<Companions> friends("companions");

static void strengthenHeroes(Session& session) {
    Companions& own = friends(session);
    own.bonus.clear();
    for (const auto& [configid, one] : own.owned)
        for (const List::Pair& part : wholeBonus(one)) own.bonus[part.id] += part.count;
    session.role->rateHeroes();
}

static const OnHeroValues cheered([](Role& role, const hero::Hero&, HeroValues& values) {
    for (const auto& [attribute, value] : friends(role).bonus) values.add(attribute, value);
});
static const OnLineup supporterOwned([](Role& role, const lineup::Lineup& line) {
    require(!line.heartenid || friends(role).owned.count(line.heartenid));
});
static const OnSide supported([](Role& role, const lineup::Lineup& line, Side& side) {
    const auto supporter = friends(role).owned.find(line.heartenid);
    if (supporter == friends(role).owned.end()) return;
    const Companion& grown = supporter->second;
    for (Combatant& one : side.fighters) {
        if (one.warrior.wtype != supporterType) continue;
        one.warrior.level = grown.lv;
        one.warrior.skill = {skillAtLevel(g_tab<TAB_Hearten>(grown.configid)->Skill, grown.skilllv)->id};
    }
});

// --- meeting ---------------------------------------------------------------------------------------------------------
bool welcomeCompanion(Session& session, int64_t configid) {
    const Companion fresh{.configid = configid, .lv = 1, .skilllv = 1};
    require(dateRow(fresh).id >= 0);
    const bool isNew = friends(session).owned.emplace(configid, fresh).second;
    strengthenHeroes(session);
    return isNew;
}

static const On newGift(NewDay, [](Session& session) { friends(session).giftTaken = 0; });
static const Handler daily([](Session& session, const MSG_HEARTEN_DAILY_REQ&, MSG_HEARTEN_DAILY_RESP& answer) {
    require(!friends(session).owned.count(FIRST_COMPANION), ERR_COMPANION_OWNED);
    require(!std::exchange(friends(session).giftTaken, 1), ERR_CLAIMED);
    answer.award = session.giveDrop(g_tab<TAB_HeartenOpen>(1)->DailyGift);
});
static const Handler chapter([](Session& session, const MSG_HEARTEN_REWARD_REQ& request,
                                MSG_HEARTEN_REWARD_RESP& answer) {
    const auto row = g_tab<TAB_HeartenOpen>(request.configid);
    require(row);
    require(session.role->player.lv >= row->Level, ERR_LEVEL);
    require(friends(session).rewarded.insert(row->id).second, ERR_CLAIMED);
    answer.award = session.giveDrop(row->FirstCLear);
});
static const Handler activate([](Session& session, const MSG_HEARTEN_OPEN_REQ&, MSG_HEARTEN_OPEN_RESP&) {
    require(friends(session).rewarded.size() >= g_tabSrc<TAB_HeartenOpen>().size(), ERR_NOT_REACHED);
    require(welcomeCompanion(session, FIRST_COMPANION), ERR_COMPANION_OWNED);
});
static const On veteran(Veteran, [](Session& session) {
    Companions& own = friends(session);
    for (const TAB_HeartenOpen& row : g_tabSrc<TAB_HeartenOpen>()) own.rewarded.insert(row.id);
    own.owned[FIRST_COMPANION] = {
        .configid = FIRST_COMPANION, .exp = 120, .lv = 7, .skilllv = 1, .refinelv = 6, .sealcount = 20};
    strengthenHeroes(session);
});

// --- growing ---------------------------------------------------------------------------------------------------------
static Companion& ownCompanion(Session& session, int64_t configid) {
    const auto found = friends(session).owned.find(configid);
    require(found != friends(session).owned.end());
    return found->second;
}

static void payFor(Session& session, const GrowthStep& step) {
    require(!step.top);
    require(step.refusal.empty(), ERR_DATE_LEVEL);
    session.pay(step.cost);
}

static void tellGrowth(Session& session, const Companion& one) {
    strengthenHeroes(session);
    session.pushAfterAnswer(MSG_HEARTEN_UPDATE_RESP{.hearten = one});
}

static int64_t date(Session& session, Companion& one) {  // returns the gained experience
    if (dateStep(one).top) return 0;
    const TAB_HeartenLevel& row = dateRow(one);
    const int64_t least = row.u_GrowUp[0], most = std::max<int64_t>(row.u_GrowUp[1], least);
    const int64_t gain = least + int64_t(luck(session, size_t(most - least + 1)));
    one.exp += gain;
    if (one.exp >= row.Exp) {
        one.lv++;
        one.exp = 0;
    }
    return gain;
}

static const Handler paidDate([](Session& session, const MSG_HEARTEN_UPLV_REQ& request, MSG_HEARTEN_UPLV_RESP&) {
    Companion& one = ownCompanion(session, request.configid);
    payFor(session, dateStep(one));
    date(session, one);
    tellGrowth(session, one);
});
static const Handler gifts([](Session& session, const MSG_HEARTEN_SEAL_REQ& request, MSG_HEARTEN_SEAL_RESP&) {
    Companion& one = ownCompanion(session, request.configid);
    require(counted(request.num) <= giftsLeft(one), ERR_DATE_LEVEL);
    session.pay({{giftOf(one), request.num}});
    one.sealcount += request.num;
    tellGrowth(session, one);
});
static const Handler train([](Session& session, const MSG_HEARTEN_SKILL_REQ& request, MSG_HEARTEN_SKILL_RESP&) {
    Companion& one = ownCompanion(session, request.configid);
    payFor(session, skillStep(one));
    one.skilllv++;
    tellGrowth(session, one);
});
static const Handler favour([](Session& session, const MSG_HEARTEN_REFINE_REQ& request, MSG_HEARTEN_REFINE_RESP&) {
    Companion& one = ownCompanion(session, request.configid);
    payFor(session, favourStep(one));
    one.refinelv++;
    tellGrowth(session, one);
});

// --- free dates ------------------------------------------------------------------------------------------------------
static int64_t freeDates(Session& session) {
    return std::max<int64_t>(vipAllowance(session, FREE_DATES) - friends(session).datesSpent, 0);
}

template <class Message>
static void tellDates(Session& session, Message& message) {
    message.free_time = friends(session).datesSpent ? friends(session).since : 0;
    message.free_count = freeDates(session);
}

static const On datesReturn(Tick, [](Session& session) {
    Companions& own = friends(session);
    const int64_t pause = globalValue(FREE_DATE_SECONDS);
    const int64_t back = std::min(divided(session.now() - own.since, pause), own.datesSpent);
    if (back <= 0) return;
    own.datesSpent -= back;
    own.since += back * pause;
    MSG_HEARTEN_FREE_INFO_RESP news;
    tellDates(session, news);
    session.push(news);
});

// Spends free dates, each with a random companion of the role. Returns the companions and the experience gained.
static std::vector<List::Pair> spendDates(Session& session, int64_t count) {
    Companions& own = friends(session);
    require(!own.owned.empty() && freeDates(session) > 0, ERR_NO_DATE);
    if (!own.datesSpent) own.since = session.now();
    own.datesSpent += count;
    std::vector<List::Pair> dates;
    std::set<int64_t> met;
    while (count-- > 0) {
        Companion& one = std::next(own.owned.begin(), int64_t(luck(session, own.owned.size())))->second;
        dates.push_back({one.configid, date(session, one)});
        met.insert(one.configid);
    }
    for (const int64_t configid : met) tellGrowth(session, own.owned[configid]);
    return dates;
}

static const Handler oneDate([](Session& session, const MSG_HEARTEN_FREE_REQ&, MSG_HEARTEN_FREE_RESP& answer) {
    const List::Pair spent = spendDates(session, 1)[0];
    answer.heartenid = spent.id;
    answer.add_exp = spent.count;
    tellDates(session, answer);
});
static const Handler allDates([](Session& session, const MSG_HEARTEN_AUTO_REQ&, MSG_HEARTEN_AUTO_RESP& answer) {
    for (const auto& [configid, gain] : spendDates(session, freeDates(session))) {
        answer.heartenid.push_back(configid);
        answer.add_exp.push_back(gain);
    }
    tellDates(session, answer);
});

static const Handler list([](Session& session, const MSG_HEARTEN_LIST_REQ&, MSG_HEARTEN_LIST_RESP& answer) {
    const Companions& own = friends(session);
    for (const auto& [configid, one] : own.owned) answer.hearten.push_back(one);
    answer.rewarded.assign(own.rewarded.begin(), own.rewarded.end());
    answer.daily_awarded = own.giftTaken;
    tellDates(session, answer);
});
}  // namespace practice
