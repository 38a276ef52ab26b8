#include "cache/DispatchCache.h"
#include "cache/RechargeCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/asked_rows.h"
#include "kit/cost.h"
#include "kit/effect.h"
#include "kit/follow.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/recharge_entry.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"
#include "tables/common.h"
#include "tables/global_value.h"
#include "tables/player.h"

using namespace adventure;

static RowOf<TAB_AdventureMission> rowOf(const Adventure& mission) {
    return g_tab<TAB_AdventureMission>(mission.configid);
}

static bool isWaiting(const Adventure& mission) { return !isComplete(mission) && !mission.starttime; }

static List::Pair priceNow(const Adventure& mission) {
    return speedUpPrice(*rowOf(mission), missionEnd(mission) - g_server_time);
}

static std::string iconOf(int64_t item) { return Words{"res/icon/Item/item_", item, ".png"}.text; }

// The order of the board: complete missions by grade, open ones by grade, then running ones, the latest first.
static std::vector<Adventure> inBoardOrder(std::vector<Adventure> missions) {
    const auto key = [](const Adventure& one) -> std::pair<int, int64_t> {
        if (isComplete(one)) return {0, -rowOf(one)->Quality};
        return isWaiting(one) ? std::pair{1, -rowOf(one)->Quality} : std::pair{2, -int64_t(one.starttime)};
    };
    std::stable_sort(missions.begin(), missions.end(), [&](auto& one, auto& other) { return key(one) < key(other); });
    return missions;
}

// The board of the dispatch missions.
class UIRisks : public UIBase {
    static constexpr int64_t PRECIOUS = 3;
    static constexpr int TICKING = 1;
    const int64_t& refreshcount = DispatchCache->refreshcount;
    std::vector<Adventure> rows;  // a mission that is started keeps its place
    int64_t shownComplete = 0;
    AskedRows claiming;
    Node& list = nodes["ListView_chapter_reward"];

    void onInit() override {
        submit(MSG_ADVENTURE_LIST_REQ{});
        wireButtons();
        drawPrivileges();
        marloCoins(*this);
        drawOn<MSG_ADVENTURE_LIST_RESP, MSG_ADVENTURE_RENOVAT_RESP>();
        on([this](const recharge::MSG_RECHARGE_GETRECHARGELIST_RESP&) {
            drawPrivileges();
            send(MSG_ADVENTURE_LIST_REQ{});  // a privilege brings more free refreshes
        });
        on([this](const MSG_ADVENTURE_START_RESP& answer) { showStarted(answer); });
        on([this](const player::MSG_PLAYER_UPDATE_RESP&) { drawHoldings(); });
        drawUI();
    }

    void onExit() override {
        if (UIBase* idle = g_manager->find("UIHookFunction")) idle->drawUI();
    }

    void wireButtons() {
        for (const char* button : {"Button_refresh", "Button_refresh_cost"})
            nodes[button].onTap([this] { refrushFunc(); });
        nodes["Button_oneclick"].onTap([this] { oneKey(); });
        addReddot(nodes["Button_oneclick"], [] { return DispatchCache->reddotRisks(); }, {.dx = -10, .dy = -6});
        nodes["Button_tips"].onTap([] { g_openRule(14 /*历练任务*/); });
        Node& tips = nodes["Panel_privilege_tips"];
        for (Node* toggle : {&nodes["Button_privilege"], &tips})
            toggle->onTap([&tips] { tips.setVisible(!tips.visible()); });
    }

    // --- drawing ---

    static int64_t completeOnes() {
        const std::vector<Adventure>& missions = DispatchCache->AdventureList;
        return std::count_if(missions.begin(), missions.end(), isComplete);
    }

    void update() override {
        if (completeOnes() != shownComplete) drawUI();
    }

    void drawUI() override {
        shownComplete = completeOnes();
        rows = inBoardOrder(DispatchCache->AdventureList);
        drawRows();
        drawHoldings();
        nodes["Button_oneclick"].setVisible(DispatchCache->reddotRisks());
    }

