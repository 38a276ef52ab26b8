#include "cache/ActivityCache.h"

#include <algorithm>
#include <utility>

#include "cache/player.h"
#include "cache/town_dots.h"
#include "frame/gains.h"
#include "frame/game_user_default.h"
#include "frame/texts.h"
#include "frame/time.h"
#include "frame/ui_base.h"
#include "platform/widgets/stage.h"

using namespace activity;

Module<ActivityState> ActivityCache;
static const TownDot wheelDot("Button_lucky", [] { return ActivityCache->reddotLuckyHome(); });

enum Untold : int64_t { THE_LIST, THE_RECORDS };  // in _untold, together with the ids of special activities

static bool loading() { return g_manager->find("UILoading"); }

static bool holds(const std::vector<ActivityBaseInfo>& list, int64_t gmid) {
    return std::any_of(list.begin(), list.end(), [=](const ActivityBaseInfo& entry) { return entry.gmid == gmid; });
}

static void drop(std::vector<ActivityBaseInfo>& list, int64_t gmid) {
    const auto is = [=](const ActivityBaseInfo& entry) { return entry.gmid == gmid; };
    list.erase(std::remove_if(list.begin(), list.end(), is), list.end());
}

static void localise(std::string& text) { text = g_str_i188n(text); }

static void drawBar() {
    if (CityActivityBar* bar = cityActivityBar()) bar->drawEventsAct();
}

CityActivityBar* cityActivityBar() { return g_manager->find<CityActivityBar>("UICityActivity"); }

void g_closeActivityView() {
    for (const std::string& page : std::exchange(ActivityCache->openlist, {})) g_closeDlgWithName(page);
}

void ActivityState::actOpenOrRemove(const std::string& screen, bool open) {
    openlist.erase(std::remove(openlist.begin(), openlist.end(), screen), openlist.end());
    if (open) openlist.push_back(screen);
}

// --- answers ---------------------------------------------------------------------------------------------------------
template <class Request, class Answer>
void ActivityState::keepSpecial(int64_t activityid, Answer* kept) {
    _special.push_back({activityid, [] { send(Request{}); }});
    onAny([this, activityid, kept](const Answer& answer) {
        _untold.erase(activityid);
        if (answer.returncode) return closeSpecial(activityid);
        SpecialActivityInfo sinfo = answer.sinfo;
        localise(sinfo.activityname);
        localise(sinfo.des);
        if (kept) {
            *kept = answer;
            kept->sinfo = sinfo;
        }
        storeSpecial(std::move(sinfo));
    });
}

ActivityState::ActivityState() {
    on([this](const MSG_ACTIVITY_LIST_RESP& answer) { initActList(answer.list); });
    onAny([this](const MSG_ACTIVITY_GETDATA_RESP& answer) {
        _untold.erase(THE_RECORDS);
        if (!answer.returncode)
            for (const ActivityData& data : answer.list) store({data});
        if (!loading()) updateViews(false);
    });
    on([this](const MSG_ACTIVITY_NOTICECNANGE_RESP& notice) {
        if (!loading()) takeChanges(notice.changelist);
    });
    on([this](const MSG_ACTIVITY_DELETE_RESP& notice) { withdraw(notice.gmid); });
    onAny([this](const MSG_ACTIVITY_ONREWARD_RESP& answer) { takeClaim(answer); });
    on([this](const player::MSG_PLAYER_ENTER_SECEN_RESP&) {  // the client requests the list again
        _quietClaims.clear();
        _untold = {THE_LIST};
        _enteredAt = g_manager->stage->now();
    });

    keepSpecial<MSG_ACTIVITY_EXTREMETRAINING_REQ, MSG_ACTIVITY_EXTREMETRAINING_RESP>(
        activities::AwakeningTrial, nullptr);  // TrainingCache stores its data
    keepSpecial<MSG_ACTIVITY_MAKEWISH_REQ>(activities::NewYearWish, &wishData);
    keepSpecial<MSG_ACTIVITY_BARGAINFUND_REQ>(activities::BargainFund, &bargainFund);
    keepSpecial<MSG_ACTIVITY_OPENSUMMON_REQ>(activities::LimitedSummon, &summonData);
    keepSpecial<MSG_ACTIVITY_TWISTEDEGGINFO_REQ>(activities::EggMachine, &EggData);
    keepSpecial<MSG_ACTIVITY_DIVINATIONINFO_REQ>(activities::Divination, &divinationData);
    keepSpecial<MSG_ACTIVITY_TRIAL_REQ>(activities::ServerTrial, &trialData);
    keepSpecial<competition::MSG_COMPETITION_INFO_REQ, competition::MSG_COMPETITION_INFO_RESP>(
        activities::AllHeroArena, nullptr);  // CompetitionCache stores its data
    on([this](const MSG_ACTIVITY_DIVINATIONINFO_RESP&) { localise(divinationData.des); });
    listenForStores();
}

