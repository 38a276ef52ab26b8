#include "app/activity/bar_entries.h"

#include "app/activity/ActBase.h"
#include "cache/RechargeCache.h"
#include "cache/account.h"
#include "cache/player.h"
#include "frame/game_user_default.h"
#include "kit/main_screens.h"
#include "kit/popups.h"
#include "platform/widgets/theme.h"

namespace {
constexpr int64_t TOP_BELOW = 200, RIGHT_FROM = 500, RIGHT_BELOW = 700, LIMITED_PACKS = 499;
enum BuiltIn { LimitedPacks = 1, FastGrowth = 2, DownloadReward = 3 };  // the column `Difference`

int64_t limitedPacksEnd() {
    int64_t end = 0;
    for (const GiftPack& pack : RechargeCache->getOpenTypeByType(RechargeState::RECHANGE_6))
        if (pack.surplustime > g_server_time) end = std::max(end, pack.surplustime);
    return end;
}

int64_t fundsEnd() {  // when the sale of the first two bargain funds ends; 0 if both are bought
    const std::vector<activity::BargainFund>& funds = ActivityCache->bargainFund.list;
    int64_t end = 0;
    for (size_t i = 0; i < std::min<size_t>(2, funds.size()); i++)
        if (funds[i].activation != 1) end = end ? std::min(end, funds[i].sinfo.endimte) : funds[i].sinfo.endimte;
    return end;
}

bool downloadWaits() {
    const size_t packs = g_dowload_small_net_data["downurls"].size();
    return packs && (!g_player.loadrewarded || GameUserDefault::getString(Words{"is_compressed", packs}.text) != "ok");
}

using Buttons = std::map<int64_t, BarEntry>;

void add(Buttons& buttons, BarEntry entry) {  // only the first entry of each key gets a button
    if (const auto entrance = ActivityState::getActivityDesp(entry.key, 1)) {
        entry.row = &*entrance;
        entry.entrance = true;
        entry.record = nullptr;
    }
    const auto [first, added] = buttons.emplace(entry.key, entry);
    if (!added && !entry.entrance && entry.record)
        report({"activity ", entry.record->activityid, " has the outside ", entry.key,
                " of another one, which takes its button: it is not shown"});
}

void addSnagFunction(Buttons& top, Buttons& right) {
    constexpr int64_t FAST_GROWTH_LEVEL = 30;
    for (const TAB_ActivityDescribe& row : g_tabSrc<TAB_ActivityDescribe>()) {
        const auto offer = [&](bool (*func)()) { return BarEntry{.key = row.Activityid, .row = &row, .func = func}; };
        if (row.Difference == FastGrowth && !marlo() && g_player.lv >= FAST_GROWTH_LEVEL &&
            !RechargeCache->bargaingift.empty())
            add(right, offer([] { return RechargeCache->reddotBargaingift(); }));
        if (row.Difference == LimitedPacks && limitedPacksEnd())
            add(top, offer([] { return RechargeCache->reddotLimitgift(); }));
        if (row.Difference == DownloadReward && downloadWaits())
            add(top, offer([] { return ActivityCache->dowloadReward(); }));
    }
}
}  // namespace

BarEntries formatEventsAct() {
    BarEntries entries;
    Buttons top, right;
    for (const activity::ActivityBaseInfo& online : ActivityCache->actlist) {
        const ActivityPtr one = ActivityCache->record(online.gmid);
        if (!one || !ActivityCache->isLive(*one) || online.outside >= RIGHT_BELOW ||
            !ActivityCache->getActivityOpen(one->activityid, one->picture))
            continue;
        if (online.outside < TOP_BELOW || online.outside >= RIGHT_FROM)
            add(online.outside < TOP_BELOW ? top : right,
                {online.outside, &*ActivityState::getActivityDesp(one->activityid, one->picture), one});
    }
    addSnagFunction(top, right);
    for (const auto& [key, entry] : top) entries.top.push_back(entry);
    for (const auto& [key, entry] : right) entries.right.push_back(entry);
    return entries;
}

int64_t getActExitTimes(const TAB_ActivityDescribe& row) {
    const auto is = [&](int64_t kind, int64_t picture) { return row.Activityid == kind && row.Photoid == picture; };
    if (is(LIMITED_PACKS, 1)) return limitedPacksEnd();
    if (is(activities::BargainFund, 1)) return fundsEnd();
    if (!is(activities::Posters, 1) && !is(activities::Packs, 12) && !is(activities::AllHeroArena, 1) &&
        !is(activities::HeroVisit, 1))
        return 0;
    return orEmpty(findActivity({row.Activityid, row.Photoid}).get()).endtime;
}

static bool isPage(std::string_view screen) {  // a page leaves room for the main bars, so it must not cover them
    return !hiddenBars(*widgetFrom(Words{"res/ccs/", layoutOf(screen), ".csb"}.text)).empty();
}

void openBarEntry(const BarEntry& entry, bool top) {
    const std::string_view screen = entry.row->s_activity;
    const auto open = [&](const Value& args) {
        if (isPage(screen))
            g_openDlgWithName(screen, DlgManager::_ui, args.offered(), ABOVE_ALL);
        else
            g_openDlgWithName(screen, DlgManager::_window, args.offered());
    };
    if (entry.entrance) return open({{"outside", entry.key}});
    if (!entry.record) return top ? void() : open({});

    const int64_t kind = entry.record->activityid, gmid = entry.record->gmid;
    const Value back = Value{{"__cname", "UICityActivity"}, {"__gmid", gmid}, {"__actid", kind}}.offered();
    if (top && kind == activities::AwakeningTrial && resumeActivityBattle(kind, back)) return g_closeActivityView();
    if (!top && kind == activities::FestivalOpening && FAXINGNAME == "jov" && platform != Platform::Desktop)
        return g_openPage(entry.record->des);
    open({{"gmid", gmid}});
}
