#include "app/supreme/hub_pages.h"
#include "cache/FightCache.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "kit/items.h"
#include "kit/jump.h"
#include "kit/popups.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"
#include "tables/competition.h"
#include "tables/fight.h"

using namespace topcompetition;

TierPage::TierPage(HostScreen& screen, Node& own) : hub(screen), panel(own) {
    panel["Button_fight"].onTap([this] { challenge(); });
    panel["Button_add"].onTap(
        [this] { Tries::ofTiers().offer(hub, 543, [this] { hub.submit(MSG_TOPCOMPETITION_BUY_REQ{}); }); });
    panel["Button_team"].onTap([this] {
        editLineup(Supreme::RankLine, hub.name());
        hub.close();
    });
    wireLists();
    hub.addReddot(panel["Button_fight"], [this](const RedDot&) { return state.changeRed(); });
    hub.addReddot(panel["Button_get"], [this](const RedDot&) { return state.btnRedPot(); });
    hub.addReddot(panel["Button_challenge"], [this](const RedDot&) { return state.challengeRedPot(); });
}

void TierPage::wireLists() {
    constexpr int64_t shop = 60;
    panel["Button_level"].onTap([] { g_openRule(81, DlgManager::_tips); });
    panel["Button_gift"].onTap([] { g_openDlgWithName("UISupremeRewardList"); });
    panel["Button_person"].onTap(
        [this] { hub.submit(MSG_TOPCOMPETITION_HISTORY_REQ{}, [] { g_openDlgWithName("UISupremeFightLevel"); }); });
    panel["Button_season"].onTap([this] {
        hub.submit(MSG_TOPCOMPETITION_RANK_REQ{state.curzoneid},
                   [] { g_openDlgWithName("UISupremeFightRace", DlgManager::_ui); });
    });
    panel["Button_challenge"].onTap([this] {
        g_openDlgWithName("UISupremeVideo");
        if (state.challengeRedPot()) send(MSG_TOPCOMPETITION_REDPOT_REQ{});
    });
    panel["Button_shop"].onTap([] {
        if (g_checkCanJump(shop).jump) g_openDlgWithName("UIShopCentre", DlgManager::_ui, Value::list({3, 5}));
    });
}

void TierPage::draw() {
    const int64_t tier = std::max<int64_t>(state.currank, 1);
    const bool series = state.inSeries();
    drawTier(panel, tier);
    Node& shown = panel[series ? "Panel_two" : "Panel_one"].setVisible(true);
    panel[series ? "Panel_one" : "Panel_two"].setVisible(false);
    setRich(shown["Text_next"], tier >= topTier() ? g_getStrById(3035) : g_getStrById(2865, {tierName(tier + 1)}));
    if (series) {
        const bool single = g_tab<TAB_Stage>(tier)->StageNum == 1;
        shown["Text_tips_2"].setText(g_getStrById(single ? 3024 : 3025));
        drawSeries(shown, tier, single ? std::vector<int64_t>() : state.result);
    } else {
        shown["Text_tips_1"].setVisible(drawScore(shown, tier, state.rankscore));
    }
    if (!FightCache->find(FIGHT_TYPE_13001)) setMatchFlag("is_uprank_", series);  // its result asks how it began
    panel["Text_mine"].setText(g_getStrById(2869, {state.myrank ? Words(state.myrank) : Words(g_getStrById(660))}));
    Tries::ofTiers().draw(panel);
    drawSeason();
    drawFirstReward();
}

static std::string monthAndDay(int64_t time) {
    const Date date = g_FormatUnixTime2Date(time);
    return Words{date.month, g_getStrById(1041), date.day, g_getStrById(1042)}.text;
}
static std::string timeLeftOf(int64_t days) {
    const int hours = 23 - g_FormatUnixTime2Date(g_server_time).hour;
    if (days > 0) return Words{days, g_getStrById(403)}.text;
    return hours < 1 ? g_getStrById(3036) : Words{hours, g_getStrById(404)}.text;
}
void TierPage::drawSeason() {
    constexpr int64_t day = 24 * 3600, secondHalf = 10;
    const int64_t first = g_getAppointTimestamp(0, 0, 12) - (state.openday - 1) * day;
    const Words dates{monthAndDay(first), "-", monthAndDay(first + (globalValue(10249) - 1) * day)};
    setRich(panel["Text_time"].setVisible(state.season > 0),
            g_getStrById(2858, {state.season, g_tab<TAB_StageArea>(state.curzoneid)->s_Name, dates}));
    const Supreme::SeasonPhase half = state.openday >= secondHalf ? Supreme::SecondHalf : Supreme::FirstHalf;
    const std::string left = timeLeftOf(g_tab<TAB_StageSeason>(half)->FinishTime - state.openday);
    setRich(panel["Text_now_time"].setVisible(state.isIn(half)),
            g_getStrById(half == Supreme::FirstHalf ? 3020 : 2859, {left}));
}

void TierPage::drawFirstReward() {
    const std::vector<Goal> goals = byState(state.firstRewards());
    const bool due = anyClaimable(goals);
    const int64_t getward = due ? goals[0].key : within(std::max<int64_t>(state.rank, 1) + 1, 1, topTier());
    setRich(panel["Text_tips_3"], g_getStrById(2867, {tierName(getward)}));
    showRewards(panel["ListView_reward"], dropRewards(g_tab<TAB_Stage>(getward)->FirstReward));
    panel["Button_get"].setGrey(!due).onTap([this, getward] {
        hub.submit(MSG_TOPCOMPETITION_GETSCOREREWARD_REQ{getward},
                   [this](const MSG_TOPCOMPETITION_GETSCOREREWARD_RESP& answer) {
                       g_award(answer.award);
                       hub.drawUI();
                   });
    });
}

void TierPage::challenge() {
    if (g_server_time > supremeClosingTime()) return g_showTipsById(3030);
    const std::string pending = matchFlag("is_fight_");
    if (state.count > 0 || pending == "true" || pending.empty() || state.rival.actor.playerid) return goToMatch();
    Tries::ofTiers().offer(hub, 3028, [this] {
        hub.submit(MSG_TOPCOMPETITION_BUY_REQ{});
        goToMatch();
    });
}

void TierPage::goToMatch() {
    if (isSceneOpen(FIGHT_TYPE_13001)) return;
    const Value back{{"uifrom", hub.name()}, {"uifromZOrder", int(DlgManager::_ui)}};
    if (resumeBattle(FIGHT_TYPE_13001, Supreme::RankLine, back)) return hub.close();
    g_openDlgWithName("UISupremeFightNow", DlgManager::_ui);
}
