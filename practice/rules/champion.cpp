#include "practice/rules/champion.h"

#include <utility>

#include "practice/rules.h"
#include "practice/rules/feats.h"
#include "practice/rules/mail.h"
#include "proto/arena.h"
#include "proto/zone.h"
#include "tables/arena.h"
#include "tables/common.h"
#include "tables/global_value.h"
#include "tables/ladder.h"

namespace practice {
namespace {
constexpr int64_t GROUND = 5001, COINS_AT_START = 500;
const Kept<ChampionEntry> serverEntry("champion"), zoneEntry("zone champion");

struct Watched {
    Tournament tournament;
    int64_t power = -1;  // the role's power in this tournament
    std::optional<Moment> told;
    int64_t toldStart = 0;
};

Watched& watched(Session& session, Champion::Kind kind) { return session.remembered<std::array<Watched, 2>>()[kind]; }

// The tournaments of one server start on Wednesday and Saturday evening, that of all servers on Saturday at noon.
int64_t latestStart(Champion::Kind kind, int64_t now) {
    const int clock = int(globalValue(CHAMPION_START_CLOCK)), hour = clock / 100, minute = clock % 100;
    if (kind == Champion::OfZone) return phaseAt({weekSecond(6, 12, 0)}, now).start;
    return phaseAt({weekSecond(3, hour, minute), weekSecond(6, hour, minute)}, now).start;
}

template <class Rule>
std::vector<RoundRule> rulesOf() {
    std::vector<RoundRule> rules;
    for (const Rule& row : g_tabSrc<Rule>()) {
        const List seconds = row.u_SectionTime;
        rules.push_back({row.Stage,
                         row.Round,
                         row.Number,
                         row.Stage != arena::cs_selection,
                         row.WinScore,
                         {seconds[0], seconds[1], seconds[2]}});
    }
    return rules;
}

std::vector<RoundRule> rulesOf(Champion::Kind kind) {
    return kind == Champion::OfServer ? rulesOf<TAB_ChampionRule>() : rulesOf<TAB_LadderRule>();
}

// Both tournaments have the same list of rewards. The first three of all servers also get a title.
void mailReward(Session& session, Champion::Kind kind, int64_t rank) {
    constexpr int64_t TITLE_OF_ALL_SERVERS = 2004;
    for (const TAB_ChampionReward& band : g_tabSrc<TAB_ChampionReward>()) {
        if (rank < band.u_Rank[0] || rank > band.u_Rank[1]) continue;
        Amounts prizes = rollDrop(band.DropId, session.world.random);
        if (kind == Champion::OfZone && rank <= 3) prizes.push_back({TITLE_OF_ALL_SERVERS, 1});
        sendMail(session, kind == Champion::OfServer ? 2103 : 2104, {std::to_string(rank)}, prizes);
    }
}
}  // namespace

Champion::Champion(Session& asking, Kind ofKind)
    : session(asking),
      kind(ofKind),
      entry((kind == OfServer ? serverEntry : zoneEntry)(session)),
      tournament(catchUp()),
      now(tournament.at(session.now())) {}

const Tournament& Champion::catchUp() {
    if (entry.start) settle(entered());
    if (const int64_t start = latestStart(kind, session.now()); start > entry.start) {
        enter(start);
        settle(entered());
    }
    return entered();
}

bool Champion::isOpenToRole() const {
    return session.role->player.lv >= (kind == OfServer ? 8 : globalValue(LADDER_LEVEL));
}

// The role takes part if it logs in before the end, or was already there at an earlier tournament.
void Champion::enter(int64_t start) {
    int64_t end = start;
    for (const RoundRule& round : rulesOf(kind)) end += round.seconds[0] + round.seconds[1] + round.seconds[2];
    player::Player& own = session.role->player;
    const bool present = session.now() < end, plays = isOpenToRole() && (present || entry.start);
    entry.start = start;
    entry.rewarded = false;
    entry.stakes = {};
    entry.power = plays ? teamOf(session, own.id, lineupType(kind)).power() : 0;
    if (!present || !isOpenToRole()) return;
    int64_t& coins = kind == OfServer ? own.guess_money : entry.coins;
    coins = std::max(coins, COINS_AT_START);
}

const Tournament& Champion::entered() const {
    Watched& known = watched(session, kind);
    if (known.tournament.start == entry.start && known.power == entry.power) return known.tournament;
    const std::vector<RoundRule> rules = rulesOf(kind);
    require(!rules.empty());
    const auto seeded = [&](int64_t seed) -> const Person& {
        return kind == OfServer ? people(session.serverid)[size_t(seed)]
                                : people(1 + seed % SERVERS)[size_t(seed / SERVERS)];
    };
    // The strongest players take part. For a weak role the field also reaches further down, so that it can beat some.
    constexpr int64_t TO_BEAT = 8;
    const int64_t all = kind == OfZone ? SERVERS * PEOPLE : PEOPLE, places = std::min(rules[0].players, all);
    int64_t reach = places;
    while (entry.power && reach < all && seeded(std::max(reach - TO_BEAT, int64_t(0))).power > entry.power) reach++;
    std::vector<Tournament::Entrant> entrants;
    if (entry.power) entrants.push_back({session.role->player.id, entry.power});
    for (int64_t place = 0; int64_t(entrants.size()) < places; place++) {
        const Person& who = seeded(place * reach / places);
        entrants.push_back({who.id, who.power});
    }
    known.power = entry.power;
    return known.tournament = Tournament(entry.start, rules, std::move(entrants), GROUND, lineupType(kind));
}

void Champion::payWinnings(int64_t coins) {
    if (kind == OfServer)
        return session.push(arena::MSG_ARENA_CHAMP_GUESS_AWARD_RESP{.award = session.give({{BET_COIN, coins}})});
    session.push(zone::MSG_ZONE_CHAMP_GUESS_MONEY_RESP{.guessnum = entry.coins += coins});
    session.push(zone::MSG_ZONE_CHAMP_GUESS_AWARD_RESP{.award = {{.configid = ZONE_BET_COIN, .count = coins}}});
}

void Champion::settle(const Tournament& held) {
    const Moment moment = held.at(session.now());
    for (const auto& [round, placed] : entry.stakes.byRound)
        if (kind == OfServer && size_t(round) < moment.round && !placed.settled)
            session.role->did(BetSettled, 1, placed.winnings > 0);
    if (const int64_t won = entry.stakes.settle(moment)) payWinnings(won);
    if (moment.round < held.rounds.size() || !entry.power || std::exchange(entry.rewarded, true)) return;
    const auto rankAfter = [&](size_t rounds) {
        const std::vector<Tournament::Entrant> all = held.standings(rounds);
        const auto own =
            std::find_if(all.begin(), all.end(), [&](auto& one) { return one.id == session.role->player.id; });
        return own - all.begin() + 1;
    };
    const int64_t rank = rankAfter(moment.round);
    if (kind == OfServer) {
        const auto inSelection = [](const RoundRule& rule) { return !rule.knockOut; };
        session.role->did(SelectionEnded, 1,
                          rankAfter(size_t(std::count_if(held.rules.begin(), held.rules.end(), inSelection))));
        session.role->did(TournamentEnded, 1, rank);
    }
    entry.countRank(rank);
    mailReward(session, kind, rank);
}

// The knock-out has groups of eight. The finals have two halves; the last match belongs to the first half.
int64_t Champion::groupOf(const Bout& bout) const {
    const RoundRule& played = tournament.rules[bout.round];
    const std::vector<Bout>& bouts = tournament.rounds[bout.round];
    const int64_t index = bout.id - bouts.front().id;
    if (played.stage == arena::cs_eliminate) return 1 + (index << (played.round - 1)) / 4;
    return played.knockOut ? 1 + index * 2 / int64_t(bouts.size()) : 1;
}

const Stakes::Stake* Champion::stake() const {
    const auto found = entry.stakes.byRound.find(int64_t(roundsDrawn()) - 1);
    return found == entry.stakes.byRound.end() ? nullptr : &found->second;
}

std::vector<int64_t> Champion::ranking() const {
    std::vector<int64_t> ids;
    for (const Tournament::Entrant& one : standings()) ids.push_back(one.id);
    return ids;
}

Champion::News Champion::news() const {
    Watched& known = watched(session, kind);
    const std::optional<Moment> before = std::exchange(known.told, now);
    const bool another = std::exchange(known.toldStart, tournament.start) != tournament.start;
    if (!before || !isOpenToRole()) return {};
    return {.ended = before->section && (another || !running()),
            .started = another && running(),
            .section = running() && before->since != now.since};
}
}  // namespace practice
