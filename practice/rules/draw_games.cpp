// Special activities with draws: the limited summon, divination and the egg machine.
#include "practice/rules/games.h"

using namespace activity;

namespace practice {
namespace {
namespace summon {
constexpr int64_t KIND = activities::LimitedSummon, GUARANTEE = 60, DIAMOND_DRAWS = 50, ODDS = 100;

struct Summons {
    int64_t gmid = 0, pool = 1, sinceHero = 0, total = 0, boxes = 0;
    int64_t day = 0, free = 0, forDiamonds = 0;  // the day of the run; the free draw left, and the draws for diamonds
    KEEP(gmid, pool, sinceHero, total, boxes, day, free, forDiamonds)
};

const Kept<Summons> kept("limited summon");
const OwnActivity game({.activityid = KIND, .claim = noClaims});

Summons& today(const Activity& act) {
    Summons& own = stateOf(kept, act);
    if (std::exchange(own.day, act.openday) != act.openday) {
        own.free = 1;
        own.forDiamonds = 0;
    }
    return own;
}

SummonData poolOf(const Activity& act, int64_t id) {
    return {.costid = {DIAMONDS, SENIOR_SCROLL, DIAMONDS, SENIOR_SCROLL},
            .costnum = {220, 1, 2000, 10},
            .upheroid = act.plan.file["heroes"][int(id - 1)].toInt(),
            .upcount = GUARANTEE,
            .id = id};
}

void payFor(const Activity& act, const MSG_ACTIVITY_SUMMON_REQ& request) {
    Summons& own = today(act);
    require(request.count == 1 || request.count == 10);
    if (request.count == 1 && request.costid == SENIOR_SCROLL && std::exchange(own.free, 0)) return;
    const SummonData pool = poolOf(act, own.pool);
    const size_t price = size_t(request.count == 10 ? 2 : 0) + (request.costid != DIAMONDS);
    require(request.costid == pool.costid[price] && request.costnum == pool.costnum[price]);
    if (request.costid == DIAMONDS) require((own.forDiamonds += request.count) <= DIAMOND_DRAWS, ERR_SOLD_OUT);
    act.session.pay({{request.costid, request.costnum}});
}

const Handler info([](Session& session, const MSG_ACTIVITY_OPENSUMMON_REQ&, MSG_ACTIVITY_OPENSUMMON_RESP& answer) {
    const auto act = runningActivity(session, KIND);
    if (!act) return;
    const Summons& own = today(*act);
    answer = {.sinfo = act->sinfo(),
              .summoncount = own.sinceHero,
              .totalsummoncount = own.total,
              .boxstatus = own.boxes,
              .id = own.pool,
              .diamondmax = DIAMOND_DRAWS,
              .diamondcount = own.forDiamonds,
              .free = own.free};
    for (size_t id = 1; id <= act->plan.file["heroes"].size(); id++)
        answer.summlist.push_back(poolOf(*act, int64_t(id)));
    for (const Rule& box : act->plan.data.rule)
        answer.bostlist.push_back({.pos = box.index, .score = conditionOf(box), .rewardid = 0, .reward = box.award});
});
const Handler select([](Session& session, const MSG_ACTIVITY_SELECTSUMMON_REQ& request,
                        MSG_ACTIVITY_SELECTSUMMON_RESP& answer) {
    const Activity act = playedGame(session, KIND);
    answer.id = today(act).pool = counted(request.id, int64_t(act.plan.file["heroes"].size()));
});
const Handler draw([](Session& session, const MSG_ACTIVITY_SUMMON_REQ& request, MSG_ACTIVITY_SUMMON_RESP& answer) {
    const Activity act = playedGame(session, KIND);
    payFor(act, request);
    Summons& own = today(act);
    const auto award = giveDraws(session, request.count, [&]() -> Amounts {
        if (++own.sinceHero < GUARANTEE && luck(session, ODDS))
            return {oneOf(session, pairsOf(act.plan.file["prizes"]))};
        own.sinceHero = 0;
        return {{poolOf(act, own.pool).upheroid, 1}};
    });
    own.total += request.count;
    answer = {.summoncount = own.sinceHero,
              .totalsummoncount = own.total,
              .award = award,
              .diamondmax = DIAMOND_DRAWS,
              .diamondcount = own.forDiamonds,
              .free = own.free};
    session.role->did(Summon, request.count);
    session.role->did(SeniorSummon, request.count);
});
const Handler box([](Session& session, const MSG_ACTIVITY_SUMMONBOX_REQ& request, MSG_ACTIVITY_SUMMONBOX_RESP& answer) {
    const Activity act = playedGame(session, KIND);
    answer.award = openBox(act, request.index, today(act).total, today(act).boxes);
    answer.index = request.index;
    answer.boxstatus = today(act).boxes;
});
}  // namespace summon

// The file's `grades` list the prizes of the plates, the best grade first. A used-up board is replaced by a new one.
namespace divination {
constexpr int64_t KIND = activities::Divination, STONE = 1073, REDRAWS = 3, GUARANTEE = 30, TEN_PRICE = 10;

struct Plates {
    int64_t gmid = 0, day = 0, redraws = 0, sinceBest = 0;
    std::vector<RewardPool> board;
    KEEP(gmid, day, redraws, sinceBest, board)
};

const Kept<Plates> kept("divination");

void lay(const Activity& act, Plates& own) {
    own.board.clear();
    for (const int grade : {0, 1, 2, 2, 2, 3, 3, 3}) {
        const List::Pair prize = oneOf(act.session, pairsOf(act.plan.file["grades"][grade]));
        own.board.push_back({.configid = prize.id, .num = prize.count, .index = int64_t(own.board.size()) + 1});
    }
}

Plates& today(const Activity& act) {
    Plates& own = stateOf(kept, act);
    if (std::exchange(own.day, act.openday) != act.openday) own.redraws = 0;
    if (own.board.empty()) lay(act, own);
    return own;
}

// Draws a plate. The best one only comes by the guarantee or with a small chance.
Amounts takePlate(const Activity& act, Plates& own) {
    const auto isLeft = [](const RewardPool& plate) { return plate.status == 0; };
    const bool best = ++own.sinceBest >= GUARANTEE || !luck(act.session, 2 * GUARANTEE);
    if (best ? !isLeft(own.board[0]) : std::none_of(own.board.begin() + 1, own.board.end(), isLeft)) lay(act, own);
    size_t place = 0;
    while (!best && (place == 0 || !isLeft(own.board[place]))) place = luck(act.session, own.board.size());
    if (best) own.sinceBest = 0;
    own.board[place].status = 1;
    return {{own.board[place].configid, own.board[place].num}};
}

const Handler info([](Session& session, const MSG_ACTIVITY_DIVINATIONINFO_REQ&,
                      MSG_ACTIVITY_DIVINATIONINFO_RESP& answer) {
    const auto act = runningActivity(session, KIND);
    if (!act) return;
    const Plates& own = today(*act);
    answer = {.sinfo = act->sinfo(),
              .refreshnum = own.redraws,
              .maxrefreshnum = REDRAWS,
              .costitemid = STONE,
              .costitemnum = 1,
              .costitemnumten = TEN_PRICE,
              .rewardlist = own.board,
              .des = act->plan.file["motto"].toText(),
              .guaranteenum = own.sinceBest,
              .guaranteetotal = GUARANTEE};
    for (const Value& grade : act->plan.file["grades"].items())
        for (const auto& [id, count] : pairsOf(grade)) answer.rewardpool.push_back({.configid = id, .num = count});
});
const Handler redraw([](Session& session, const MSG_ACTIVITY_DIVINATIONREFRESH_REQ&,
                        MSG_ACTIVITY_DIVINATIONREFRESH_RESP& answer) {
    const Activity act = playedGame(session, KIND);
    Plates& own = today(act);
    require(++own.redraws <= REDRAWS, ERR_SOLD_OUT);
    lay(act, own);
    answer = {.refreshnum = own.redraws, .rewardlist = own.board};
});
const Handler draw([](Session& session, const MSG_ACTIVITY_DIVINATION_REQ& request,
                      MSG_ACTIVITY_DIVINATION_RESP& answer) {
    const Activity act = playedGame(session, KIND);
    require(request.costnum == 1 || request.costnum == 10);
    session.pay({{STONE, request.costnum == 1 ? 1 : TEN_PRICE}});
    Plates& own = today(act);
    const auto award = giveDraws(session, request.costnum, [&] { return takePlate(act, own); });
    answer = {.rewardlist = own.board, .award = award, .guaranteenum = own.sinceBest, .guaranteetotal = GUARANTEE};
});
}  // namespace divination

// The file's `grand` lists [item, count, first pass]; its `prizes` are repeated until they fill the pool.
namespace egg {
constexpr int64_t KIND = activities::EggMachine, TOKEN = 1074, SLOTS = 35, FIRST_PRICE = 40, PRICE_STEP = 5;

struct Machine {
    int64_t gmid = 0, pass = 1, chosen = 0, grandOut = 0, forDiamonds = 0;
    std::vector<TwistedeggGrid> opened;
    std::set<int64_t> taken;  // entries of the pool, from 0
    std::vector<int64_t> won;
    KEEP(gmid, pass, chosen, grandOut, forDiamonds, opened, taken, won)
    int64_t price() const { return FIRST_PRICE + PRICE_STEP * forDiamonds; }
};

const Kept<Machine> kept("egg machine");

std::vector<EggReward> optionsOf(const Activity& act) {
    std::vector<EggReward> options;
    for (const Value& one : act.plan.file["grand"].items())
        options.push_back({.rtype = 1,
                           .id = int64_t(options.size()) + 1,
                           .itemid = one[0].toInt(),
                           .itemnum = one[1].toInt(),
                           .rounds = one[2].toInt()});
    return options;
}

std::vector<EggReward> poolOf(const Activity& act) {  // the grand prize last
    const Amounts prizes = pairsOf(act.plan.file["prizes"]);
    std::vector<EggReward> pool;
    for (size_t i = 0; i + 1 < SLOTS; i++)
        pool.push_back({.itemid = prizes[i % prizes.size()].id, .itemnum = prizes[i % prizes.size()].count});
    if (const int64_t chosen = stateOf(kept, act).chosen) pool.push_back(optionsOf(act)[size_t(chosen - 1)]);
    return pool;
}

const Handler info([](Session& session, const MSG_ACTIVITY_TWISTEDEGGINFO_REQ&,
                      MSG_ACTIVITY_TWISTEDEGGINFO_RESP& answer) {
    const auto act = runningActivity(session, KIND);
    if (!act) return;
    const Machine& own = stateOf(kept, *act);
    answer = {.starttime = act->start,
              .endtime = act->end,
              .chooseitem = own.chosen,
              .rounds = own.pass,
              .costitemid = TOKEN,
              .costitemnum = 1,
              .costdiamod = own.price(),
              .gridlist = own.opened,
              .jackpot = poolOf(*act),
              .bigreward = optionsOf(*act),
              .getbigrewardid = own.won,
              .getbigreward = own.grandOut,
              .sinfo = act->sinfo()};
});
const Handler choose([](Session& session, const MSG_ACTIVITY_TWISTEDEGGCHOOSE_REQ& request,
                        MSG_ACTIVITY_TWISTEDEGGCHOOSE_RESP& answer) {
    const Activity act = playedGame(session, KIND);
    Machine& own = stateOf(kept, act);
    const std::vector<EggReward> options = optionsOf(act);
    own.chosen = counted(request.chooseitem, int64_t(options.size()));
    require(!own.grandOut && !std::count(own.won.begin(), own.won.end(), own.chosen), ERR_CLAIMED);
    require(options[size_t(own.chosen - 1)].rounds <= own.pass, ERR_NOT_REACHED);
    answer = {.chooseitem = own.chosen, .rounds = own.pass, .gridlist = own.opened, .jackpot = poolOf(act)};
});
const Handler open([](Session& session, const MSG_ACTIVITY_TWISTEDEGGREWARD_REQ& request,
                      MSG_ACTIVITY_TWISTEDEGGREWARD_RESP& answer) {
    const Activity act = playedGame(session, KIND);
    Machine& own = stateOf(kept, act);
    const int64_t slot = counted(request.pos, SLOTS);
    require(own.chosen, ERR_NOT_REACHED);
    for (const TwistedeggGrid& before : own.opened) require(before.pos != slot, ERR_CLAIMED);
    if (!session.role->pay({{TOKEN, 1}})) {
        session.pay({{DIAMONDS, own.price()}});
        own.forDiamonds++;
    }
    int64_t entry = 0;
    do entry = int64_t(luck(session, SLOTS));
    while (!own.taken.insert(entry).second);
    const EggReward prize = poolOf(act)[size_t(entry)];
    own.opened.push_back({.pos = slot, .itemid = prize.itemid, .itemnum = prize.itemnum});
    if (entry == SLOTS - 1) {
        own.grandOut = 1;
        own.won.push_back(own.chosen);
    }
    answer = {.pos = slot,
              .award = session.give({{prize.itemid, prize.itemnum}}),
              .costdiamod = own.price(),
              .gridlist = own.opened,
              .jackpot = poolOf(act),
              .getbigrewardid = own.won,
              .getbigreward = own.grandOut};
});
const Handler next([](Session& session, const MSG_ACTIVITY_TWISTEDEGGNEXT_REQ&,
                      MSG_ACTIVITY_TWISTEDEGGNEXT_RESP& answer) {
    const Activity act = playedGame(session, KIND);
    Machine& own = stateOf(kept, act);
    require(own.grandOut, ERR_NOT_REACHED);
    require(own.won.size() < optionsOf(act).size(), ERR_CLAIMED);  // without a grand prize no slot can be opened
    own = {.gmid = own.gmid, .pass = own.pass + 1, .won = own.won};
    answer = {.rounds = own.pass, .jackpot = poolOf(act)};
});
}  // namespace egg
}  // namespace
}  // namespace practice