void ActivityState::up6000ActidRefresh() const {
    for (const auto& [kind, request] : _special) request();
}

void ActivityState::requestSpecial(int64_t activityid) const {
    for (const auto& [kind, request] : _special)
        if (kind == activityid) request();
}

void ActivityState::tellIfUnknown(const ActivityBaseInfo& entry) const {
    const auto is = [&](const auto& special) { return special.first == entry.activityid; };
    if (entry.activityid >= activities::FIRST_SPECIAL && std::none_of(_special.begin(), _special.end(), is))
        report({"activity ", entry.activityid, " is of no kind that there is: players can't see it"});
}

bool ActivityState::isBeingTold() const {
    constexpr double PATIENCE = 10;  // seconds; a server may not answer everything
    return !_untold.empty() && g_manager->stage->now() - _enteredAt < PATIENCE;
}

void ActivityState::initActList(const std::vector<ActivityBaseInfo>& list) {
    actlist = list;
    for (const ActivityBaseInfo& entry : list) tellIfUnknown(entry);
    if (_untold.erase(THE_LIST)) {
        _untold.insert(THE_RECORDS);
        for (const auto& [kind, request] : _special) _untold.insert(kind);
    }
    up6000ActidRefresh();
    MSG_ACTIVITY_GETDATA_REQ all;
    for (const ActivityBaseInfo& entry : list) all.gmid.push_back(entry.gmid);
    send(all);
}

void ActivityState::takeChanges(const std::vector<ActivityBaseInfo>& changes) {
    MSG_ACTIVITY_GETDATA_REQ changed;
    for (const ActivityBaseInfo& entry : changes) {
        if (entry.activityid >= activities::FIRST_SPECIAL) {
            tellIfUnknown(entry);
            requestSpecial(entry.activityid);
            continue;
        }
        changed.gmid.push_back(entry.gmid);
        if (!holds(actlist, entry.gmid)) actlist.push_back(entry);
    }
    if (!changed.gmid.empty()) send(changed);
}

void ActivityState::tellPages(int64_t gmid, const std::function<void(ActivityPage&)>& tell) const {
    for (const std::string& name : std::vector(openlist)) {
        auto* const page = g_manager->find<ActivityPage>(name);
        if (page && page->gmid == gmid) tell(*page);
    }
}

bool ActivityState::isShown(int64_t gmid) const {
    bool shown = false;
    tellPages(gmid, [&shown](const ActivityPage&) { shown = true; });
    return shown;
}

void ActivityState::updateViews(bool summonToo) const {
    for (const std::string& name : std::vector(openlist)) {
        if (auto* category = g_manager->find<ActivityCategory>(name)) category->backendUpdateList();
        auto* const page = g_manager->find<ActivityPage>(name);
        if (page && (!page->gmid || actIsOnline(page->gmid)) &&
            (summonToo || page->activityid != activities::LimitedSummon))
            page->backendUpdate();
    }
    drawBar();
    PushManager::push();
}

void ActivityState::withdraw(int64_t gmid) {
    if (gmid <= 0) return;
    drop(actlist, gmid);
    updateViews(true);
}

