#include "app/supreme/hub_pages.h"
#include "cache/fight.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "kit/items.h"
#include "kit/players.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"
#include "kit/stand.h"
#include "proto/player.h"
#include "tables/competition.h"
#include "tables/global_value.h"

using namespace topcompetition;

static bool refusesTier(int64_t tier) {
    const bool low = tier < globalValue(SUPREME_PEAK_TIER);
    if (low) g_showTipsById(3115 /*段位不足，不能参加巅峰阶…*/);
    return low;
}

PeakPage::PeakPage(HostScreen& screen, Node& own) : _hub(screen), _panel(own) {
    _panel["Button_refresh"].onTap([this] { refresh(); });
    _panel["Button_add"].onTap([this] { buy(); });
    _panel["Button_onkeyfight"].onTap([this] { challengeByItself(); });
    _panel["Button_team"].onTap([this] { editLineup(SUPREME_PEAK_LINEUP, _hub.name(), 2); });
    wireLists();
    _hub.on([](const MSG_TOPCOMPETITION_AUTOCHALLENGE_RESP& answer) {
        g_award(answer.award);
        send(MSG_TOPCOMPETITION_INFO_REQ{});  // the answer tells neither the wins nor the place
        send(MSG_TOPCOMPETITION_GETRIVAL_REQ{});
    });
}

void PeakPage::wireLists() {
    static constexpr std::pair<const char*, const char*> LISTS[] = {{"Button_ranking", "UISupremeRank"},
                                                                    {"Button_season", "UISupremePeakTop"},
                                                                    {"Button_challenge", "UISupremeVideos"},
                                                                    {"Button_race", "UISupremeReward"}};
    for (const auto& [button, screen] : LISTS) _panel[button].onTap([name = screen] { g_openDlgWithName(name); });
    _panel["Button_review"].onTap([] { g_openDlgWithName("UISupremeFinalReward", DlgManager::_window, {{"top", 1}}); });
    _hub.addReddot(_panel["Button_season"], [this] { return _state.reddotChampFinalPreThumb(); });
    _hub.addReddot(_panel["Button_challenge"], [this] { return _state.reddotChampFinalPreRecords(); });
    _hub.addReddot(_panel["Button_race"], [this] { return _state.reddotChampFinalPreAchi(); });
}

void PeakPage::draw() {
    for (size_t slot = 0; slot < 3; slot++) drawRival(slot);
    drawPlace();
    Tries::ofPeak().draw(_panel);
    drawClock();
}

void PeakPage::drawRival(size_t slot) {
    constexpr float SCALE = .4f;
    const Rival rival = slot < _state.rivallist.size() ? _state.rivallist[slot] : Rival{};
    const bool taken = rival.actor.playerid != 0;
    Node &spot = _panel[{"Panel_hero_", slot + 1}], &holder = spot["Panel_hero_hold"];
    const std::vector<std::string_view> models = splitText(g_tab<TAB_StageFinRule>(1)->s_Model, ",");
    if (taken)
        stand(holder, rival.actor.modelid, SCALE);
    else if (slot < models.size())
        standBody(holder, models[slot], SCALE);
    drawPlayer(spot["Panel_show"].setVisible(taken), readPlayer(rival));
    spot["Text_hero_no"].setVisible(!taken);
    spot["Text_hero_lv"].setText(taken ? g_getStrById(1293 /*第%s名*/, {rival.currank}) : g_getStrById(624 /*未上榜*/));
    for (Node* tapped : {&holder, &spot["Button_fight"].setGrey(!taken)})
        tapped->onTap([this, rival] { challenge(rival); });
}

void PeakPage::drawPlace() {
    const int64_t place = _state.rank >= globalValue(SUPREME_PEAK_TIER) ? _state._myrank : 0;
    std::vector<item::Award> rewards;
    for (const TAB_StageFinReward& row : g_tabSrc<TAB_StageFinReward>())
        if (row.isForPlace() && row.u_Range[0] <= place && place <= row.u_Range[1])
            for (const item::Award& reward : rewardsOfPairs(row.u_Reward)) rewards.push_back(reward);
    _panel["Text_mine"].setText(
        g_getStrById(3047 /*巅峰排名：%s*/, {place ? Words(place) : Words(g_getStrById(624 /*未上榜*/))}));
    _panel["Text_tips_5"].setVisible(rewards.empty());
    showRewards(_panel["ListView_reward"].setVisible(!rewards.empty()), rewards);
}