    void drawPrivileges() {
        const bool owned[] = {RechargeCache->risksVip, RechargeCache->risksVip1};
        for (const int number : {1, 2}) {
            setRich(nodes[{"Text_privilege_des_", number}],
                    g_getStrById(number == 1 ? 774 /*特权：每日免费刷新次数增…*/ : 776 /*高级特权：更容易刷出高级…*/));
            nodes[{"Text_activate_", number}].setVisible(owned[number - 1]);
            nodes[{"Text_not_active_", number}].setVisible(!owned[number - 1]);
        }
        nodes["Panel_effect_btn"].clear();
        if (owned[0] || owned[1]) loopEffect(nodes["Panel_effect_btn"], 132);
    }

    List::Pair refreshPrice() const {
        return refreshcount > 0 || heldOf(DISPATCH_TICKET) > 0
                   ? List::Pair{DISPATCH_TICKET, 1}
                   : List::Pair{DIAMONDS, globalValue(DISPATCH_REFRESH_PRICE)};
    }

    void drawHoldings() {
        const auto drawPoints = [this](int64_t points) {
            const int64_t cap = g_tab<TAB_RoleExp>(g_player.lv)->RiskValueLimit;
            nodes["Text_risk_value_num"].setText({g_getBigNumString(points), "/", g_getBigNumString(cap)});
            nodes["LoadingBar_risk_value"].setPercent(percentOf(points, cap));
        };
        follow(
            nodes["Text_risk_value_num"], [] { return heldOf(ADVENTURE_POINTS); }, drawPoints);
        nodes["Button_refresh"].setVisible(refreshcount > 0).setText({"免费刷新(", refreshcount, ")"});
        nodes["Button_refresh_cost"].setVisible(refreshcount <= 0);
        follow(
            nodes["Text_refresh_num"], [this] { return refreshPrice().id; }, [this](int64_t) { drawRefreshPrice(); });
    }

    void drawRefreshPrice() {
        const List::Pair price = refreshPrice();
        for (const char* icon : {"Image_refresh_icon", "Image_cost_coin"}) nodes[icon].setPicture(iconOf(price.id));
        nodes["Text_refresh_num"].setText(price.count);
        showHeld(nodes["Text_cost_coin"], price.id);
    }

    void drawRows() {
        list.fill(rows, [this](Node& cell, const Adventure& mission, int index) {
            drawMission(cell, mission);
            cell.role("start")->name = Words{"Button_takeover_", index + 1}.text;
        });
    }

    void drawMission(Node& cell, const Adventure& mission) {
        const auto row = rowOf(mission);
        const int64_t grade = within(row->Quality, 0, 5);
        const bool complete = isComplete(mission), waiting = isWaiting(mission), running = !complete && !waiting;
        cell["Text_mission_name"]
            .setText({row->s_Name, "【", g_getStrById(1824 /*普通*/ + grade), "】"})
            .setColor(g_getColor(grade + 1));
        cell["Image_mission"].setPicture({"ui_risk_", grade + 1, ".png"});
        showRewards(cell["ListView_reward"], dropRewards(row->Reward));

        const List::Pair cost = dispatchCost(*row);
        cell["Panel_risks_cost"].setVisible(waiting);
        cell["Image_risks_icon"].setPicture(iconOf(g_tab<TAB_Item>(cost.id)->Icon));
        Node& price = cell["Text_risks_cost_num"].setText(cost.count);
        follow(
            price, [id = cost.id] { return heldOf(id); },
            [&price, cost](int64_t held) { price.setColor(costColor(held >= cost.count)); });
        Node& start = cell.role("start")->setVisible(waiting);
        const auto isSentOff = [id = mission.id] { return !orEmpty(DispatchCache->mission(id)).heroid.empty(); };
        follow(start, isSentOff, [&start](int64_t sentOff) { start.setGrey(sentOff); });  // the answer may be late
        start.onTap([this, mission, isSentOff] {  // a pending refresh replaces the mission
            if (!isSentOff() && !isPending<MSG_ADVENTURE_RENOVAT_REQ>()) takeover(mission);
        });

        Node& claim =
            cell["Button_get"].setVisible(complete).onTap([this, id = int64_t(mission.id)] { taskGet({id}); });
        addReddot(claim, [id = mission.id] { return DispatchCache->reddotRisksStage(id); }, {.dx = -10, .dy = -6});

        cell["Image_offline_bg"].setVisible(running);
        cell["Button_speed"].setVisible(running).onTap([this, mission] { speed(mission); });
        cell.stop(TICKING);
        if (!running) return;
        drawProgress(cell, mission);
        cell.every(
            .2, [&cell, mission] { drawProgress(cell, mission); }, TICKING);
    }