// For each pair of activityid and picture there is only one record.
void ActivityState::store(ActivityRecord fresh) {
    if (!fresh.sinfo) {
        localise(fresh.activityname);
        localise(fresh.des);
        for (Rule& rule : fresh.rule) localise(rule.describe);
        for (Rule& rule : fresh.rank) localise(rule.describe);
    }
    if (const ActivityPtr old = getGmdataByPicidAndActid(fresh.activityid, fresh.picture);
        old && old->gmid != fresh.gmid) {
        if (actIsOnline(old->gmid) && actIsOnline(fresh.gmid))
            report({"activity ", fresh.activityid, " with picture ", fresh.picture, " runs twice, as gmid ", old->gmid,
                    " and ", fresh.gmid, ": only the latter is shown"});
        datacaches.erase(old->gmid);
    }
    const auto kind = getActivityDesp(fresh.activityid, fresh.picture);
    if (fresh.activityname.empty()) fresh.activityname = kind->s_Name;
    if (fresh.activityid > 0 && !kind)
        report({"activity ", fresh.activityid, " with picture ", fresh.picture,
                " has no row in TAB_ActivityDescribe: players can't see it"});
    ActivityPtr& kept = datacaches[fresh.gmid];
    if (!kept) kept = std::make_shared<ActivityRecord>();
    *kept = std::move(fresh);
}

void ActivityState::storeSpecial(SpecialActivityInfo sinfo) {
    if (sinfo.gmid <= 0) return;  // there is no such activity now
    if (!loading())
        for (const ActivityBaseInfo& entry : std::vector(actlist))
            if (entry.activityid == sinfo.activityid && entry.gmid > 0 && entry.gmid != sinfo.gmid) {
                drop(actlist, entry.gmid);
                datacaches.erase(entry.gmid);
            }
    store({{.gmid = sinfo.gmid,
            .activityid = sinfo.activityid,
            .starttime = sinfo.starttime,
            .endtime = sinfo.endimte,
            .activityname = sinfo.activityname,
            .des = sinfo.des,
            .outside = sinfo.outside,
            .inside = sinfo.inside,
            .picture = sinfo.picture,
            .delayday = sinfo.delayday},
           sinfo});
    if ((loading() || sinfo.status == 1) && !actIsOnline(sinfo.gmid))
        actlist.push_back({.gmid = sinfo.gmid,
                           .activityid = sinfo.activityid,
                           .outside = sinfo.outside,
                           .inside = sinfo.inside,
                           .activityname = sinfo.activityname});
    if (!loading()) drawBar();
}

void ActivityState::closeSpecial(int64_t activityid) {
    const ActivityPtr closed = getGmdataByAnyActid(activityid);
    if (!closed || !closed->sinfo) return;
    closed->sinfo->status = 2;
    withdraw(closed->gmid);
}

void ActivityState::remSpicialSinfo(const SpecialActivityInfo& sinfo) {
    if (sinfo.gmid <= 0) return;
    drop(actlist, sinfo.gmid);
    datacaches.erase(sinfo.gmid);
}

void ActivityState::takeClaim(const MSG_ACTIVITY_ONREWARD_RESP& answer) {
    if (answer.returncode && !answer.gmid) _quietClaims.clear();  // a refusal may not say which rule it is about
    const bool quiet = _quietClaims.erase({answer.gmid, answer.index});
    if (answer.returncode || answer.gmid <= 0) return;
    const bool told = quiet && isShown(answer.gmid);
    if (!told) g_award(answer.award);
    if (const ActivityPtr claimedIn = record(answer.gmid))
        if (Rule* rule = claimedIn->ruleAt(answer.index)) rule->rewardstatus = answer.rewardstatus;
    tellPages(answer.gmid, [&answer](ActivityPage& page) { page.updateItem(answer); });
}

// --- questions -------------------------------------------------------------------------------------------------------
ActivityPtr ActivityState::record(int64_t gmid) const {
    const auto found = datacaches.find(gmid);
    return found == datacaches.end() ? nullptr : found->second;
}

ActivityPtr ActivityState::getGmdataByPicidAndActid(int64_t activityid, int64_t picture) const {
    for (const auto& [gmid, one] : datacaches)
        if (one->activityid == activityid && one->picture == picture) return one;
    return nullptr;
}

ActivityPtr ActivityState::getGmdataByAnyActid(int64_t activityid) const {
    ActivityPtr found;
    for (const auto& [gmid, one] : datacaches)
        if (one->activityid == activityid && (!found || (!isLive(*found) && isLive(*one)))) found = one;
    return found;
}

