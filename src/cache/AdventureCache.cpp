#include "cache/AdventureCache.h"

#include "cache/ActivityCache.h"
#include "cache/ArenaCache.h"
#include "cache/HeroCache.h"
#include "cache/InstanceCache.h"
#include "cache/PlanewarCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "platform/random.h"
#include "tables/campaign.h"
#include "tables/local_data.h"

using namespace adventure;
using namespace infinitetrial;

Module<AdventureState> AdventureCache(AnyModule::First);  // the run reads what the same answer has set

AdventureState::AdventureState() {
    followTrial();
    followMissions();
    on([this](const nfriend::MSG_NFRIEND_LEASELIST_RESP& answer) { takeLeases(answer); });
    on([this](const temple::MSG_TEMPLE_OPEN_RESP& answer) { bosslist = answer.bosslist; });
}

// --- the trial ---

void AdventureState::followTrial() {
    on([this](const MSG_INFINITETRIAL_OPEN_RESP& answer) {
        static_cast<MSG_INFINITETRIAL_OPEN_RESP&>(openData) = answer;
        trialSkill = answer.skillids;
    });
    on([this](const MSG_INFINITETRIAL_CHALLENGE_RESP& answer) {
        openData.ctype = answer.ctype, openData.over = answer.over;
        openData.data = answer.data, openData.award = answer.award;
        openData.curhp = answer.curhp, openData.maxhp = answer.maxhp;
        for (Track& track : openData.infinitelist) {
            track.first = 0;
            if (track.ctype != answer.ctype) continue;
            track.curchapterid = answer.chapterid;
            track.maxchapterid = answer.maxchapterid;
            track.rewardchapterid = answer.rewardchapterid;
        }
    });
    on([this](const MSG_INFINITETRIAL_CANCElCHALLENGE_RESP& answer) {
        for (Track& track : openData.infinitelist) {
            track.first = 0;
            if (track.ctype != answer.ctype) continue;
            track.curchapterid = answer.chapterid;
            track.rewardchapterid = answer.rewardchapterid;
        }
        openData.curhp = openData.maxhp;
        openData.over = 1, openData.ctype = 0;
    });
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
void AdventureState::takeLeases(const nfriend::MSG_NFRIEND_LEASELIST_RESP& answer) {
    leasereader = answer;
    leasehero = nullptr;
    for (const nfriend::Lease& lent : answer.leaselist)
        if (lent.used == 1 && !leasehero) leasehero = std::make_shared<hero::Hero>(borrowedHero(lent));
}

const Track* AdventureState::getTypchapterData(int64_t ctype) const {
    for (const Track& track : openData.infinitelist)
        if (track.ctype == ctype) return &track;
    return nullptr;
}
const Track* AdventureState::currentTrack() const {
    if (const Track* running = getTypchapterData(openData.ctype)) return running;
    return openData.infinitelist.empty() ? nullptr : &openData.infinitelist[0];
}
Value AdventureState::getCurchapterData() const {
    const Track* const track = currentTrack();
    if (!track) return {};
    return {{"ctype", track->ctype},
            {"curchapterid", track->curchapterid},
            {"initchapterid", track->initchapterid},
            {"rewardchapterid", track->rewardchapterid},
            {"over", openData.over},
            {"skillid", openData.skillids.empty() ? int64_t(0) : openData.skillids[0]}};
}
bool AdventureState::lineupHaveAliveHeros() const {
    const std::vector<int64_t>& placed = g_player.lineups[TRIAL_LINE].heroid;
    return std::any_of(placed.begin(), placed.end(), [](int64_t id) { return id && HeroCache->getHeroInfo(id); });
}
void AdventureState::setTrialSkills() {
    const auto rule = g_tab<TAB_EndlessChose>(1);
    std::vector<int64_t> pool(rule->u_Skillid.begin(), rule->u_Skillid.end());
    trialSkill.clear();
    while (int64_t(trialSkill.size()) < rule->ChoseNum && !pool.empty()) {
        const auto drawn = pool.begin() + randomNumber(0, int64_t(pool.size()) - 1);
        trialSkill.push_back(*drawn);
        pool.erase(drawn);
    }
}
player::Plan trialPlan(int64_t ctype) {
    for (const player::Plan& plan : g_player.planlist)
        if (plan.tid == ctype + 2) return plan;
    return {.tid = ctype + 2};
}

bool AdventureState::holdsSeat() const {
    return std::any_of(bosslist.begin(), bosslist.end(),
                       [](const temple::Seat& seat) { return seat.info.id && seat.info.id == g_player.id; });
}

// --- missions ---

void AdventureState::followMissions() {
    on([this](const MSG_ADVENTURE_LIST_RESP& answer) {
        AdventureList = answer.adventure;
        refreshcount = answer.refreshcount;
    });
    on([this](const MSG_ADVENTURE_RENOVAT_RESP& answer) { AdventureList = answer.adventure; });
    on([this](const MSG_ADVENTURE_AWARD_RESP& answer) {
        const auto claimed = [&](const Adventure& one) {
            return std::count(answer.id.begin(), answer.id.end(), one.id);
        };
        AdventureList.erase(std::remove_if(AdventureList.begin(), AdventureList.end(), claimed), AdventureList.end());
    });
    on([this](const MSG_ADVENTURE_SPEEDUP_RESP& answer) {
        for (Adventure& one : AdventureList)
            if (one.id == answer.id) one.complete = 1, one.heroid.clear();
    });
    on([this](const MSG_ADVENTURE_START_RESP& answer) {
        for (Adventure& one : AdventureList)
            if (one.id == answer.id) one.starttime = answer.starttime;
    });
}
const Adventure* AdventureState::mission(int64_t id) const {
    for (const Adventure& one : AdventureList)
        if (one.id == id) return &one;
    return nullptr;
}
bool AdventureState::isDispatched(int64_t heroid) const {
    return std::any_of(AdventureList.begin(), AdventureList.end(), [heroid](const Adventure& one) {
        return std::count(one.heroid.begin(), one.heroid.end(), heroid) > 0;
    });
}
void AdventureState::noteDispatched(int64_t id, const std::vector<int64_t>& heroes) {
    for (Adventure& one : AdventureList)
        if (one.id == id) one.heroid = heroes;
}

List::Pair dispatchCost(const TAB_AdventureMission& row) { return dispatchCost(row, ActivityCache->parameters1013()); }
List::Pair dispatchCost(const TAB_AdventureMission& row, const std::vector<int64_t>& off) {
    const int64_t percent = 100 - (off.empty() ? 0 : within(off[0], 0, 100));
    return {row.u_NeedAdventure[0], (int64_t(row.u_NeedAdventure[1]) * percent + 99) / 100};
}
int64_t missionEnd(const Adventure& mission) {
    return mission.starttime + g_tab<TAB_AdventureMission>(mission.configid)->LastTime * 3600;
}
List::Pair speedUpPrice(const TAB_AdventureMission& row, int64_t secondsLeft) {
    const int64_t last = int64_t(row.u_SpeedUp.size()) - 1;
    const List entry = row.u_SpeedUp[size_t(last - within(secondsLeft / 3600, 0, last))];
    return {entry[1], entry[2]};
}

// --- red dots ---

bool AdventureState::reddotRisks() const {
    return std::any_of(AdventureList.begin(), AdventureList.end(),
                       [](const Adventure& one) { return one.complete == 1; });
}
bool AdventureState::reddotRisksStage(const Value& id) const { return orEmpty(mission(id.toInt())).complete == 1; }

bool AdventureState::reddotMainHome() const {
    for (const TAB_Adventure& mode : g_tabSrc<TAB_Adventure>())
        if (g_player.lv >= mode.OpenLv && reddotHallRow(mode.id)) return true;
    return false;
}
bool AdventureState::reddotHallRow(int64_t position) const {
    switch (position) {
        case 1:
            return InstanceCache->reddotAdvDaily();
        case 2:
            return reddotAdvTrial();
        case 3:
            return PlanewarCache->reddotAdvChampion();
        case 4:
            return reddotAdvTemple();
        default:
            return false;
    }
}
bool AdventureState::reddotAdvTrial() const {
    return reddotAdvTrialReward() || reddotAdvTrialChallenge() || reddotAdvTrialHelp();
}
bool AdventureState::reddotAdvTrialReward() const {
    const Track* const track = currentTrack();
    if (!track) return false;
    const player::Plan plan = trialPlan(track->ctype);
    const auto step = getStageClearData(plan.tid, plan.rewardindex + 1);
    return step && plan.val >= step->Param;
}
bool AdventureState::reddotAdvTrialChallenge() const {
    const Track* const first = currentTrack();
    return openData.ctype == 0 && first && first->initchapterid == first->curchapterid &&
           !markerOf("UIAdventureTrial", "Button_again").seenToday();
}

// Of the best of the tiers 10, 20 and 50 that the player's arena rank is in; "" below them and without a rank.
static std::string arenaTierKey() {
    const int64_t rank = ArenaCache->myRank;
    for (const int64_t tier : {10, 20, 50})
        if (rank > 0 && rank <= tier) return Words{"UIAdventure_Panel_Tran_44_", tier, "_", g_player.id}.text;
    return "";
}
bool AdventureState::reddotAdvTemple() const {
    if (const std::string key = arenaTierKey(); !key.empty() && GameUserDefault::getString(key).empty()) return true;
    return !holdsSeat() && !markerOf("UIAdventure", "Panel_Tran_4", "4").seenThisLogin();
}
void AdventureState::markArenaTierSeen() const {
    if (const std::string key = arenaTierKey(); !key.empty()) GameUserDefault::setString(key, "true");
    PushManager::push();
}

ANSWER(AdventureCache, getCurchapterData)
ANSWER(AdventureCache, setSkill)
ANSWER(AdventureCache, midnightRefresh)
ANSWER(AdventureCache, clearMidnightRefresh)
ANSWER(AdventureCache, reddotMainHome)
ANSWER(AdventureCache, reddotRisks)
ANSWER(AdventureCache, reddotRisksStage)
ANSWER(AdventureCache, reddotAdvTrialReward)
ANSWER(AdventureCache, reddotAdvTrialChallenge)
ANSWER(AdventureCache, reddotAdvTrialHelp)