    static void drawProgress(Node& cell, const Adventure& mission) {
        const int64_t left = std::max<int64_t>(missionEnd(mission) - g_server_time, 0);
        cell["Text_offline_time"].setText(g_getLeaveTimeH(left));
        cell["LoadingBar_offline"].setPercent(100 - percentOf(left, missionEnd(mission) - mission.starttime));
        cell["Image_cost_icon"].setPicture(iconOf(priceNow(mission).id));
        cell["Text_cost_num"].setText(priceNow(mission).count);
    }

    void showStarted(const MSG_ADVENTURE_START_RESP& answer) {
        g_showTipsById(967 /*英雄们出发了*/);
        const auto started =
            std::find_if(rows.begin(), rows.end(), [&](const Adventure& one) { return one.id == answer.id; });
        if (started == rows.end()) return;
        started->starttime = answer.starttime;
        drawRows();
        if (Node* cell = list.cell(int(started - rows.begin()))) playEffect((*cell)["Panel_effect_rush"], 108);
    }

    // --- what the player does ---

    static void takeover(const Adventure& mission) {
        const List::Pair cost = dispatchCost(*rowOf(mission));
        if (holdsOr(Short::Silent, {cost}))  // 加速 will be in the same place, and then tells its price first
            return void(g_openDlgWithName("UIRisksDispatch", DlgManager::_window,
                                          {{"data", std::make_shared<Adventure>(mission)}}));
        if (holds({cost})) return;
        g_showTipsById(312 /*%s不足*/, {g_tab<TAB_Item>(cost.id)->s_Name});
        g_main_task_id = 0;
        g_closeDlgWithName("UIWeakGuide");
    }

    void speed(const Adventure& mission) {
        if (!holdsOr(Short::Offer, {priceNow(mission)})) return;
        submit(MSG_ADVENTURE_SPEEDUP_REQ{.id = mission.id},
               [this](const MSG_ADVENTURE_SPEEDUP_RESP& answer) { taskGet({answer.id}); }, {.costs = true});
    }

    void taskGet(const std::vector<int64_t>& wanted) {
        const std::vector<int64_t> ids = claiming.others(wanted);
        if (ids.empty()) return;
        const auto claimed = [this, ids](const MSG_ADVENTURE_AWARD_RESP& answer) {
            claiming.drop(ids);
            drawUI();
            g_award(answer.award);
        };
        claiming.add(ids);
        submit(MSG_ADVENTURE_AWARD_REQ{.id = ids}, claimed, {.undo = [this, ids] { claiming.drop(ids); }});
    }

    void oneKey() {
        std::vector<int64_t> ids;
        for (const Adventure& mission : DispatchCache->AdventureList)
            if (isComplete(mission)) ids.push_back(mission.id);
        if (ids.empty())
            g_showTipsById(1030 /*没有可领取的任务*/);
        else
            taskGet(ids);
    }

    void refrushFunc() {
        const auto precious = [](const Adventure& one) { return isWaiting(one) && rowOf(one)->Quality >= PRECIOUS; };
        if (std::none_of(rows.begin(), rows.end(), precious)) return sureReset();
        confirm(g_getStrById(772 /*有珍贵任务尚未接取，确定…*/), [this] { sureReset(); }, {.rich = true});
    }

    void sureReset() {
        if (holdsOr(Short::Offer, refreshcount > 0 ? Cost{} : Cost{refreshPrice()}))
            submit(MSG_ADVENTURE_RENOVAT_REQ{}, {.costs = true});
    }
};
SCREEN(UIRisks)
KIND(UIRisks, OfScene)
