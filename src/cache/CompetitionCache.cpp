#include "cache/CompetitionCache.h"

#include "cache/ActivityCache.h"
#include "cache/FightCache.h"
#include "cache/HeroCache.h"
#include "cache/fight.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "proto/player.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/national.h"
#include "tables/player.h"

using namespace competition;

Module<CompetitionState> CompetitionCache;

CompetitionState::CompetitionState() {
    on([this](const MSG_COMPETITION_INFO_RESP& answer) { takeInfo(answer); });
    on([this](const MSG_COMPETITION_SAVELIST_RESP& answer) { takeLines(answer.lines); });
    on([this](const MSG_COMPETITION_SAVELINE_RESP& answer) { takeLine(answer.lines); });
    on([this](const MSG_COMPETITION_MATCHING_RESP& answer) {
        RivalInfo = answer.rival;
        matchTime = answer.matchtime;
        resetcount = answer.resetcount;
    });
    on([this](const MSG_COMPETITION_CHALLENGE_RESP& answer) { takeChallenge(answer); });
    on([this](const MSG_COMPETITION_SCORECHANGE_RESP& push) {
        redspot = 1;
        takeScore(push.score, push.oldscore, push.scorelist);
    });
    on([this](const MSG_COMPETITION_UPDATESCOREMARK_RESP& push) { scoremark = push.scoremark; });
    on([this](const MSG_COMPETITION_GETTASKREWARD_RESP& answer) { daytaskmark = answer.daytaskmark; });
    on([this](const MSG_COMPETITION_RANK_RESP& answer) {
        myScoreInfo = answer.info;
        rankList = answer.ranklist;
        scoreInfo[answer.info.rank] = answer.info.num;
    });
    on([this](const MSG_COMPETITION_WARRECORD_RESP& answer) { takeRecords(answer.fightlog); });
    on([this](const MSG_COMPETITION_HERO_RESP& answer) { lookHeroData = answer.hero; });
    on([this](const MSG_COMPETITION_PERCENTAGE_RESP& answer) {
        percentage = answer.percentage ? answer.percentage : 100;
    });
    on([this](const player::MSG_PLAYER_VIPCOUNT_RESP& answer) {
        for (const auto& one : answer.countlist) takeCount(one.viptype, one.count);
    });
    on([this](const player::MSG_PLAYER_VIPCOUNT_UPDATE_RESP& push) {
        takeCount(push.count.viptype, push.count.count);
    });
}

// --- answers ---

void CompetitionState::takeInfo(const MSG_COMPETITION_INFO_RESP& answer) {
    sinfo = answer.sinfo;
    endimte = sinfo.endimte;
    score = answer.score;
    redspot = answer.redspot;
    daytaskmark = answer.daytaskmark;
    scoremark = answer.scoremark;
    fightcount = answer.fightcount;
    wincount = answer.wincount;
    failCount = answer.failcount;
    tasklist = answer.tasklist;
    RivalInfo = answer.rival;
    matchTime = answer.matchtime;
    resetcount = answer.resetcount;
    takeHeadCounts(answer.scorelist);
    send(MSG_COMPETITION_SAVELIST_REQ{});
}

void CompetitionState::takeChallenge(const MSG_COMPETITION_CHALLENGE_RESP& answer) {
    RivalInfo = {};
    battleScore = answer.score;
    battleOldscore = answer.oldscore;
    result = answer.result;
    fightcount = answer.fightcount;
    wincount = answer.wincount;
    failCount = answer.failcount;
    battleids = answer.battleids;
    battleData = answer.data.empty() ? nullptr : getBattleData(answer.data[0]);
    takeScore(answer.score, answer.oldscore, answer.scorelist);
}

void CompetitionState::takeScore(int64_t now, int64_t before, const std::vector<ScoreInfo>& headCounts) {
    score = now;
    oldScore = before;
    initAgain();
    takeHeadCounts(headCounts);
}

void CompetitionState::initAgain() const {  // a new tier has new heroes
    if (tierOfScore(score) != tierOfScore(oldScore)) send(MSG_COMPETITION_INFO_REQ{});
}

void CompetitionState::takeHeadCounts(const std::vector<ScoreInfo>& tiers) {
    scoreInfo.clear();
    for (const ScoreInfo& tier : tiers) scoreInfo[tier.rank] = tier.num;
}

void CompetitionState::takeCount(int64_t viptype, int64_t used) {
    if (viptype == BOUGHT_ALL_HERO_CHALLENGES) {
        buyCount = used;
        canBuyCount = allowanceOf(ALL_HERO_PURCHASES_A_DAY) - used;
    }
    if (viptype != ALL_HERO_CHALLENGES) return;
    count = allowanceOf(ALL_HERO_A_DAY) - used;
}

void CompetitionState::takeRecords(const std::vector<WarRecord>& records) {
    redspot = 0;
    fightlog.clear();
    groudFightlog.clear();
    for (const WarRecord& record : records) {
        groudFightlog[record.group].push_back(record);
        if (record.ack.rank) fightlog.push_back({record});
    }
    for (Series& series : fightlog)
        for (const WarRecord& battle : groudFightlog[series.group]) {
            series.act_power += battle.ack.power;
            series.def_power += battle.def.power;
        }
}