// Time until the peak phase begins or, while it runs, until it ends.
std::string PeakPage::timeLeft() const {
    const auto phase = g_tab<TAB_StageSeason>(Supreme::Peak);
    const int64_t lastDay = _state.isIn(Supreme::Peak) ? int64_t(phase->FinishTime) : phase->StartTime - 1;
    return g_getTimeLoadString(g_getAppointTimestamp(59, 59, 23) + (lastDay - _state.openday) * DAY).first;
}

void PeakPage::drawClock() {
    setRich(_panel["Text_time"],
            g_getStrById(_state.isIn(Supreme::Peak) ? 3114 /*距离结束：%s*/ : 3116 /*距离开始：%s*/, {timeLeft()}));
    const int64_t rest = _state.g_getrival_ref_time - g_server_time;
    _panel["Button_refresh"].setGrey(rest > 0);
    _panel["Text_refresh"].setText(rest > 0 ? Words{rest, "s"} : Words(g_getStrById(301 /*刷新*/)));
}

bool PeakPage::refusesEarly() const {
    const bool early = !_state.isIn(Supreme::Peak);
    if (early) g_showTipsById(1045 /*距离开赛：%s*/, {timeLeft()});
    return early;
}

void PeakPage::refresh() {
    constexpr int64_t REST = 3;
    if (refusesEarly() || refusesTier(_state.rank) || g_server_time < _state.g_getrival_ref_time) return;
    _state.g_getrival_ref_time = g_server_time + REST;
    send(MSG_TOPCOMPETITION_GETRIVAL_REQ{.refresh = 1});
    drawClock();
}

void PeakPage::challenge(const Rival& rival) {
    if (refusesAfterClosing() || refusesEarly() || refusesTier(_state.currank)) return;
    if (!rival.actor.playerid) return g_showTipsById(2494 /*暂无对手*/);
    const auto meet = [kept = std::make_shared<Rival>(rival)] {
        g_openDlgWithName("UISupremePeakNow", DlgManager::_window, {{"otherdata", kept}});
    };
    if (_state._count > 0) return meet();
    const auto buyAndMeet = [this, meet] {
        buyTry();
        meet();
    };
    Tries::ofPeak().offer(_hub, 2032 /*次数不足，是否花费%s%s购买…*/, buyAndMeet, 1991 /*挑战次数已用完*/);
}

void PeakPage::challengeByItself() {
    if (refusesTier(_state.currank) || refusesEarly() || refusesAfterClosing()) return;
    if (_state._count >= 2) return void(g_openDlgWithName("UISupremeFightNum"));
    const auto fightOnce = [this] { _hub.submit(MSG_TOPCOMPETITION_AUTOCHALLENGE_REQ{.num = 1}, {.costs = true}); };
    if (_state._count == 1) return fightOnce();
    Tries::ofPeak().offer(_hub, 2032 /*次数不足，是否花费%s%s购买…*/, [this, fightOnce] {
        buyTry();
        fightOnce();
    });
}

void PeakPage::buy() {
    const Tries tries = Tries::ofPeak();
    if (refusesEarly()) return;
    if (tries.left >= tries.perDay()) return g_showTipsById(1739 /*还有挑战次数，不需要购买*/);
    if (tries.buyable() > 0 && refusesTier(_state.rank)) return;
    tries.offer(_hub, 543 /*是否花费%s%s，购买%s次挑战…*/, [this] { buyTry(); });
}

void PeakPage::buyTry() {  // it has no answer of its own: the push brings the new count
    g_submit(MSG_TOPCOMPETITION_PRELIMINARYBUY_REQ{}, [](const player::MSG_PLAYER_VIPCOUNT_UPDATE_RESP&) {},
             {.costs = true});
}
