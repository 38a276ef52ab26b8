#include "app/ladder/challenge.h"

#include "cache/ZoneCache.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "tables/fight.h"

using namespace zone;

static void fight(const Actor& rival) {
    g_submit(MSG_ZONE_ARENA_BATTLE_REQ{.rank = rival.rank},
             [rival](const MSG_ZONE_ARENA_BATTLE_RESP& answer) {
                 playBattle(answer.data, {.type = FIGHT_TYPE_5002,
                                          .rival = rival.name,
                                          .description = rival.name,
                                          .award = answer.award,
                                          .more = {{"fightdata", std::make_shared<Actor>(rival)}}});
             },
             {.alone = true, .costs = true});
}

static void buyAndFight(const Actor& rival) {
    const Attempts attempts = ZoneCache->attempts();
    if (attempts.buyable <= 0) return g_showTipsById(2089 /*今日购买次数已用完*/);
    if (holdsOr(Short::Offer, {{Attempts::CURRENCY, attempts.price()}}))
        g_submit(MSG_ZONE_ARENA_BUY_REQ{.num = 1}, [rival] { fight(rival); }, {.costs = true});
}

void challengeOnLadder(UIBase& screen, const Actor& rival) {
    if (resumeBattle(FIGHT_TYPE_5002))  // one battle at a time, so that each shows its result
        return g_closeDlgWithName("UIMartialArtsChallenge");
    if (g_manager->isHastyTap()) return;  // the tap was meant for the last result
    const Attempts attempts = ZoneCache->attempts();
    if (attempts.left > 0) return fight(rival);
    const auto agreed = [asker = ScreenRef(screen), rival] {
        if (asker) buyAndFight(rival);
    };
    g_confirm(
        g_getStrById(3157 /*次数不足，是否花费%s%s购买…*/, {Attempts::CURRENCY, attempts.price(), attempts.buyable}),
        agreed, {.rich = true});
}
