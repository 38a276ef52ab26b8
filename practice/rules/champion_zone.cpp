// The champion tournament of all servers. A player's actorid is his id.
#include "practice/rules.h"
#include "practice/rules/champion.h"
#include "practice/rules/ladder.h"
#include "proto/zone.h"
#include "tables/global_value.h"

namespace practice {
namespace {
using namespace zone;

Champion champion(Session& session) { return {session, Champion::OfZone}; }

void listBest(const Champion& held, size_t count, std::vector<Actor>& actors, std::vector<int64_t>& openToPraise) {
    held.listBest(count, actors, openToPraise);
    for (Actor& actor : actors) actor.actorid = actor.playerid;
}

Versus versusOf(const Champion& held, const Bout& bout) {
    auto versus = held.inFull<Versus>(bout);
    versus.atk.actorid = bout.atk;
    versus.def.actorid = bout.def;
    return versus;
}

// The matches are taken down a day after the start.
bool showsMatches(const Champion& held) { return held.session.now() < held.tournament.start + DAY; }

MSG_ZONE_CHAMP_GUESS_INFO_RESP offerOf(const Champion& held) {
    if (!showsMatches(held)) return {};
    MSG_ZONE_CHAMP_GUESS_INFO_RESP offer{.vs = versusOf(held, held.offered())};
    offer.vs.guessed = held.stake() != nullptr;
    std::tie(offer.atk_odds, offer.def_odds) = held.tournament.odds(held.offered());
    return offer;
}

void pushCoins(const Champion& held) {
    held.session.push(MSG_ZONE_CHAMP_GUESS_MONEY_RESP{.guessnum = held.entry.coins});
}

const On announce(Tick, [](Session& session) {
    if (session.role->player.lv < globalValue(LADDER_LEVEL)) return;
    const Champion held = champion(session);
    const Champion::News news = held.news();
    if (news.ended) session.push(MSG_ZONE_CHAMP_END_RESP{});
    if (news.started) session.push(MSG_ZONE_CHAMP_START_RESP{});
    if (!news.section) return;
    session.push(MSG_ZONE_CHAMP_UPDATE_RESP{
        .stage = held.rule().stage, .round = held.rule().round, .section = held.now.section});
});

const Handler init([](Session& session, const MSG_ZONE_CHAMP_INIT_REQ&, MSG_ZONE_CHAMP_INIT_RESP& answer) {
    const Champion held = champion(session);
    held.tellStanding(answer);
    listBest(held, 3, answer.actor, answer.praise);
    session.remembered<LastPodium>().ofLadder = false;
    pushCoins(held);
});
const Handler ranks([](Session& session, const MSG_ZONE_CHAMP_RANK_REQ&, MSG_ZONE_CHAMP_RANK_RESP& answer) {
    const Champion held = champion(session);
    listBest(held, showsMatches(held) ? 256 : 50, answer.actor, answer.praise);
});
const Handler praise([](Session& session, const MSG_ZONE_CHAMP_RANK_PRAISE_REQ& request,
                        MSG_ZONE_CHAMP_RANK_PRAISE_RESP& answer) { champion(session).praise(request.rank, answer); });

const Handler stage([](Session& session, const MSG_ZONE_CHAMP_STAGE_REQ& request, MSG_ZONE_CHAMP_STAGE_RESP& answer) {
    answer.req_stage = request.stage;
    if (const Champion held = champion(session); showsMatches(held)) held.tellStage(request.stage, answer, versusOf);
});
const Handler records([](Session& session, const MSG_ZONE_CHAMP_LOG_REQ&, MSG_ZONE_CHAMP_LOG_RESP& answer) {
    champion(session).listMatches(answer.log);
});

const Handler offer([](Session& session, const MSG_ZONE_CHAMP_GUESS_INFO_REQ&, MSG_ZONE_CHAMP_GUESS_INFO_RESP& answer) {
    answer = offerOf(champion(session));
});
const Handler bet([](Session& session, const MSG_ZONE_CHAMP_GUESS_REQ& request, MSG_ZONE_CHAMP_GUESS_RESP&) {
    const Champion held = champion(session);
    held.entry.stakes.place(held.tournament, held.now, request.actorid, request.num);
    require((held.entry.coins -= request.num) >= 0, ERR_BET_COINS);
    pushCoins(held);
});
const Handler bets([](Session& session, const MSG_ZONE_CHAMP_GUESS_LIST_REQ&, MSG_ZONE_CHAMP_GUESS_LIST_RESP& answer) {
    champion(session).listBets(answer.log);
});
}  // namespace
}  // namespace practice
