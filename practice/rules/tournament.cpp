#include "practice/rules/tournament.h"

#include <cmath>
#include <utility>

#include "practice/fight.h"
#include "practice/rules.h"
#include "tables/arena.h"
#include "tables/global_value.h"

namespace practice {

Tournament::Tournament(int64_t begins, std::vector<RoundRule> allRules, std::vector<Entrant> all, int64_t ground,
                       int64_t lineuptype)
    : start(begins), rules(std::move(allRules)), _entrants(std::move(all)) {
    std::sort(_entrants.begin(), _entrants.end(), [](auto& a, auto& b) { return a.id < b.id; });
    std::mt19937_64 luck{uint64_t(start)};
    int64_t id = 0;
    for (size_t round = 0; round < rules.size(); round++) {
        const std::vector<int64_t> players = playersOf(round, luck);
        std::vector<Bout>& bouts = rounds.emplace_back();
        for (size_t first = 0; first + 1 < players.size(); first += 2) {
            Bout& bout = bouts.emplace_back(Bout{++id, round, players[first], players[first + 1]});
            bout.attackerWon = double(luck() % 1000) < 1000 * attackersChance(bout);
            bout.battle = decidedMatch(ground, bout.atk, bout.def, bout.attackerWon, lineuptype);
        }
    }
}

std::vector<int64_t> Tournament::playersOf(size_t round, std::mt19937_64& luck) const {
    std::vector<int64_t> players;
    if (round && rules[round - 1].knockOut) {
        for (const Bout& bout : rounds[round - 1]) players.push_back(bout.winner());
        return players;
    }
    for (const Entrant& one : standings(round))
        if (int64_t(players.size()) < rules[round].players) players.push_back(one.id);
    // Before the knock-out, players meet opponents with a similar rank.
    const size_t group = rules[round].knockOut ? players.size() : 8;
    for (size_t first = 0; first < players.size(); first += group)
        std::shuffle(players.begin() + ptrdiff_t(first),
                     players.begin() + ptrdiff_t(std::min(first + group, players.size())), luck);
    return players;
}

template <class Entrants>
static auto& entrantOf(Entrants& byId, int64_t id) {
    return *std::partition_point(byId.begin(), byId.end(), [id](const auto& one) { return one.id < id; });
}

double Tournament::attackersChance(const Bout& bout) const {
    const auto strength = [this](int64_t id) { return std::pow(double(entrantOf(_entrants, id).power) + 1, 3); };
    return strength(bout.atk) / (strength(bout.atk) + strength(bout.def));
}

Moment Tournament::at(int64_t time) const {
    if (time < start) return {};
    int64_t since = start;
    for (size_t round = 0; round < rules.size(); round++)
        for (size_t section = 0; section < rules[round].seconds.size(); section++) {
            if (time < since + rules[round].seconds[section]) return {round, int64_t(section) + 1, since};
            since += rules[round].seconds[section];
        }
    return {rules.size(), 0, since};
}

std::vector<Tournament::Entrant> Tournament::standings(size_t afterRounds) const {
    std::vector<Entrant> all = _entrants;
    for (size_t round = 0; round < std::min(afterRounds, rounds.size()); round++)
        for (const Bout& bout : rounds[round]) {
            entrantOf(all, bout.atk).fights++;
            entrantOf(all, bout.def).fights++;
            Entrant& winner = entrantOf(all, bout.winner());
            winner.wins++;
            winner.score += rules[round].winScore;
        }
    std::stable_sort(all.begin(), all.end(),
                     [](auto& a, auto& b) { return std::pair(a.score, a.power) > std::pair(b.score, b.power); });
    return all;
}

const Bout& Tournament::bout(int64_t id) const {
    for (const std::vector<Bout>& bouts : rounds)
        if (!bouts.empty() && id >= bouts.front().id && id <= bouts.back().id) return bouts[size_t(id - bouts[0].id)];
    refuse(ERR_NO_BATTLE);
}

const Bout& Tournament::offered(size_t round) const {
    require(round < rounds.size() && !rounds[round].empty(), ERR_NO_BATTLE);
    return *std::min_element(rounds[round].begin(), rounds[round].end(), [this](const Bout& a, const Bout& b) {
        return std::abs(attackersChance(a) - .5) < std::abs(attackersChance(b) - .5);
    });
}

std::pair<int64_t, int64_t> Tournament::odds(const Bout& bout) const {
    const int64_t whim = bout.id * 7 % 41 - 20;
    const int64_t share = std::clamp<int64_t>(int64_t(100 * attackersChance(bout)) + whim, 0, 100);
    for (const TAB_ChampionGambling& band : g_tabSrc<TAB_ChampionGambling>())
        if (share >= band.u_LeftRatio[0] && share <= band.u_LeftRatio[1]) return {band.LeftOdds, band.RightOdds};
    return {17500, 17500};
}

void Stakes::place(const Tournament& tournament, Moment now, int64_t backed, int64_t coins) {
    require(now.section == 2, ERR_BETS_CLOSED);
    const Bout& bout = tournament.offered(now.round);
    require(bout.has(backed) && counted(coins, globalValue(MOST_STAKE)) % 10 == 0);
    const auto [atkOdds, defOdds] = tournament.odds(bout);
    const int64_t back = (coins * (bout.attackerWon ? atkOdds : defOdds) + 9999) / 10000;  // rounded up
    const int64_t winnings = backed == bout.winner() ? back : 0;
    require(byRound.emplace(int64_t(now.round), Stake{backed, coins, winnings}).second, ERR_BET_PLACED);
}

int64_t Stakes::settle(Moment now) {
    int64_t won = 0;
    for (auto& [round, stake] : byRound)
        if (size_t(round) < now.round && !std::exchange(stake.settled, true)) won += stake.winnings;
    return won;
}

std::pair<int64_t, std::string> cheer(const Session& session, int64_t number) {
    static constexpr const char* WORDS[] = {"前排围观！", "蓝方阵容好华丽", "我全押红方了",   "这一场有看头",
                                            "大佬带带我", "灯笼都给你点亮", "逆转！要逆转了", "冠军我先预定了"};
    const std::vector<Person>& audience = people(session.serverid);
    return {audience[size_t(number) * 37 % audience.size()].id, WORDS[size_t(number) % std::size(WORDS)]};
}
}  // namespace practice
