#pragma once
#include "practice/rules/praise.h"
#include "practice/rules/tournament.h"

// The common part of the champion tournaments of one server and of all servers. Their messages have the same fields.
namespace practice {

// The role's part in the latest tournament of one kind.
struct ChampionEntry {
    int64_t start = 0;
    int64_t power = 0;     // the role's power when it entered; 0: it only watches
    int64_t bestRank = 0;  // the best rank that the client has ever been sent
    int64_t coins = 0;     // for bets in the tournament of all servers
    bool rewarded = false;
    Stakes stakes;
    Praises praises;
    KEEP(start, power, bestRank, coins, rewarded, stakes, praises)
    void countRank(int64_t rank) { bestRank = bestRank ? std::min(bestRank, rank) : rank; }
};

// The current or last tournament, as the session's role sees it. The constructor pays all due rewards and bets.
class Champion {
public:
    enum Kind { OfServer, OfZone };
    Session& session;
    const Kind kind;
    ChampionEntry& entry;
    const Tournament& tournament;
    const Moment now;

    Champion(Session&, Kind);
    bool running() const { return now.section; }
    RoundRule rule() const { return running() ? tournament.rules[now.round] : RoundRule{}; }
    size_t roundsDrawn() const { return now.round + running(); }  // rounds whose pairs are known
    bool isOpenToRole() const;
    int64_t groupOf(const Bout&) const;
    const Bout& offered() const { return tournament.offered(roundsDrawn() - 1); }
    const Stakes::Stake* stake() const;  // the role's bet on the offered match
    std::vector<int64_t> ranking() const;
    int64_t praiseRule() const { return kind == OfServer ? 10002 : 10004; }

    template <class Answer>
    void tellStanding(Answer& answer) const {
        const std::vector<Tournament::Entrant> all = standings();
        for (size_t place = 0; place < all.size(); place++) {
            if (all[place].id != session.role->player.id) continue;
            answer.rank = int64_t(place) + 1;
            if (running()) entry.countRank(answer.rank);
            answer.score = all[place].score;
            answer.fight_count = all[place].fights;
            answer.win_count = all[place].wins;
        }
        answer.max_rank = entry.bestRank;
        answer.praisednum = entry.praises.today(session);
        answer.start_time = running() ? tournament.start : 0;
        answer.stage = rule().stage;
        answer.round = rule().round;
        answer.section = now.section;
    }

    template <class Row>
    void listBest(size_t count, std::vector<Row>& rows, std::vector<int64_t>& openToPraise) const {
        for (const Tournament::Entrant& one : standings()) {
            if (rows.size() == count) break;
            Row& row = rows.emplace_back(card<Row>(session, person(session, one.id)));
            row.score = one.score;
            row.praise = entry.praises.received(one.id);
        }
        openToPraise = entry.praises.open(session, ranking(), praiseRule());
    }

    template <class Answer>
    void praise(int64_t place, Answer& answer) const {
        answer.award = entry.praises.give(session, ranking(), place, praiseRule());
        answer.praisednum = entry.praises.today(session);
    }

    // In the selection stage it lists only the role's own matches.
    template <class Answer, class Describe>
    void tellStage(int64_t stage, Answer& answer, Describe versusOf) const {
        answer.req_stage = stage;
        answer.curr_stage = rule().stage;
        answer.curr_round = rule().round;
        answer.curr_section = now.section;
        for (size_t round = 0; round < roundsDrawn(); round++) {
            if (tournament.rules[round].stage != stage) continue;
            auto& listed = answer.round.emplace_back().versus;
            for (const Bout& bout : tournament.rounds[round])
                if (tournament.rules[round].knockOut || bout.has(session.role->player.id))
                    listed.push_back(versusOf(*this, bout));
        }
    }

    template <class Versus>
    Versus inFull(const Bout& bout) const {
        Versus versus{.groupid = groupOf(bout), .versusid = bout.id};
        describeSide(bout.atk, versus.atk);
        describeSide(bout.def, versus.def);
        if (bout.round < now.fought()) {
            versus.battleid = bout.battle;
            versus.atkwin = bout.attackerWon;
        }
        return versus;
    }

    template <class Log>
    void listMatches(std::vector<Log>& logs) const {
        const int64_t own = session.role->player.id;
        for (size_t round = now.round; round-- > 0;)
            for (const Bout& bout : tournament.rounds[round]) {
                if (!bout.has(own)) continue;
                logs.push_back(logOf<Log>(bout));
                logs.back().off_score = bout.winner() == own ? tournament.rules[round].winScore : 0;
            }
    }

    template <class Log>
    void listBets(std::vector<Log>& logs) const {
        for (const auto& [round, placed] : entry.stakes.byRound) {
            if (!placed.settled) continue;
            Log& log = *logs.insert(logs.begin(), logOf<Log>(tournament.offered(size_t(round))));
            log.betnum = placed.coins;
            log.awardnum = placed.winnings;
        }
    }

    // What has happened since the last call and must be pushed to the client.
    struct News {
        bool ended = false, started = false, section = false;
    };

    News news() const;

private:
    std::vector<Tournament::Entrant> standings() const { return tournament.standings(now.fought()); }
    static int64_t lineupType(Kind kind) { return kind == OfServer ? 7 : 11; }
    const Tournament& catchUp();
    const Tournament& entered() const;
    void enter(int64_t start);
    void settle(const Tournament&);
    void payWinnings(int64_t coins);

    template <class Actor>
    void describeSide(int64_t id, Actor& actor) const {
        const Team team = teamOf(session, id, lineupType(kind));
        actor = card<Actor>(session, person(session, id));
        actor.lineup = team.line;
        for (const hero::Hero& hero : team.heroes)
            (hero.id == team.line.relieferid ? actor.reliefer : actor.hero.emplace_back()) = hero;
    }

    template <class Log>
    Log logOf(const Bout& bout) const {
        auto log = between<Log>(person(session, bout.atk), person(session, bout.def));
        log.battleid = bout.battle;
        log.atkwin = bout.attackerWon;
        log.stage = tournament.rules[bout.round].stage;
        log.round = tournament.rules[bout.round].round;
        return log;
    }
};
}  // namespace practice
