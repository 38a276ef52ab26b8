#pragma once
#include <map>
#include <optional>

#include "battle/battle_table.h"
#include "cache/attempts.h"
#include "cache/goal.h"
#include "frame/state.h"
#include "platform/words.h"
#include "proto/competition.h"

struct RunningBattle;

// The all-hero arena. All players fight with standard heroes, whose strength depends on the tier of the player's score.
struct CompetitionState : Listener {
    static constexpr int64_t TEAMS = 3;
    static constexpr int64_t PER_HERO = 10000;  // a standard hero's id: config id * PER_HERO + tier

    struct Line : lineup::Lineup {  // holds the ids of standard heroes
        int64_t power = 0;
    };

    struct Series : competition::WarRecord {  // the record that represents a series, with the sum of its powers
        int64_t act_power = 0, def_power = 0;
    };

    activity::SpecialActivityInfo sinfo;
    int64_t endimte = 0;  // end of the season; 0 until it is known
    int64_t score = 0, oldScore = 0, percentage = 0;
    int64_t daytaskmark = 0, scoremark = 0;  // bits of claimed rewards: by a task's `pos`, by tier
    int64_t fightcount = 0, wincount = 0, failCount = 0, redspot = 0;
    int64_t count = 0, buyCount = 0, canBuyCount = 0;  // today's challenges: left, bought, still for sale
    std::vector<competition::DayTask> tasklist;
    std::vector<Line> def_line, atk_line;

    competition::RivalInfo RivalInfo;  // empty once he has been challenged
    int64_t matchTime = 0, resetcount = 0;

    // The last challenge: its first battle, the ids of the others, and its scores, which later pushes don't change.
    std::shared_ptr<BattleTable> battleData;
    std::vector<int64_t> battleids;
    int64_t result = 0, battleScore = 0, battleOldscore = 0;

    std::map<int64_t, int64_t> scoreInfo;         // number of players in each tier
    competition::ScoreInfo myScoreInfo;           // the tier that the player looked at last
    std::vector<competition::RankData> rankList;  // the players of that tier
    std::vector<Series> fightlog;
    std::map<int64_t, std::vector<competition::WarRecord>> groudFightlog;  // the battles of each series
    hero::Hero lookHeroData;

    CompetitionState();
    int64_t getMyRank() const;  // the player's tier
    // The standard hero of the tier that this score belongs to. If the tier lacks him, only his ids are set.
    hero::Hero getHero(int64_t heroid, int64_t ofScore) const;
    int64_t playersIn(int64_t tier) const;
    bool hasRival() const { return !RivalInfo.lines.empty(); }
    void takeLine(const competition::LINEINFO&);
    bool hasTeam() const;                      // a team that counts at the player's tier has a hero
    std::optional<int64_t> emptyTeam() const;  // the first such team without a hero: it loses its battle
    bool isOver() const;
    Attempts attempts() const;
    std::vector<Goal> tasks() const;
    bool changeRed() const { return !isOver() && redspot == 1; }
    bool getActAllHeroOutView();  // true once, `delayday` days after the end: the arena is no longer shown

    int64_t secondsToMatch() const;  // until the client challenges the rival by itself
    // Challenges the rival, unless a challenge is pending. The series is in FightCache before `decided` is called: if
    // no screen shows it, it runs in the background. `decided` gets null if there is no battle to show.
    bool challenge(std::function<void(const std::shared_ptr<RunningBattle>&)> decided, Fn refused = {}) const;

private:
    void takeInfo(const competition::MSG_COMPETITION_INFO_RESP&);
    void takeChallenge(const competition::MSG_COMPETITION_CHALLENGE_RESP&);
    void takeScore(int64_t now, int64_t before, const std::vector<competition::ScoreInfo>&);
    void takeHeadCounts(const std::vector<competition::ScoreInfo>&);
    void takeRecords(const std::vector<competition::WarRecord>&);
    void takeLines(const std::vector<competition::LINEINFO>&);
    void fillLines();
    void takeCount(int64_t viptype, int64_t used);
    Line lineOf(const competition::LINEINFO&) const;
    void initAgain() const;
};

extern Module<CompetitionState> CompetitionCache;
