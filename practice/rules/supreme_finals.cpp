// The finals of the supreme competition with their bets, legends and red packets. A player's seat is his id.
#include <utility>

#include "frame/numbers.h"
#include "practice/rules.h"
#include "practice/rules/gear.h"
#include "practice/rules/mail.h"
#include "practice/rules/profile.h"
#include "practice/rules/supreme.h"
#include "practice/rules/tournament.h"
#include "tables/common.h"
#include "tables/competition.h"
#include "tables/global_value.h"
#include "tables/lineup.h"
#include "tables/player.h"

namespace practice {
namespace {
using namespace topcompetition;

constexpr int64_t GROUND = 13003, EVENING = 20 * HOUR, COINS_AT_START = 500, PLACE_MAIL = 4202;
constexpr int64_t FIRST_PACKET = 101, PACKETS = 3;  // rows of TAB_StageFinReward

struct FinalsEntry {
    int64_t season = 0, start = 0;
    int64_t place = 0, power = 0;  // the role's place and power at the end of the peak
    Stakes stakes;
    std::vector<int64_t> best;          // the first three; empty until the end
    std::map<int64_t, int64_t> opened;  // time of opening, by packet
    int64_t quietUntil = 0;
    KEEP(season, start, place, power, stakes, best, opened, quietUntil)
};

const Kept<FinalsEntry> entry("supreme finals");

struct WatchedFinals {
    Tournament tournament;
    std::optional<int64_t> told;  // start of the last section that was pushed to the client; 0: none runs
};

RowOf<TAB_StageFinRule> finalsRule() { return g_tab<TAB_StageFinRule>(1); }

int64_t finalsDay(Session& session, int64_t seasonsAgo = 0) {
    return dayStart(seasonOf(session.world, session.serverid).start,
                    int(g_tab<TAB_StageSeason>(FinalsPhase)->StartTime - 1 - seasonsAgo * SEASON_DAYS));
}

std::vector<RoundRule> roundRules() {
    std::vector<RoundRule> rules;
    for (const TAB_StageFinRound& row : g_tabSrc<TAB_StageFinRound>()) {
        int64_t stage = 1, round = row.Round;  // stage 1 has three rounds, stage 2 two, stage 3 the rest
        if (row.Round > 5) {
            stage = 3;
            round -= 5;
        } else if (row.Round > 3) {
            stage = 2;
            round -= 3;
        }
        rules.push_back({stage, round, finalsRule()->Rank, true, 1, {row.u_Time[0], row.u_Time[1], row.u_Time[2]}});
    }
    return rules;
}

const Tournament& entered(Session& session) {
    const FinalsEntry& own = entry(session);
    Tournament& known = session.remembered<WatchedFinals>().tournament;
    if (known.start == own.start) return known;
    std::vector<Tournament::Entrant> entrants;
    for (int64_t place = 1; place <= std::min<int64_t>(finalsRule()->Rank, PEOPLE); place++) {
        const Person& holder = firstHolder(place);
        entrants.push_back(place == own.place ? Tournament::Entrant{session.role->player.id, own.power}
                                              : Tournament::Entrant{holder.id, holder.power});
    }
    return known = Tournament(own.start, roundRules(), std::move(entrants), GROUND, SUPREME_FINAL_LINEUP);
}

void pushCoins(Session& session, std::vector<item::Award> won) {
    session.push(
        MSG_TOPCOMPETITION_GUESS_AWARD_RESP{.guessnum = session.role->player.guess_money, .award = std::move(won)});
}

int64_t titleOfPlace(int64_t place) {  // 0 for the winner, who gets his title as an item
    constexpr int64_t NEXT_TWO = 123, NEXT_THREE = 124;
    return place < 2 || place > 6 ? 0 : place <= 3 ? NEXT_TWO : NEXT_THREE;
}

void closeFinals(Session& session, const Tournament& held) {
    int64_t place = 0;
    for (const Tournament::Entrant& one : held.standings(held.rounds.size())) {
        if (++place <= PACKETS) entry(session).best.push_back(one.id);
        if (one.id != session.role->player.id) continue;
        if (const int64_t title = titleOfPlace(place))
            giveAppearance(session, OfTitle, title, g_tab<TAB_RoleTitle>(title)->Effective * DAY);
        for (const TAB_StageFinReward& band : g_tabSrc<TAB_StageFinReward>())
            if (band.isForPlace() && place >= band.u_Range[0] && place <= band.u_Range[1])
                sendMail(session, PLACE_MAIL, {std::to_string(place)}, band.u_Reward.pairs());
    }
}

// Pays a bet a minute after its battle section began, so that the player can watch the replay first.
void settle(Session& session) {
    constexpr int64_t WATCHING = 60;
    FinalsEntry& own = entry(session);
    if (!own.start || !own.best.empty()) return;
    const Tournament& held = entered(session);
    Moment now = held.at(session.now());
    const bool over = now.round >= held.rounds.size();
    if (session.now() >= now.since + WATCHING) now.round = now.fought();
    if (const int64_t won = own.stakes.settle(now)) pushCoins(session, session.give({{finalsRule()->GambItem, won}}));
    if (over) closeFinals(session, held);
}

// Null if the finals aren't today.
const Tournament* todaysFinals(Session& session) {
    settle(session);
    if (daysPast(session, FinalsPhase) || !isInSupreme(session)) return nullptr;
    enterFinals(session, supreme(session));
    return &entered(session);
}

size_t currentRound(const Tournament& held, Moment now) { return std::min(now.round, held.rounds.size() - 1); }

// These comments are sent when the finals begin, or when a client enters the game during them. The client repeats them.
constexpr int64_t STANDING_CHEERS = 5;

void sayFrom(Session& session, int64_t number, int64_t count) {
    MSG_TOPCOMPETITION_SEND_BULLET_RESP push;
    for (const int64_t end = number + count; number < end; number++) {
        const auto [speaker, words] = cheer(session, number);
        push.bullet.push_back({.playerid = speaker, .context = words});
    }
    session.push(push);
}

const On announce(Tick, [](Session& session) {
    if (!isInSupreme(session)) return;
    const Tournament* const held = todaysFinals(session);
    const Moment now = held ? held->at(session.now()) : Moment{};
    const int64_t since = now.section ? now.since : 0;
    const std::optional<int64_t> before = std::exchange(session.remembered<WatchedFinals>().told, since);
    if (since && !before.value_or(0)) sayFrom(session, 0, STANDING_CHEERS);
    if (!before || *before == since) return;
    if (!since) return session.push(MSG_TOPCOMPETITION_END_RESP{});
    if (!*before) session.push(MSG_TOPCOMPETITION_START_RESP{});
    const RoundRule& rule = held->rules[now.round];
    session.push(MSG_TOPCOMPETITION_UPDATE_RESP{
        .stage = rule.stage, .round = rule.round, .section = now.section, .sectime = since});
    sayFrom(session, STANDING_CHEERS + int64_t(now.round) * 3 + now.section, 1);
});

const Handler init([](Session& session, const MSG_TOPCOMPETITION_FINAL_INIT_REQ&,
                      MSG_TOPCOMPETITION_FINAL_INIT_RESP& answer) {
    const Tournament* const held = todaysFinals(session);
    answer.started = 1;
    answer.start_time = finalsDay(session);
    answer.guessnum = session.role->player.guess_money;
    if (!held) return;
    const Moment now = held->at(session.now());
    const RoundRule& rule = held->rules[currentRound(*held, now)];
    answer.stage = rule.stage;
    answer.round = rule.round;
    answer.section = now.section ? now.section : now.round ? 3 : 1;
    answer.section_time = now.section ? now.since : 0;
});

// --- matches ---

int64_t groupOf(const Tournament& held, const Bout& bout) {
    const RoundRule& rule = held.rules[bout.round];
    const int64_t first = (bout.id - held.rounds[bout.round].front().id) << (rule.round - 1);
    return rule.stage == 1 ? 1 + first / 4 : rule.stage == 2 ? 17 + first / 2 : 21;
}

template <class Seat>
Seat seatOf(Session& session, int64_t id) {
    auto seat = card<Seat>(session, person(session, id));
    seat.rodeoid = id;
    return seat;
}

template <class Versus>
Versus versusOf(Session& session, const Tournament& held, const Bout& bout) {
    Versus versus;
    versus.atk = seatOf<decltype(versus.atk)>(session, bout.atk);
    versus.def = seatOf<decltype(versus.def)>(session, bout.def);
    versus.versusid = bout.id;
    versus.groupid = groupOf(held, bout);
    if (bout.round < held.at(session.now()).fought()) {
        versus.battleid = bout.battle;
        versus.result = bout.attackerWon;
    }
    return versus;
}

FinalVersus withTeams(Session& session, const Tournament& held, const Bout& bout) {
    auto versus = versusOf<FinalVersus>(session, held, bout);
    for (FinalPlayer* side : {&versus.atk, &versus.def}) {
        Team team = teamOf(session, side->playerid, SUPREME_FINAL_LINEUP);
        const Outfit outfit = outfitOf(session, person(session, side->playerid), team);
        side->lineup = team.line;
        side->hero = team.heroes;
        side->item = outfit.items;
        side->totem = outfit.cards;
    }
    return versus;
}

const Handler stage([](Session& session, const MSG_TOPCOMPETITION_STAGE_REQ& request,
                       MSG_TOPCOMPETITION_STAGE_RESP& answer) {
    answer.req_stage = request.stage;
    const Tournament* const held = todaysFinals(session);
    for (size_t round = 0; held && round <= currentRound(*held, held->at(session.now())); round++) {
        if (held->rules[round].stage != request.stage) continue;
        BracketRound& listed = answer.round.emplace_back();
        for (const Bout& bout : held->rounds[round]) listed.versus.push_back(versusOf<Bracket>(session, *held, bout));
    }
});
const Handler ownMatch([](Session& session, const MSG_TOPCOMPETITION_LAST_VERSUS_REQ&,
                          MSG_TOPCOMPETITION_LAST_VERSUS_RESP& answer) {
    const Tournament* const held = todaysFinals(session);
    const Bout* latest = nullptr;
    for (size_t round = 0; held && round <= currentRound(*held, held->at(session.now())); round++)
        for (const Bout& bout : held->rounds[round])
            if (bout.has(session.role->player.id)) latest = &bout;
    if (latest) answer.versus = withTeams(session, *held, *latest);
});
const Handler ranks([](Session& session, const MSG_TOPCOMPETITION_FINAL_RANK_REQ&,
                       MSG_TOPCOMPETITION_FINAL_RANK_RESP& answer) {
    if (const Tournament* held = todaysFinals(session))
        for (const Tournament::Entrant& one : held->standings(held->at(session.now()).fought()))
            answer.actor.push_back(supremeActor(session, person(session, one.id)));
});

// --- bets and comments ---

const Handler offer([](Session& session, const MSG_TOPCOMPETITION_GUESS_INFO_REQ&,
                       MSG_TOPCOMPETITION_GUESS_INFO_RESP& answer) {
    const Tournament* const held = todaysFinals(session);
    if (!held) return;
    const size_t round = currentRound(*held, held->at(session.now()));
    answer.vs = withTeams(session, *held, held->offered(round));
    std::tie(answer.atk_odds, answer.def_odds) = held->odds(held->offered(round));
    const auto& stakes = entry(session).stakes.byRound;
    if (const auto own = stakes.find(int64_t(round)); own != stakes.end()) {
        answer.guessed = 1;
        answer.guessid = own->second.backed;
    }
});
const Handler bet([](Session& session, const MSG_TOPCOMPETITION_GUESS_REQ& request,
                     MSG_TOPCOMPETITION_GUESS_RESP& answer) {
    const Tournament* const held = todaysFinals(session);
    require(held, ERR_SUPREME_CLOSED);
    entry(session).stakes.place(*held, held->at(session.now()), request.rodeoid, request.num);
    require(session.role->player.guess_money >= request.num, ERR_BET_COINS);
    session.pay({{finalsRule()->GambItem, request.num}});
    answer.rodeoid = request.rodeoid;
});
const Handler bets([](Session& session, const MSG_TOPCOMPETITION_GUESS_LIST_REQ&,
                      MSG_TOPCOMPETITION_GUESS_LIST_RESP& answer) {
    const Tournament* const held = todaysFinals(session);
    if (!held) return;
    for (const auto& [round, stake] : entry(session).stakes.byRound) {
        const Bout& bout = held->offered(size_t(round));
        const RoundRule& rule = held->rules[bout.round];
        const Person atk = person(session, bout.atk), def = person(session, bout.def);
        const bool fought = bout.round < held->at(session.now()).fought();
        auto& log = answer.log.emplace_back(between<GuessLog>(atk, def));
        log.battleid = fought ? bout.battle : 0;
        log.result = fought && bout.attackerWon;
        log.stage = rule.stage;
        log.round = rule.round;
        log.betnum = stake.coins;
        log.awardnum = fought ? stake.winnings : 0;
        log.guess_name = (stake.backed == atk.id ? atk : def).name;
    }
});
const Handler comment([](Session& session, const MSG_TOPCOMPETITION_SEND_BULLET_REQ& request,
                         MSG_TOPCOMPETITION_SEND_BULLET_RESP& answer) {
    constexpr int64_t BYTES_OF_LETTER = 4;
    require(!request.context.empty() && int64_t(request.context.size()) <= finalsRule()->BarrageLong * BYTES_OF_LETTER);
    require(session.now() >= entry(session).quietUntil, ERR_TOO_SOON);
    session.pay({{GOLD, finalsRule()->BarrageCost}});
    entry(session).quietUntil = session.now() + globalValue(BULLET_PAUSE);
    answer.bullet = {{.playerid = session.role->player.id, .context = request.context}};
});

// --- after the finals ---

// The winners of the last finals. If the role wasn't entered, nobody has computed them: then the strongest players.
std::vector<Legend> legends(Session& session) {
    const bool overToday = todaysFinals(session) && !entry(session).best.empty();
    const int64_t season = supreme(session).season - !overToday;
    const FinalsEntry& own = entry(session);
    std::vector<Legend> all;
    for (int64_t rank = 1; season > 0 && rank <= PACKETS; rank++) {
        const bool seen = own.season == season && own.best.size() == PACKETS;
        const Person who =
            seen ? person(session, own.best[size_t(rank - 1)]) : people(1 + (season + rank) % SERVERS)[0];
        Legend& legend = all.emplace_back(legendOf(session, who, season, rank));
        legend.create_time = finalsDay(session, !overToday) + EVENING;
        legend.fabulousnum = 480 / rank + g_isFinishByIndex(supreme(session).thumbsmark, rank);
    }
    return all;
}

const Handler listLegends([](Session& session, const MSG_TOPCOMPETITION_LEGEND_REQ&,
                             MSG_TOPCOMPETITION_LEGEND_RESP& answer) { answer.list = legends(session); });

// Roles that had a place in the finals or were there on their day can open packets for two days.
std::vector<Packet> packets(Session& session) {
    todaysFinals(session);
    const FinalsEntry& own = entry(session);
    std::vector<Packet> all;
    for (size_t index = 0; index < own.best.size() && session.now() < own.start + 2 * DAY; index++) {
        const int64_t rank = int64_t(index) + 1;
        all.push_back({.rewardid = rank,
                       .season = own.season,
                       .rank = rank,
                       .playerid = own.best[index],
                       .playername = person(session, own.best[index]).name});
    }
    return all;
}

PacketMember memberOf(const Person& who, int64_t packet, int64_t time) {
    return {.rewardid = packet,
            .playerid = who.id,
            .playername = who.name,
            .configid = FIRST_PACKET + packet - 1,
            .headid = who.head,
            .headframe = who.frame,
            .lv = who.lv,
            .createtime = time};
}

const Handler listPackets([](Session& session, const MSG_TOPCOMPETITION_FINAL_REWARD_LIST_REQ&,
                             MSG_TOPCOMPETITION_FINAL_REWARD_LIST_RESP& answer) { answer.reward = packets(session); });
const Handler listMembers([](Session& session, const MSG_TOPCOMPETITION_FINAL_REWARD_INFO_REQ& request,
                             MSG_TOPCOMPETITION_FINAL_REWARD_INFO_RESP& answer) {
    const int64_t packet = counted(request.rewardid, int64_t(packets(session).size()));
    const int64_t end = entered(session).at(session.now()).since;
    answer.mem.push_back(memberOf(people(session.serverid)[size_t(packet * 11)], packet, end));
    if (const auto own = entry(session).opened.find(packet); own != entry(session).opened.end())
        answer.mem.push_back(memberOf(self(session), packet, own->second));
});
const Handler openPacket([](Session& session, const MSG_TOPCOMPETITION_FINAL_REWARD_REQ& request,
                            MSG_TOPCOMPETITION_FINAL_REWARD_RESP& answer) {
    const int64_t packet = counted(request.rewardid, int64_t(packets(session).size()));
    require(entry(session).opened.emplace(packet, session.now()).second, ERR_SUPREME_TAKEN);
    answer.mem = memberOf(self(session), packet, session.now());
    answer.award = session.give(g_tab<TAB_StageFinReward>(answer.mem.configid)->u_Reward.pairs());
});
}  // namespace

void enterFinals(Session& session, const SupremeSeason& of) {
    const int64_t seasonsAgo = seasonOf(session.world, session.serverid).number - of.season;
    const int64_t start = finalsDay(session, seasonsAgo) + EVENING;
    if (entry(session).start == start) return;
    player::Player& player = session.role->player;
    entry(session) = {of.season, start, of.place, teamOf(session, player.id, SUPREME_FINAL_LINEUP).power()};
    player.guess_money = std::max(player.guess_money, COINS_AT_START);
    settle(session);
}
}  // namespace practice
