#include "cache/TrialCache.h"

#include "cache/ActivityCache.h"
#include "cache/HeroCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "frame/gains.h"
#include "frame/game_user_default.h"
#include "platform/random.h"
#include "tables/adventure.h"
#include "tables/campaign.h"
#include "tables/fight.h"
#include "tables/local_data.h"

using namespace infinitetrial;

Module<TrialState> TrialCache;

int64_t trialLevels(int64_t ctype) {
    return int64_t(
        g_tabSrc<TAB_EndlessLevel>([ctype](const TAB_EndlessLevel& row) { return row.Type == ctype; }).size());
}

std::string levelName(int64_t ctype, int64_t level) { return std::string(getEndlessLevelData(ctype, level)->s_Name); }

bool picksSkillAt(const Track& track, int64_t level) {
    const int64_t every = g_tab<TAB_EndlessChose>(1)->ChoseCd;
    return every > 0 && (level - track.initchapterid) % every == 0;
}

player::Plan trialPlan(int64_t ctype) {
    for (const player::Plan& plan : g_player.planlist)
        if (plan.tid == ctype + PLANS_BEFORE) return plan;
    return {.tid = ctype + PLANS_BEFORE};
}

hero::Hero borrowedHero(const nfriend::Lease& lent) {
    return {.id = lent.heroid,
            .configid = lent.configid,
            .lv = lent.level,
            .fight = lent.power,
            .star = lent.star,
            .skinid = lent.skinid,
            .lease = true};
}

// --- what the server tells -------------------------------------------------------------------------------------------

static void keep(const battle::BattleData& record, const std::vector<item::Award>& award, const Track& next) {
    const std::string level = levelName(next.ctype, next.curchapterid);
    if (level.empty() || isSceneOpen(FIGHT_TYPE_3001)) return;  // an open scene handles its battles itself
    fightInBackground(record, {.type = FIGHT_TYPE_3001, .rival = level, .description = level, .award = award});
}

TrialState::TrialState() {
    on([this](const MSG_INFINITETRIAL_OPEN_RESP& answer) {
        static_cast<MSG_INFINITETRIAL_OPEN_RESP&>(openData) = answer;
        for (const Track& track : openData.infinitelist)
            if (answer.play == 1 && track.ctype == answer.ctype) keep(answer.data, answer.award, track);
    });
    onAny([this](const MSG_INFINITETRIAL_CHALLENGE_RESP& answer) {
        _advnoticetime = 0;  // the skill is picked, on whichever screen
        if (answer.returncode == 0) return takeLevel(answer);
        cancel();
        FightCache->openFightResult(FIGHT_TYPE_3001);
    });
    on([this](const MSG_INFINITETRIAL_CANCElCHALLENGE_RESP& answer) { takeEnd(answer); });
    on([this](const nfriend::MSG_NFRIEND_LEASELIST_RESP& answer) { takeLeases(answer); });
}

void TrialState::takeLevel(const MSG_INFINITETRIAL_CHALLENGE_RESP& answer) {
    openData.ctype = answer.ctype;
    openData.over = answer.over;
    openData.data = answer.data;
    openData.award = answer.award;
    openData.curhp = answer.curhp;
    openData.maxhp = answer.maxhp;
    for (Track& track : openData.infinitelist) {
        track.first = 0;
        if (track.ctype != answer.ctype) continue;
        track.curchapterid = answer.chapterid;
        track.maxchapterid = answer.maxchapterid;
        track.rewardchapterid = answer.rewardchapterid;
    }
    keep(answer.data, answer.award, currentTrack());
}

void TrialState::takeEnd(const MSG_INFINITETRIAL_CANCElCHALLENGE_RESP& answer) {
    for (Track& track : openData.infinitelist) {
        track.first = 0;
        if (track.ctype != answer.ctype) continue;
        track.curchapterid = answer.chapterid;
        track.rewardchapterid = answer.rewardchapterid;
    }
    openData.curhp = openData.maxhp;
    openData.over = 1;
    openData.ctype = 0;
    if (!isSceneOpen(FIGHT_TYPE_3001)) g_award(answer.award);  // the scene shows them with its result
}

void TrialState::takeLeases(const nfriend::MSG_NFRIEND_LEASELIST_RESP& answer) {
    leasereader = answer;
    leasehero = nullptr;
    for (const nfriend::Lease& lent : answer.leaselist)
        if (lent.used == 1 && !leasehero) leasehero = std::make_shared<hero::Hero>(borrowedHero(lent));
}

const Track& TrialState::getTypchapterData(int64_t ctype) const {
    static const Track beginning{.ctype = OPEN_TRACK, .curchapterid = 1, .initchapterid = 1};
    for (const Track& track : openData.infinitelist)
        if (track.ctype == ctype) return track;
    return beginning;
}

const Track& TrialState::currentTrack() const {
    const bool first = !openData.ctype && !openData.infinitelist.empty();
    return getTypchapterData(first ? openData.infinitelist[0].ctype : openData.ctype);
}

