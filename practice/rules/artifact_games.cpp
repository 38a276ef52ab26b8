// The artifact festival: the dice board, the lottery and the activation.
#include "cache/activity_rules.h"
#include "frame/time.h"
#include "practice/fight.h"
#include "practice/rules/artifacts.h"
#include "practice/rules/games.h"
#include "tables/activity.h"
#include "tables/artifact.h"
#include "tables/fight.h"

namespace practice {
namespace {
namespace board {
using namespace diceBoard;
constexpr int64_t SQUARES = 30, MOST_WHITE = 10, RECOVERS = 2 * HOUR, FACES = 6;

struct Board {
    int64_t gmid = 0, position = 0, white = MOST_WHITE, red = 0;
    int64_t nextWhite = 0;  // when the next white die arrives; 0: the stock is full
    std::set<int64_t> visited;
    KEEP(gmid, position, white, red, nextWhite, visited)
};

const Kept<Board> kept("dice board");

bool recover(Board& own, int64_t now) {
    const bool due = own.nextWhite && own.nextWhite <= now;
    while (own.nextWhite && own.nextWhite <= now)
        own.nextWhite = ++own.white < MOST_WHITE ? own.nextWhite + RECOVERS : 0;
    return due;
}

bool isWhite(const Rule& die) { return conditionOf(die, COLOUR) == WHITE; }

// The guards grow with the player's days, but no further than players do in their first six weeks.
int64_t guardLevel(const Activity& act) {
    return std::min<int64_t>(10 + 2 * daysBetween(act.session.role->player.createtime, act.session.now()), 99);
}

void show(const Activity& act, ActivityRecord& record) {
    Board own = stateOf(kept, act);
    recover(own, act.session.now());
    bool allWon = true;
    for (Rule& rule : record.rule) {
        if (rule.ruletype == POSITION) rule.progress = own.position;
        if (rule.ruletype == DIE) rule.progress = isWhite(rule) ? own.white : own.red;
        if (rule.ruletype == RECOVERY) rule.progress = own.nextWhite;
        if (rule.ruletype == WORLD) rule.progress = guardLevel(act);
        if (rule.ruletype != SQUARE || !conditionOf(rule, BUILDING)) continue;
        rule.progress = rule.index > SQUARES ? allWon : own.visited.count(rule.index) > 0;
        allWon &= claimed(rule);
    }
}

void throwDie(const Activity& act, const Rule& die, Operated& answer) {
    Board& own = stateOf(kept, act);
    recover(own, act.session.now());
    require((isWhite(die) ? own.white : own.red)-- > 0, ERR_SOLD_OUT);
    if (isWhite(die) && !own.nextWhite) own.nextWhite = act.session.now() + RECOVERS;
    const int64_t points = isWhite(die) ? int64_t(luck(act.session, FACES)) + 1 : counted(paramOf(answer), FACES);
    own.position = (own.position + points - 1) % SQUARES + 1;
    own.visited.insert(own.position);
    answer.returnparam = {points};
    const Rule& square = act.plan.data.rule[size_t(own.position - 1)];
    if (!conditionOf(square, BUILDING)) answer.award = act.session.give(amountsOf(square.award));
}

void buyRedDie(const Activity& act, const Rule& purchase) {
    const int64_t number = ++act.step(purchase.index).progress;
    require(number <= conditionOf(purchase), ERR_SOLD_OUT);
    const int64_t price =
        number <= RISING_PURCHASES ? conditionOf(purchase, PRICE) * number : conditionOf(purchase, LATER_PRICE);
    act.session.pay({{conditionOf(purchase, ITEM), price}});
    stateOf(kept, act).red++;
}

void storm(const Activity& act, const Rule& square, Operated& answer) {
    require(conditionOf(square, BUILDING) && square.progress, ERR_STAGE_CLOSED);
    require(!claimed(square), ERR_CLAIMED);
    const int64_t level = guardLevel(act);
    const auto rows = g_tabSrc<TAB_ActivityChess>([&](const TAB_ActivityChess& row) {
        return row.BuildingType == conditionOf(square, BUILDING) && level <= row.u_WorldLevel[1];
    });
    require(!rows.empty());
    Fight fought = fight(act.session, FIGHT_TYPE_10001, ownSide(act.session, ARTIFACT_LINEUP),
                         monsterSide(rows[0]->u_Monster.pairs(), rows[0]->Formationid, square.describe));
    answer.data = std::move(fought.data);
    if (!fought.won) return;
    act.step(square.index).status = 1;
    answer.award = act.session.give(amountsOf(square.award));
}

void operate(const Activity& act, const Rule& rule, Operated& answer) {
    if (rule.ruletype == DIE) return throwDie(act, rule, answer);
    if (rule.ruletype == PURCHASE) return buyRedDie(act, rule);
    require(rule.ruletype == SQUARE);
    storm(act, rule, answer);
}

const OwnActivity game({.activityid = activities::ArtifactBoard, .show = show, .claim = noClaims, .operate = operate});
const On tick(Tick, [](Session& session) {
    if (recover(kept(session), session.now())) session.role->changed();
});
}  // namespace board

// The lottery has no stored state of its own, only the progress of its rules.
namespace lottery {
using namespace prizeLottery;

bool isCandidate(const Rule& rule) { return rule.ruletype == PRIZE && conditionOf(rule, CANDIDATE) == 1; }

Amounts drawOne(const Activity& act) {
    const ActivityRecord record = act.record();
    const Rule* const big = record.ruleAt(record.firstRule(CHOSEN)->progress);
    const Rule& guarantee = *record.firstRule(GUARANTEE);
    require(big, ERR_NOT_REACHED);
    std::vector<const Rule*> left;
    for (const Rule& prize : record.rule)
        if (prize.ruletype == PRIZE && !prize.progress && (!isCandidate(prize) || &prize == big))
            left.push_back(&prize);
    const bool due = !big->progress && ++act.step(guarantee.index).progress >= conditionOf(guarantee);
    const Rule& drawn = due ? *big : *left[luck(act.session, left.size())];
    act.step(drawn.index).progress = 1;
    return amountsOf(drawn.award);
}

void choose(const Activity& act, const Rule& choice, int64_t index) {
    const ActivityRecord record = act.record();
    const Rule *const wanted = record.ruleAt(index), *const before = record.ruleAt(choice.progress);
    require(wanted && isCandidate(*wanted) && !wanted->progress && !(before && before->progress));
    act.step(choice.index).progress = index;
}

void operate(const Activity& act, const Rule& rule, Operated& answer) {
    if (rule.ruletype == CHOSEN) return choose(act, rule, paramOf(answer));
    if (rule.ruletype == RESET) {
        const std::vector<Rule> rules = act.record().rule;
        const auto canBeChosen = [](const Rule& prize) { return isCandidate(prize) && !prize.progress; };
        require(std::any_of(rules.begin(), rules.end(), canBeChosen), ERR_CLAIMED);
        for (const Rule& other : rules)
            if (!isCandidate(other)) act.run().steps.erase(other.index);  // big prizes can be won only once
        return;
    }
    require(rule.ruletype == DRAW);
    act.session.pay({{conditionOf(rule, ITEM), conditionOf(rule, PRICE)}});
    answer.award = giveDraws(act.session, conditionOf(rule, DRAWS), [&] { return drawOne(act); });
}

const OwnActivity game({.activityid = activities::ArtifactLottery, .claim = noClaims, .operate = operate});
}  // namespace lottery

std::vector<item::Award> activate(const Activity& act, const Rule& rule, int64_t count) {
    std::vector<item::Award> award = act.claimUsually(rule, count);
    if (rule.ruletype != EXCHANGE_1023) return award;
    constexpr size_t SKIN = 4;
    const auto skin = g_tab<TAB_ArtifactTrans>(conditionOf(rule, SKIN));
    artifact::MSG_ARTIFACT_SKIN_ACTIVATION_RESP push{.award = giveArtifactSkin(act.session, skin->id)};
    push.skin.configid = skin->id;
    act.session.pushAfterAnswer(push);
    return award;
}

const OwnActivity activation({.activityid = activities::ArtifactActivation, .claim = activate});
}  // namespace
}  // namespace practice
