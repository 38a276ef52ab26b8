// The champion tournament of one server, and its bullet comments.
#include "practice/rules.h"
#include "practice/rules/champion.h"
#include "proto/arena.h"
#include "tables/common.h"
#include "tables/global_value.h"

namespace practice {
namespace {
using namespace arena;

struct Comments {
    std::vector<Bullet> own;  // newest last
    int64_t blockedUntil = 0;
    KEEP(own, blockedUntil)
};

const Kept<Comments> comments("champion comments");
constexpr int64_t STANDING_CHEERS = 5;  // comments that are always in the list

Champion champion(Session& session) { return {session, Champion::OfServer}; }

Bullet cheering(const Session& session, int64_t number) {
    auto [playerid, words] = cheer(session, number);
    return {.playerid = playerid, .context = std::move(words)};
}

const On announce(Tick, [](Session& session) {
    const Champion held = champion(session);
    const Champion::News news = held.news();
    if (news.ended) session.push(MSG_ARENA_CHAMP_END_RESP{});
    if (news.started) session.push(MSG_ARENA_CHAMP_START_RESP{});
    if (!news.section) return;
    session.push(MSG_ARENA_CHAMP_UPDATE_RESP{.stage = held.rule().stage,
                                             .round = held.rule().round,
                                             .section = held.now.section,
                                             .sectime = held.now.since});
    if (held.now.section == cs_battle)
        session.push(
            MSG_ARENA_CHAMP_SEND_BULLET_RESP{.bullet = cheering(session, STANDING_CHEERS + int64_t(held.now.round))});
});

const Handler init([](Session& session, const MSG_ARENA_CHAMP_INIT_REQ&, MSG_ARENA_CHAMP_INIT_RESP& answer) {
    const Champion held = champion(session);
    held.tellStanding(answer);
    held.listBest(3, answer.rodeo, answer.praise);
    answer.section_time = held.running() ? held.now.since : 0;
});
const Handler ranks([](Session& session, const MSG_ARENA_CHAMP_RANK_REQ&, MSG_ARENA_CHAMP_RANK_RESP& answer) {
    champion(session).listBest(128, answer.rodeo, answer.praise);
});
const Handler praise([](Session& session, const MSG_ARENA_CHAMP_RANK_PRAISE_REQ& request,
                        MSG_ARENA_CHAMP_RANK_PRAISE_RESP& answer) { champion(session).praise(request.rank, answer); });

VersusShow inShort(const Champion& held, const Bout& bout) {
    const auto side = [&](int64_t id) { return VersusActor{.playerid = id, .name = person(held.session, id).name}; };
    return {.atk = side(bout.atk),
            .def = side(bout.def),
            .versusid = bout.id,
            .groupid = held.groupOf(bout),
            .atkwin = bout.round < held.now.fought() && bout.attackerWon};
}

const Handler stage([](Session& session, const MSG_ARENA_CHAMP_STAGE_REQ& request, MSG_ARENA_CHAMP_STAGE_RESP& answer) {
    champion(session).tellStage(request.stage, answer, inShort);
});
const Handler versus([](Session& session, const MSG_ARENA_CHAMP_VERSUS_REQ& request,
                        MSG_ARENA_CHAMP_VERSUS_RESP& answer) {
    const Champion held = champion(session);
    const Bout& bout = held.tournament.bout(request.versusid);
    require(bout.round < held.roundsDrawn(), ERR_NO_BATTLE);
    answer.versus = held.inFull<ChampVersus>(bout);
});
const Handler records([](Session& session, const MSG_ARENA_CHAMP_LOG_REQ&, MSG_ARENA_CHAMP_LOG_RESP& answer) {
    champion(session).listMatches(answer.log);
});

const Handler offer([](Session& session, const MSG_ARENA_CHAMP_GUESS_INFO_REQ&,
                       MSG_ARENA_CHAMP_GUESS_INFO_RESP& answer) {
    const Champion held = champion(session);
    answer.vs = held.inFull<ChampVersus>(held.offered());
    std::tie(answer.atk_odds, answer.def_odds) = held.tournament.odds(held.offered());
    if (const Stakes::Stake* stake = held.stake()) {
        answer.guessed = 1;
        answer.guessid = stake->backed;
    }
});
const Handler bet([](Session& session, const MSG_ARENA_CHAMP_GUESS_REQ& request, MSG_ARENA_CHAMP_GUESS_RESP& answer) {
    const Champion held = champion(session);
    held.entry.stakes.place(held.tournament, held.now, request.playerid, request.num);
    require(session.role->pay({{BET_COIN, request.num}}), ERR_BET_COINS);
    answer.playerid = request.playerid;
});
const Handler bets([](Session& session, const MSG_ARENA_CHAMP_GUESS_LIST_REQ&,
                      MSG_ARENA_CHAMP_GUESS_LIST_RESP& answer) { champion(session).listBets(answer.log); });

const Handler bullets([](Session& session, const MSG_ARENA_CHAMP_BULLET_LIST_REQ&,
                         MSG_ARENA_CHAMP_BULLET_LIST_RESP& answer) {
    answer.bullet = comments(session).own;
    for (int64_t number = 0; number < STANDING_CHEERS; number++) answer.bullet.push_back(cheering(session, number));
});
const Handler comment([](Session& session, const MSG_ARENA_CHAMP_SEND_BULLET_REQ& request,
                         MSG_ARENA_CHAMP_SEND_BULLET_RESP& answer) {
    constexpr size_t KEPT = 10, MOST_LETTERS = 40, BYTES_OF_LETTER = 4;
    Comments& said = comments(session);
    require(!request.context.empty() && request.context.size() <= MOST_LETTERS * BYTES_OF_LETTER);
    require(session.now() >= said.blockedUntil, ERR_TOO_SOON);
    session.pay({{GOLD, globalValue(BULLET_PRICE)}});
    said.blockedUntil = session.now() + globalValue(BULLET_PAUSE);
    if (said.own.size() >= KEPT) said.own.erase(said.own.begin());
    answer.bullet = said.own.emplace_back(Bullet{.playerid = session.role->player.id, .context = request.context});
});
}  // namespace
}  // namespace practice