// --- teams ---

CompetitionState::Line CompetitionState::lineOf(const LINEINFO& sent) const {
    const auto idOf = [tier = getMyRank()](int64_t configid) { return configid > 0 ? configid * PER_HERO + tier : 0; };
    Line line;
    line.index = sent.index - 1;
    line.lineuptype = sent.linetype;
    line.formationid = sent.formationid ? sent.formationid : 1;
    line.weaponid = sent.artifactid;
    line.relieferid = idOf(sent.reliefer);
    line.power = sent.power;
    for (const int64_t configid : sent.heroid) line.heroid.push_back(idOf(configid));
    line.heroid.resize(9);
    return line;
}

void CompetitionState::fillLines() {
    while (def_line.size() < TEAMS) def_line.push_back(lineOf({.index = int64_t(def_line.size()) + 1}));
    while (atk_line.size() < TEAMS) atk_line.push_back(lineOf({.index = int64_t(atk_line.size()) + 1, .linetype = 1}));
}

void CompetitionState::takeLines(const std::vector<LINEINFO>& lines) {
    def_line.clear();
    atk_line.clear();
    for (const LINEINFO& sent : lines) (sent.linetype ? atk_line : def_line).push_back(lineOf(sent));
    fillLines();
}

void CompetitionState::takeLine(const LINEINFO& sent) {
    if (sent.index < 1 || sent.index > TEAMS) return;
    fillLines();
    (sent.linetype ? atk_line : def_line)[size_t(sent.index - 1)] = lineOf(sent);
}

bool CompetitionState::hasTeam() const {
    const int64_t counted = g_tab<TAB_NationalArena>(getMyRank())->TeamNum;
    return std::any_of(def_line.begin(), def_line.end(),
                       [counted](const Line& line) { return line.index < counted && hasHero(line); });
}

std::optional<int64_t> CompetitionState::emptyTeam() const {
    const int64_t counted = g_tab<TAB_NationalArena>(getMyRank())->TeamNum;
    for (const Line& line : def_line)
        if (line.index < counted && !hasHero(line)) return line.index;
    return std::nullopt;
}

// --- questions ---

int64_t CompetitionState::getMyRank() const { return tierOfScore(score); }

hero::Hero CompetitionState::getHero(int64_t heroid, int64_t ofScore) const {
    const HeroPtr standard = HeroCache->getHeroInfo(heroid * PER_HERO + tierOfScore(ofScore), FIGHT_TYPE_10002);
    return standard ? *standard : hero::Hero{.id = heroid * PER_HERO, .configid = heroid};
}

int64_t CompetitionState::playersIn(int64_t tier) const {
    const auto found = scoreInfo.find(tier);
    return found == scoreInfo.end() ? 0 : found->second;
}

bool CompetitionState::isOver() const { return endimte && g_server_time > endimte; }

Attempts CompetitionState::attempts() const {
    return {.left = count, .buyable = canBuyCount, .priceStep = buyCount, .priceRow = ALL_HERO_PRICES};
}

std::vector<Goal> CompetitionState::tasks() const {
    std::vector<Goal> goals;
    for (const DayTask& task : tasklist) {
        const int64_t progress = task.tasktype == 1 ? fightcount : wincount;
        goals.push_back({task.pos, task.des, progress, task.count, g_isFinishByIndex(daytaskmark, task.pos)});
        for (const DayTaskReward& reward : task.reward)
            goals.back().rewards.push_back({.configid = reward.configid, .count = reward.count});
    }
    return goals;
}

bool CompetitionState::getActAllHeroOutView() {
    constexpr int64_t CLOSED = 2;
    if (!endimte || endimte + sinfo.delayday * DAY >= g_server_time) return false;
    const ActivityPtr record = ActivityCache->record(sinfo.gmid);
    return record && record->sinfo && std::exchange(record->sinfo->status, CLOSED) != CLOSED;
}

// --- the challenge ---

int64_t CompetitionState::secondsToMatch() const {
    return matchTime + globalValue(ALL_HERO_MATCH_SECONDS) - g_server_time;
}

bool CompetitionState::challenge(std::function<void(const RunningBattlePtr&)> decided, Fn refused) const {
    const Fight asked{.type = FIGHT_TYPE_10002,
                      .lineup = ALL_HERO_LINEUP,
                      .rival = RivalInfo.info.actor.name,
                      .description = RivalInfo.info.actor.name};
    const auto answered = [asked, decided](const MSG_COMPETITION_CHALLENGE_RESP& answer) {
        Fight fight = asked;
        fight.award = answer.award;
        const RunningBattlePtr series = battleOf(answer.data, fight);
        series->datalist.insert(series->datalist.end(), answer.battleids.begin(), answer.battleids.end());
        FightCache->calFightTimes(series);
        const bool kept = FightCache->find(fight.type) == series;
        decided(kept ? series : nullptr);
        if (!kept) showResult(*series, false);
    };
    return g_submit(MSG_COMPETITION_CHALLENGE_REQ{}, answered, {.undo = std::move(refused), .costs = true});
}