int64_t TrialState::skill() const { return openData.skillids.empty() ? 0 : openData.skillids[0]; }

// --- the run ---------------------------------------------------------------------------------------------------------

bool TrialState::lineupHaveAliveHeros() const {
    const std::vector<int64_t>& placed = g_player.lineups[TRIAL_LINEUP].heroid;
    return std::any_of(placed.begin(), placed.end(), [](int64_t id) { return id && HeroCache->getHeroInfo(id); });
}

void TrialState::challengeNextLevel() const {  // called every second in the background; g_submit drops repetitions
    g_submit(MSG_INFINITETRIAL_CHALLENGE_REQ{.reset = 0, .ctype = currentTrack().ctype});
}

void TrialState::cancel() const { send(MSG_INFINITETRIAL_CANCElCHALLENGE_REQ{.ctype = currentTrack().ctype}); }

bool TrialState::goOn(const RunningBattlePtr& battle) {
    if (!lineupHaveAliveHeros()) {
        cancel();
        return false;
    }
    const Track& track = currentTrack();
    if (!battle->won() || openData.over == 1 || track.curchapterid >= trialLevels(track.ctype)) return false;
    if (!picksSkillAt(track, track.curchapterid)) {
        challengeNextLevel();
        return true;
    }

    if (_choosecooltime > deviceTime()) return true;
    if (!_advnoticetime) {
        if (g_manager->find("UIAdventureTrialSelect")) return true;
        markPickDue(true);
        if (g_manager->find("UICity")) startNotice();
    } else if (_advnoticetime <= deviceTime()) {
        pickSkillByChance();
    }
    return true;
}

void TrialState::endDay() {
    openData.midnightRefresh = true;
    FightCache->removeBattleData(FIGHT_TYPE_3001);
    markPickDue(false);
}

// --- the choice of a skill -------------------------------------------------------------------------------------------

static std::string pickKey() { return Words{"adv_chooseskill", g_player.id}.text; }

bool TrialState::isPickDue() const {  // the run may have ended since the device stored this
    return openData.ctype && openData.over != 1 && GameUserDefault::getString(pickKey()) == "true";
}

void TrialState::markPickDue(bool due) { GameUserDefault::setString(pickKey(), due ? "true" : "false"); }

std::vector<int64_t> TrialState::offerSkills() const {
    const auto rule = g_tab<TAB_EndlessChose>(1);
    std::vector<int64_t> pool(rule->u_Skillid.begin(), rule->u_Skillid.end()), offer;
    while (int64_t(offer.size()) < rule->ChoseNum && !pool.empty()) {
        const auto drawn = pool.begin() + randomNumber(0, int64_t(pool.size()) - 1);
        offer.push_back(*drawn);
        pool.erase(drawn);
    }
    return offer;
}

void TrialState::endPick(int64_t skill) {
    if (skill) openData.skillids = {skill};
    _choosecooltime = deviceTime() + 10;
    _advnoticetime = 0;
    markPickDue(false);
}

void TrialState::pickSkillByHand() {
    _advnoticetime = 0;
    const Value args{{"canclose", true}};
    g_openDlgWithName("UIAdventureTrialSelect", DlgManager::_window, isPickDue() ? args.with("openline", true) : args);
}

void TrialState::pickSkillByChance() {
    const std::vector<int64_t> offer = offerSkills();
    const int64_t skill = inSlot(offer, randomNumber(1, int64_t(offer.size())));
    send(MSG_INFINITETRIAL_CHOSESKILL_REQ{.skillids = {skill}});
    endPick(skill);
    challengeNextLevel();
}

void TrialState::startNotice() {
    if (!_advnoticetime) _advnoticetime = deviceTime() + 60;
}

void TrialState::resumeNotice() {
    if (!FightCache->find(FIGHT_TYPE_3001) || isSceneOpen(FIGHT_TYPE_3001)) return;
    if (!picksSkillAt(currentTrack(), currentTrack().curchapterid))
        markPickDue(false);
    else if (isPickDue())
        startNotice();
}

int64_t TrialState::noticeSecondsLeft() const {
    return _advnoticetime && FightCache->find(FIGHT_TYPE_3001) ? std::max<int64_t>(_advnoticetime - deviceTime(), 0)
                                                               : 0;
}

// --- red dots --------------------------------------------------------------------------------------------------------

bool TrialState::reddotAdvTrial() const {
    return reddotAdvTrialReward() || reddotAdvTrialChallenge() || reddotAdvTrialHelp();
}

bool TrialState::reddotAdvTrialReward() const {
    const player::Plan plan = trialPlan(currentTrack().ctype);
    const auto step = getStageClearData(plan.tid, plan.rewardindex + 1);
    return step && plan.val >= step->Param;
}

bool TrialState::reddotAdvTrialChallenge() const {
    return openData.ctype == 0 && !openData.infinitelist.empty() &&
           currentTrack().initchapterid == currentTrack().curchapterid &&
           !markerOf("UIAdventureTrial", "Button_again").seenToday();
}
