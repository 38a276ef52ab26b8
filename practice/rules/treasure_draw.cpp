// The treasure draw: weighted prizes, a free draw each day, a guaranteed top prize, and boxes that repeat.
#include "frame/numbers.h"
#include "practice/people.h"
#include "practice/rules.h"
#include "proto/treasure.h"
#include "tables/global_value.h"
#include "tables/treasure.h"

using namespace treasure;

namespace practice {
namespace {
constexpr int64_t TOP_PRIZE = 1, LAST_ANNOUNCED = 2;  // categories
constexpr size_t LOG_LENGTH = 30;

struct LuckyDraws {
    int64_t sinceTop = 0, total = 0, boxes = 0, freeUsed = 0;
    std::vector<DrawLog> log;
    KEEP(sinceTop, total, boxes, freeUsed, log)
};

const Kept<LuckyDraws> draws("treasure draws");
const Shared<std::vector<DrawLog>> announced("treasure prizes");

const TAB_TreasureLotteryWeight& pick(std::mt19937_64& luck, bool topPrize) {
    const auto pool = g_tabSrc<TAB_TreasureLotteryWeight>([topPrize](const TAB_TreasureLotteryWeight& row) {
        return row.Group == 1 && (!topPrize || row.Show == TOP_PRIZE);
    });
    int64_t total = 0;
    for (const auto* row : pool) total += row->Weight;
    require(total > 0);
    int64_t roll = int64_t(luck() % uint64_t(total));
    for (const auto* row : pool)
        if ((roll -= row->Weight) < 0) return *row;
    refuse();
}

void note(std::vector<DrawLog>& log, const DrawLog& line) {
    log.push_back(line);
    if (log.size() > LOG_LENGTH) log.erase(log.begin());
}

std::vector<item::Award> drawOnce(Session& session) {
    LuckyDraws& own = draws(session);
    const TAB_TreasureLotteryWeight& prize =
        pick(session.role->random, ++own.sinceTop >= globalValue(TREASURE_DRAW_GUARANTEE));
    if (prize.Show == TOP_PRIZE) own.sinceTop = 0;
    own.total++;
    const DrawLog line{.name = session.role->player.name, .rewardid = prize.id};
    note(own.log, line);
    if (prize.Show <= LAST_ANNOUNCED) note(announced(session), line);
    return session.give({{prize.u_Price[0], prize.u_Price[1]}});
}

template <class Answer>
void tellDraws(Session& session, Answer& answer) {
    const LuckyDraws& own = draws(session);
    answer.luckycount = own.sinceTop;
    answer.totalcount = own.total;
    answer.free = own.freeUsed;
    answer.mylog = own.log;
    const std::vector<Person>& others = people(session.serverid);
    for (size_t i = 0; i < 6 && i < others.size(); i++)
        answer.slog.push_back({.name = others[i].name, .rewardid = int64_t(i * 7 % 12 + 1)});
    for (const DrawLog& line : announced(session)) note(answer.slog, line);
}
}  // namespace

static const On refill(NewDay, [](Session& session) { draws(session).freeUsed = 0; });
static const On veteran(Veteran, [](Session& session) {
    draws(session) = {.sinceTop = 24, .total = 24, .boxes = 1};
    for (const int64_t prize : {15, 13, 6, 17})
        note(draws(session).log, {.name = session.role->player.name, .rewardid = prize});
});

static const Handler state([](Session& session, const MSG_TREASURE_OPEN_LUCKDRAW_REQ&,
                              MSG_TREASURE_OPEN_LUCKDRAW_RESP& answer) {
    answer.boxstatus = draws(session).boxes;
    tellDraws(session, answer);
});
static const Handler draw([](Session& session, const MSG_TREASURE_LUCKDRAW_REQ& request,
                             MSG_TREASURE_LUCKDRAW_RESP& answer) {
    const auto kind = g_tab<TAB_TreasureLotteryType>(request.count);
    const auto isOffered = [&](const List& cost) { return cost[0] == request.itemid && cost[1] == request.itemnum; };
    require(kind && (isOffered(kind->u_Item) || isOffered(kind->u_Cost)));
    if (request.count == 1 && !draws(session).freeUsed)
        draws(session).freeUsed = 1;
    else
        session.pay({{request.itemid, request.itemnum}});
    for (int64_t i = 0; i < request.count; i++)
        for (const item::Award& award : drawOnce(session)) answer.award.push_back(award);
    tellDraws(session, answer);
});
static const Handler claim([](Session& session, const MSG_TREASURE_LUCKDRAW_BOX_REQ& request,
                              MSG_TREASURE_LUCKDRAW_BOX_RESP& answer) {
    LuckyDraws& own = draws(session);
    const auto box = g_tab<TAB_TreasureLotteryReward>(request.pos);
    require(box && own.total >= box->RewardNum && !g_isFinishByIndex(own.boxes, request.pos));
    own.boxes |= int64_t(1) << (request.pos - 1);
    const auto count = int64_t(g_tabSrc<TAB_TreasureLotteryReward>().size());
    if (own.boxes == (int64_t(1) << count) - 1) {
        own.boxes = 0;
        own.total -= g_tab<TAB_TreasureLotteryReward>(count)->RewardNum;
    }
    answer.boxstatus = own.boxes;
    answer.award = session.give({{box->u_Reward[0], box->u_Reward[1]}});
});
}  // namespace practice
