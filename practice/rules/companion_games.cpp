// The companions' two games: the card board and the tower of prizes.
#include "cache/activity_rules.h"
#include "cache/card_board.h"
#include "practice/rules/games.h"
#include "tables/common.h"

namespace practice {
using namespace activity;
using namespace cardBoard;

static Activity openGame(Session& session, int64_t activityid) {
    const Activity act = playedGame(session, activityid);
    require(session.now() < act.end, ERR_ACTIVITY_OVER);
    return act;
}

static std::vector<Rule> rulesOf(const Activity& act, int64_t type) {
    return ActivityRecord{act.plan.data}.rulesOf(type);
}

static std::vector<item::Award> claimMissionOrGoods(const Activity& act, const Rule& rule, int64_t count) {
    require(rule.ruletype < FIRST_OWN);
    return act.claimUsually(rule, count);
}

// --- the card board --------------------------------------------------------------------------------------------------
namespace {
struct Board {
    int64_t gmid = 0, templateid = 1, refreshes = 0;
    std::set<int64_t> up, paid;  // positions of open cards; lines whose prize was given
    KEEP(gmid, templateid, refreshes, up, paid)
};
}  // namespace

static const Kept<Board> boards("card board");

static void showBoard(const Activity& act, ActivityRecord& record) {
    const Board& board = stateOf(boards, act);
    for (Rule& rule : record.rule) {
        if (rule.ruletype == REFRESHES) rule.progress = board.refreshes;
        if (rule.ruletype == TEMPLATE) rule.progress = board.templateid;
        if (rule.ruletype == CARD) rule.progress = int64_t(board.up.count(conditionOf(rule, POSITION)));
        if (rule.ruletype == LINE) rule.progress = int64_t(board.paid.count(conditionOf(rule, POSITION)));
    }
}

static const OwnActivity cardGame({.activityid = activities::CardFlip,
                                   .show = showBoard,
                                   .claim = claimMissionOrGoods});

static void deal(Session& session, Board& board) {
    const auto templates = g_tabSrc<TAB_ActivityHeartenCard>();
    board.templateid = templates[luck(session, templates.size())].id;
    board.up.clear();
    board.paid.clear();
}

template <class Answer>
static void payLines(const Activity& act, Board& board, Answer& answer) {
    const auto isUp = [&](int position) { return board.up.count(position) > 0; };
    int64_t number = 0;
    for (const CardLine& line : GROUPS) {
        number++;
        const std::vector<int64_t> kinds = kindsOn(board.templateid, line);
        const TAB_ActivityHeartenPrice* const prize = prizeFor(kinds);
        if (!prize || !std::all_of(line.begin(), line.end(), isUp) || !board.paid.insert(number).second) continue;
        const std::vector<ActivityReward> award = rulesOf(act, PRIZE).at(size_t(prize->id - 1)).award;
        act.session.give(amountsOf(award));
        answer.cardlist.push_back(number);
        answer.rewardlist.push_back({.rewardtype = prize->PriceType, .cards = kinds, .award = award});
    }
}

// Flips one card, or with position 0 all that lie face down.
template <class Answer>
static void flip(Session& session, int64_t position, Answer& answer) {
    const Activity act = openGame(session, activities::CardFlip);
    Board& board = stateOf(boards, act);
    int64_t turned = 0;
    for (int64_t card = 1; card <= CARDS; card++)
        if (!position || card == position) turned += board.up.insert(card).second;
    session.pay({{conditionOf(rulesOf(act, FLIP_ITEM).at(0), ITEM), counted(turned)}});
    answer.templateid = board.templateid;
    payLines(act, board, answer);
    if (board.up.size() == CARDS) deal(session, board);
}

static const Handler flipOne([](Session& session, const MSG_ACTIVITY_BEAUTYOPEN_REQ& request,
                                MSG_ACTIVITY_BEAUTYOPEN_RESP& answer) {
    answer.pos = counted(request.pos, CARDS);
    flip(session, answer.pos, answer);
});
static const Handler flipAll([](Session& session, const MSG_ACTIVITY_BEAUTYAUTOOPEN_REQ&,
                                MSG_ACTIVITY_BEAUTYAUTOOPEN_RESP& answer) { flip(session, 0, answer); });
static const Handler redeal([](Session& session, const MSG_ACTIVITY_BEAUTYREFRESH_REQ&,
                               MSG_ACTIVITY_BEAUTYREFRESH_RESP&) {
    const Activity act = openGame(session, activities::CardFlip);
    Board& board = stateOf(boards, act);
    require(!board.up.empty());
    require(board.refreshes++ < conditionOf(rulesOf(act, REFRESHES).at(0)), ERR_SOLD_OUT);
    session.pay({{DIAMONDS, conditionOf(rulesOf(act, REFRESH_PRICE).at(0))}});
    deal(session, board);
});

// --- the tower -------------------------------------------------------------------------------------------------------
namespace {
struct Stairs {
    int64_t gmid = 0, climbed = 0, paidDraws = 0;
    KEEP(gmid, climbed, paidDraws)
};
}  // namespace

static const Kept<Stairs> towers("prize tower");

static void showTower(const Activity& act, ActivityRecord& record) {
    const Stairs& stairs = stateOf(towers, act);
    for (Rule& rule : record.rule) {
        if (rule.ruletype == prizeTower::CLIMBED) rule.progress = stairs.climbed;
        if (rule.ruletype == prizeTower::DRAW) rule.progress = conditionOf(rule) ? stairs.paidDraws : 0;
    }
}

static const OwnActivity floorGame({.activityid = activities::PrizeTower,
                                    .show = showTower,
                                    .claim = claimMissionOrGoods});

static void payDraws(const Activity& act, const MSG_ACTIVITY_BEAUTYSTAIRS_REQ& request) {
    const std::vector<Rule> costs = rulesOf(act, prizeTower::DRAW);
    const bool paid = request.costid == conditionOf(costs.at(1), prizeTower::ITEM);
    const Rule& cost = costs.at(paid);
    require(request.costid == conditionOf(cost, prizeTower::ITEM) &&
            (request.count == 1 || (request.count == 5 && !paid)));
    require(request.costnum == conditionOf(cost, request.count == 1 ? prizeTower::PRICE : prizeTower::PRICE_OF_FIVE));
    if (paid) require(stateOf(towers, act).paidDraws++ < conditionOf(cost), ERR_SOLD_OUT);
    act.session.pay({{request.costid, request.costnum}});
}

static bool isFloorMark(const Rule& prize) {
    return g_tab<TAB_Item>(firstOf(prize.award).configid)->ItemType == IT_FLOOR_KEY;
}

// Draws a prize of the open floors. A floor's key opens the next floor. A prize of the top floor starts a new climb.
static Amounts drawPrize(const Activity& act, int64_t& reset) {
    Stairs& stairs = stateOf(towers, act);
    const int64_t open = stairs.climbed + 1;
    std::vector<Rule> pool;
    for (const Rule& prize : rulesOf(act, prizeTower::PRIZE))
        if (conditionOf(prize) == open || (conditionOf(prize) < open && !isFloorMark(prize))) pool.push_back(prize);
    const Rule& won = pool[luck(act.session, pool.size())];
    if (conditionOf(won) == prizeTower::TOP_FLOOR) {
        stairs.climbed = 0;
        reset = 1;
    } else if (isFloorMark(won)) {
        stairs.climbed++;
    }
    return amountsOf(won.award);
}

static const Handler climb([](Session& session, const MSG_ACTIVITY_BEAUTYSTAIRS_REQ& request,
                              MSG_ACTIVITY_BEAUTYSTAIRS_RESP& answer) {
    const Activity act = openGame(session, activities::PrizeTower);
    payDraws(act, request);
    answer.award = giveDraws(session, request.count, [&] { return drawPrize(act, answer.reset); });
});
}  // namespace practice