RowOf<TAB_ActivityDescribe> ActivityState::getActivityDesp(int64_t activityid, int64_t picture) {
    for (const TAB_ActivityDescribe& row : g_tabSrc<TAB_ActivityDescribe>())
        if (row.Activityid == activityid && row.Photoid == picture) return RowOf(&row);
    return g_tab<TAB_ActivityDescribe>(-1);
}

bool ActivityState::actIsOnline(int64_t gmid) const { return holds(actlist, gmid); }

bool ActivityState::isLive(const ActivityRecord& one) const {
    return actIsOnline(one.gmid) && (!one.sinfo || one.sinfo->status == 1);
}

bool ActivityState::getActAvailability(int64_t activityid, int64_t picture) const {
    const ActivityPtr found = getGmdataByPicidAndActid(activityid, picture);
    return found && isLive(*found);
}

bool ActivityState::getActivityOpen(int64_t activityid, int64_t picture) const {
    const auto rows = g_tabSrc<TAB_ActivityDescribe>();
    if (std::none_of(rows.begin(), rows.end(), [=](const TAB_ActivityDescribe& row) {
            return row.Activityid == activityid && row.Photoid == picture && row.LvOpen <= g_player.lv &&
                   row.VipOpen <= g_player.vipLv;
        }))
        return false;
    const auto is = [=](int64_t kind, int64_t variant) { return activityid == kind && picture == variant; };
    const auto someRule = [=, this](auto wanted) {
        const ActivityPtr found = getGmdataByPicidAndActid(activityid, picture);
        return found && std::any_of(found->rule.begin(), found->rule.end(), wanted);
    };
    if (activityid == activities::BackToWork) {
        const int weekday = g_FormatUnixTime2Date(g_server_time).weekday;
        return weekday >= 6 || weekday == 1;
    }
    if (activityid == activities::StageFund || activityid == activities::SeasonFund)
        return someRule([](const Rule& rule) { return isFundStep(rule) && reached(rule); });
    if (is(activities::Packs, 12)) return someRule([](const Rule& rule) { return !claimed(rule); });
    if (is(activities::Packs, 40) || is(activities::VipRecharge, 1))
        return someRule(
            [](const Rule& rule) { return rule.ruletype == VIP_4012 && conditionOf(rule) <= g_player.vipLv; });
    if (is(activities::Posters, 2))
        return GameUserDefault::getString(Words{"svip_notshow_", g_player.id}.text) != "true";
    return true;
}

std::vector<ActivityPtr> ActivityState::getPostableBy(int64_t outside, ActivityId nolimit) const {
    std::vector<const ActivityBaseInfo*> entries;
    for (const ActivityBaseInfo& entry : actlist) {
        const ActivityPtr one = entry.outside == outside ? record(entry.gmid) : nullptr;
        if (one && ((one->activityid == nolimit.activityid && one->picture == nolimit.picture) ||
                    (isLive(*one) && getActivityOpen(one->activityid, one->picture))))
            entries.push_back(&entry);
    }
    std::stable_sort(entries.begin(), entries.end(), [](auto* a, auto* b) { return a->inside < b->inside; });
    std::vector<ActivityPtr> records;
    for (const ActivityBaseInfo* entry : entries) records.push_back(record(entry->gmid));
    return records;
}

static const ActivityBaseInfo* entryOf(const std::vector<ActivityBaseInfo>& list, int64_t activityid) {
    for (const ActivityBaseInfo& entry : list)
        if (entry.activityid == activityid) return &entry;
    return nullptr;
}

bool ActivityState::isOpen1013() const { return entryOf(actlist, activities::DispatchFestival); }
bool ActivityState::isOpen1039() const { return entryOf(actlist, activities::HeroReturn); }

std::vector<int64_t> ActivityState::parameters1013() const {
    std::vector<int64_t> all;
    for (const ActivityBaseInfo& entry : actlist)
        if (const ActivityPtr one = entry.activityid == activities::DispatchFestival ? record(entry.gmid) : nullptr)
            all.insert(all.end(), one->parameters.begin(), one->parameters.end());
    return all;
}

ActivityPtr ActivityState::parameters1039() const {
    const ActivityBaseInfo* const entry = entryOf(actlist, activities::HeroReturn);
    return entry ? record(entry->gmid) : nullptr;
}
