#include "app/supreme/hub_pages.h"
#include "cache/FightCache.h"
#include "cache/fight.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "kit/dates.h"
#include "kit/items.h"
#include "kit/jump.h"
#include "kit/popups.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"
#include "tables/competition.h"
#include "tables/fight.h"
#include "tables/global_value.h"

using namespace topcompetition;

TierPage::TierPage(HostScreen& screen, Node& own) : _hub(screen), _panel(own) {
    _panel["Button_fight"].onTap([this] { challenge(); });
    _panel["Button_add"].onTap([this] {
        Tries::ofTiers().offer(_hub, 543 /*是否花费%s%s，购买%s次挑战…*/,
                               [this] { _hub.submit(MSG_TOPCOMPETITION_BUY_REQ{}, {.costs = true}); });
    });
    _panel["Button_team"].onTap([this] {
        editLineup(SUPREME_LINEUP, _hub.name());
        _hub.close();
    });
    wireLists();
    _hub.addReddot(_panel["Button_fight"], [this] { return _state.changeRed(); });
    _hub.addReddot(_panel["Button_get"], [this] { return _state.btnRedPot(); });
    _hub.addReddot(_panel["Button_challenge"], [this] { return _state.challengeRedPot(); });
}

void TierPage::wireLists() {
    constexpr int64_t SHOP = 60;
    _panel["Button_level"].onTap([] { g_openRule(81 /*段位说明*/, DlgManager::_tips); });
    _panel["Button_gift"].onTap([] { g_openDlgWithName("UISupremeRewardList"); });
    _panel["Button_person"].onTap(
        [this] { _hub.submit(MSG_TOPCOMPETITION_HISTORY_REQ{}, [] { g_openDlgWithName("UISupremeFightLevel"); }); });
    _panel["Button_season"].onTap([this] {
        _hub.submit(MSG_TOPCOMPETITION_RANK_REQ{.zoneid = _state.curzoneid},
                    [] { g_openDlgWithName("UISupremeFightRace", DlgManager::_ui); });
    });
    _panel["Button_challenge"].onTap([this] {
        g_openDlgWithName("UISupremeVideo");
        if (_state.challengeRedPot()) send(MSG_TOPCOMPETITION_REDPOT_REQ{});
    });
    _panel["Button_shop"].onTap([] {
        if (g_checkCanJump(SHOP)) openMall(Mall::Supreme);
    });
}

void TierPage::draw() {
    const int64_t tier = std::max<int64_t>(_state.currank, 1);
    const bool series = _state.inSeries();
    drawTier(_panel, tier);
    Node& shown = _panel[series ? "Panel_two" : "Panel_one"].setVisible(true);
    _panel[series ? "Panel_one" : "Panel_two"].setVisible(false);
    setRich(shown["Text_next"], tier >= topTier() ? g_getStrById(3035 /*最高段位*/)
                                                  : g_getStrById(2865 /*下一段位：%s*/, {tierName(tier + 1)}));
    if (series) {
        const bool single = g_tab<TAB_Stage>(tier)->StageNum == 1;
        shown["Text_tips_2"].setText(g_getStrById(single ? 3024 /*获胜即可晋级*/ : 3025 /*三局两胜即可晋级*/));
        drawSeries(shown, tier, single ? std::vector<int64_t>() : _state.result);
    } else {
        shown["Text_tips_1"].setVisible(drawScore(shown, tier, _state.rankscore));
    }
    _panel["Text_mine"].setText(g_getStrById(
        2869 /*我的排名：%s*/, {_state.myrank ? Words(_state.myrank) : Words(g_getStrById(660 /*未上榜*/))}));
    Tries::ofTiers().draw(_panel);
    drawSeason();
    drawFirstReward();
}

static std::string timeLeftOf(int64_t days) {
    const int hours = 23 - g_FormatUnixTime2Date(g_server_time).hour;
    if (days > 0) return Words{days, g_getStrById(403 /*天*/)}.text;
    return hours < 1 ? g_getStrById(3036 /*不足1小时*/) : Words{hours, g_getStrById(404 /*小时*/)}.text;
}

void TierPage::drawSeason() {
    constexpr int64_t SECOND_HALF = 10;
    const int64_t first = g_getAppointTimestamp(0, 0, 12) - (_state.openday - 1) * DAY;
    const std::string dates = periodText(first, first + (globalValue(SUPREME_TIER_DAYS) - 1) * DAY);
    setRich(
        _panel["Text_time"].setVisible(_state.season > 0),
        g_getStrById(2858 /*第%s赛季 %s %s*/, {_state.season, g_tab<TAB_StageArea>(_state.curzoneid)->s_Name, dates}));
    const Supreme::SeasonPhase half = _state.openday >= SECOND_HALF ? Supreme::SecondHalf : Supreme::FirstHalf;
    const std::string left = timeLeftOf(g_tab<TAB_StageSeason>(half)->FinishTime - _state.openday);
    setRich(_panel["Text_now_time"].setVisible(_state.isIn(half)),
            g_getStrById(half == Supreme::FirstHalf ? 3020 /*上半赛季剩余：%s*/ : 2859 /*下半赛季剩余：%s*/, {left}));
}

void TierPage::drawFirstReward() {
    const std::vector<Goal> goals = byState(_state.firstRewards());
    const bool due = anyClaimable(goals);
    const int64_t getward = due ? goals[0].key : within(std::max<int64_t>(_state.rank, 1) + 1, 1, topTier());
    setRich(_panel["Text_tips_3"], g_getStrById(2867 /*达到%s的奖励*/, {tierName(getward)}));
    showRewards(_panel["ListView_reward"], dropRewards(g_tab<TAB_Stage>(getward)->FirstReward));
    _panel["Button_get"].setGrey(!due).onTap([this, getward, due] {
        if (!due && g_manager->refusesBlindTap()) return;  // the tap was meant for the last reward
        _hub.submit(MSG_TOPCOMPETITION_GETSCOREREWARD_REQ{.rank = getward},
                    [this](const MSG_TOPCOMPETITION_GETSCOREREWARD_RESP& answer) {
                        g_award(answer.award);
                        _hub.drawUI();
                    });
    });
}

void TierPage::challenge() {
    if (g_server_time > supremeClosingTime()) return g_showTipsById(3030 /*23:30后不能挑战*/);
    const std::string pending = matchFlag("is_fight_");
    if (_state.count > 0 || pending == "true" || pending.empty() || _state.rival.actor.playerid) return goToMatch();
    Tries::ofTiers().offer(_hub, 3028 /*是否花费%s%s购买%s次挑战？*/, [this] {
        _hub.submit(MSG_TOPCOMPETITION_BUY_REQ{}, {.costs = true});
        goToMatch();
    });
}

void TierPage::goToMatch() {
    if (isSceneOpen(FIGHT_TYPE_13001)) return;
    const Value back{{"uifrom", _hub.name()}, {"uifromZOrder", int(DlgManager::_ui)}};
    if (resumeBattle(FIGHT_TYPE_13001, SUPREME_LINEUP, back)) return _hub.close();
    g_openDlgWithName("UISupremeFightNow", DlgManager::_ui);
}
