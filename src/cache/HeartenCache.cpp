#include "cache/HeartenCache.h"

#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/player.h"
#include "cache/town_dots.h"
#include "frame/game_user_default.h"
#include "frame/ui_base.h"
#include "tables/player.h"

using namespace hearten;

Module<HeartenState> HeartenCache;
static const TownDot townDot("Button_trial", [] { return HeartenCache->reddotSupportMain(); });

static std::string progressKey() { return Words{"supportprogress_", g_player.id}.text; }
static std::string seenKey(int64_t level) { return Words{"redddot_hearten_level_", level, "_", g_player.id}.text; }

static void redraw(const char* screen) {
    if (UIBase* open = g_manager->find(screen)) open->drawUI();
}

template <class... Answers>
void HeartenState::updateHeroesOn() {
    (on([](const Answers& answer) { HeroCache->updateInfos(answer.hero); }), ...);
}

template <class... Answers>
void HeartenState::followDatesOn() {
    (on([this](const Answers& answer) {
         free_time = answer.free_time;
         free_count = answer.free_count;
     }),
     ...);
}

HeartenState::HeartenState() {
    on([this](const MSG_HEARTEN_LIST_RESP& list) { takeList(list); });
    on([this](const MSG_HEARTEN_UPDATE_RESP& push) { takeUpdate(push.hearten); });
    followDatesOn<MSG_HEARTEN_FREE_INFO_RESP, MSG_HEARTEN_FREE_RESP, MSG_HEARTEN_AUTO_RESP>();
    updateHeroesOn<MSG_HEARTEN_UPLV_RESP, MSG_HEARTEN_SEAL_RESP, MSG_HEARTEN_REFINE_RESP, MSG_HEARTEN_FREE_RESP,
                   MSG_HEARTEN_AUTO_RESP, MSG_HEARTEN_OPEN_RESP>();
}

void HeartenState::takeList(const MSG_HEARTEN_LIST_RESP& list) {
    free_time = list.free_time;
    free_count = list.free_count;
    rewarded = {list.rewarded.begin(), list.rewarded.end()};
    daily_awarded = list.daily_awarded;
    hearten.clear();
    for (const Companion& one : list.hearten) hearten[one.configid] = one;
    if (!hearten.empty()) redraw("UICity");
    if (operaProgress.empty()) loadProgress();
    redraw("UICityActivity");
}

void HeartenState::takeUpdate(const Companion& pushed) {
    const auto stored = hearten.find(pushed.configid);
    levelBefore = stored == hearten.end() ? 0 : std::exchange(stored->second, pushed).lv;
}

Companion HeartenState::crtInitHearten(int64_t configid) {
    return {.configid = configid, .exp = 1, .lv = 1, .skilllv = 1, .refinelv = 1, .sealcount = 1};
}

int64_t HeartenState::mostFreeDates() { return g_getVipCount(FREE_DATES, g_player.vipLv); }

// --- stories ---------------------------------------------------------------------------------------------------------
void HeartenState::loadProgress() {
    const Value stored = strToTable(GameUserDefault::getString(progressKey()));
    for (size_t i = 0; i < g_tabSrc<TAB_HeartenOpen>().size(); i++) operaProgress.push_back(stored[int(i)].toInt());
    if (!stored) storeProgress();
}

void HeartenState::storeProgress() const {
    const std::vector<Value> entries(operaProgress.begin(), operaProgress.end());
    GameUserDefault::setString(progressKey(), tableToStr(Value::list(entries)));
}

bool HeartenState::isWatched(int64_t chapter) const {
    return chapter >= 1 && size_t(chapter) <= operaProgress.size() && operaProgress[size_t(chapter - 1)] > 0;
}

int64_t HeartenState::watchedCount() const {
    return std::count_if(operaProgress.begin(), operaProgress.end(), [](int64_t entry) { return entry > 0; });
}

void HeartenState::markWatched(int64_t chapter) {
    if (operaProgress.empty()) loadProgress();
    if (chapter < 1 || size_t(chapter) > operaProgress.size()) return;
    operaProgress[size_t(chapter - 1)] = 1;
    storeProgress();
}

void HeartenState::markOpenChaptersSeen() {
    for (const TAB_HeartenOpen& row : g_tabSrc<TAB_HeartenOpen>())
        if (g_player.lv >= row.Level) GameUserDefault::setString(seenKey(row.Level), "true");
}

// --- red dots --------------------------------------------------------------------------------------------------------
bool HeartenState::reddotSupImportActivate() const {
    return !operaProgress.empty() && watchedCount() == int64_t(operaProgress.size());
}

bool HeartenState::redddotSupImportOpraLevel(int64_t chapter) const {
    const int64_t level = g_tab<TAB_HeartenOpen>(chapter)->Level;
    return g_player.lv >= level && GameUserDefault::getString(seenKey(level)) != "true";
}

bool HeartenState::redddotSupImportOpra(int64_t chapter) const {
    return redddotSupImportOpraLevel(chapter) || redddotSupImportOpraReward(chapter);
}

bool HeartenState::reddotHeartenOpen() const {
    const auto chapters = g_tabSrc<TAB_HeartenOpen>();
    return std::any_of(chapters.begin(), chapters.end(),
                       [this](const TAB_HeartenOpen& row) { return redddotSupImportOpra(row.id); });
}

bool HeartenState::redddotSupImportMain() const {
    return reddotDailyReward() || reddotSupImportActivate() || reddotHeartenOpen();
}

bool HeartenState::canStep(int64_t configid, GrowthStep (*step)(const Companion&)) const {
    const auto found = hearten.find(configid);
    return found != hearten.end() && step(found->second).ready();
}

bool HeartenState::reddotHeartenGift(int64_t configid) const {
    const auto found = hearten.find(configid);
    return found != hearten.end() && giftsLeft(found->second) > 0 && ItemCache->getItemCount(giftOf(found->second)) > 0;
}

bool HeartenState::reddotHeartenEach(int64_t configid) const {
    return reddotHeartenDate(configid) || reddotHeartenGift(configid) || reddotHeartenSkill(configid) ||
           reddotHeartenGood(configid);
}

bool HeartenState::reddotSupportMain() const {
    const auto canGrow = [this](const auto& owned) { return reddotHeartenEach(owned.first); };
    return !hearten.empty() && (reddotSupportFree() || std::any_of(hearten.begin(), hearten.end(), canGrow));
}
