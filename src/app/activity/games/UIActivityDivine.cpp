#include "app/activity/games/game_page.h"
#include "kit/cost.h"
#include "kit/follow.h"

using namespace activity;

// Divination: eight plates of four grades, each with a prize. Draws win the prizes, and a few times the player can
// replace them all.
class UIActivityDivine : public GamePage {
    static constexpr int PLATES[] = {4, 3, 2, 2, 2, 1, 1, 1};  // their grades
    static MSG_ACTIVITY_DIVINATIONINFO_RESP& board() { return ActivityCache->divinationData; }

    void uiInit() override {
        nodes["Button_question"].onTap([this] { showRules(67 /*应援高楼*/, true); });
        nodes["Button_refresh"].onTap([this] { refresh(); });
        nodes["Button_reward"].onTap([] { showPool(); });
        nodes["Button_one"].onTap([this] { draw(1, board().costitemnum); });
        nodes["Button_ten"].onTap([this] { draw(10, board().costitemnumten); });
        nodes["Button_propadd"].onTap([] { g_openGetAway(board().costitemid); });
        drawOn<MSG_ACTIVITY_DIVINATIONINFO_RESP>();
        drawOnHoldings();
        send(MSG_ACTIVITY_DIVINATIONINFO_REQ{});
    }

    void drawUI() override {
        const auto& state = board();
        drawHeading(nodes["Text_times"], {.text = 1405 /*剩余时间：%s*/, .over = 1097 /*已结束*/, .overAlone = true});
        nodes["Text_title_show"].setText(state.des);
        showHeld(nodes["Text_propnum"], state.costitemid);
        nodes["Text_refresh_times"].setText(
            g_getStrById(2133 /*刷新次数：%s/%s*/, {state.maxrefreshnum - state.refreshnum, state.maxrefreshnum}));
        drawPrice(nodes["Button_one"], {state.costitemid, state.costitemnum});
        drawPrice(nodes["Button_ten"], {state.costitemid, state.costitemnumten});
        g_showItemTips(nodes["Image_prop"].setPicture(iconPath(state.costitemid)), state.costitemid);
        setRich(
            nodes["Text_must_out_0"],
            g_getStrById(3158 /*再抽%s次必得大奖*/, {std::max<int64_t>(state.guaranteetotal - state.guaranteenum, 0)}),
            {.outline = {0x40, 0x05, 0x00}});
        for (size_t i = 0; i < std::size(PLATES); i++)
            drawPlate(nodes[{"Panel_plate_", i + 1}], PLATES[i],
                      i < state.rewardlist.size() ? &state.rewardlist[i] : nullptr);
    }

    static void drawPlate(Node& plate, int grade, const RewardPool* prize) {
        plate["Image_plate"].setPicture({"ui_activitydivine_", grade, ".png"});
        plate["Text_plate_name"].setText(g_getStrById(2136 /*青铜星盘*/ + grade - 1));
        plate["Image_high_plate"].setVisible(grade == PLATES[0]);
        plate["Image_done"].setVisible(prize && prize->status == 1);
        plate["Panel_item_show"].setVisible(prize);
        if (prize) drawItemSlot(plate["Panel_item_show"], awardOf(prize->configid, prize->num));
    }

    static void showPool() {
        const auto pool = std::make_shared<std::vector<item::Award>>();
        for (const RewardPool& prize : board().rewardpool) pool->push_back(awardOf(prize.configid, prize.num));
        g_openDlgWithName("UIActivityDivineReward", DlgManager::_window, {{"rewardpool", pool}});
    }

    void refresh() {
        if (isPending<MSG_ACTIVITY_DIVINATION_REQ>()) return;
        if (board().refreshnum >= board().maxrefreshnum) return g_showTipsById(2146 /*刷新次数已用完*/);
        submit(MSG_ACTIVITY_DIVINATIONREFRESH_REQ{},
               [this](const MSG_ACTIVITY_DIVINATIONREFRESH_RESP& answer) {
                   board().refreshnum = answer.refreshnum;
                   board().rewardlist = answer.rewardlist;
                   drawUI();
                   play("move");
               },
               {.costs = true});
    }

    void draw(int64_t times, int64_t price) {
        if (isPending<MSG_ACTIVITY_DIVINATIONREFRESH_REQ>()) return;  // the player hasn't seen the new prizes yet
        if (!holdsOr(Short::Sources, {{board().costitemid, price}})) return;
        submit(MSG_ACTIVITY_DIVINATION_REQ{.costnum = times},
               [this](const MSG_ACTIVITY_DIVINATION_RESP& answer) {
                   board().rewardlist = answer.rewardlist;
                   board().guaranteenum = answer.guaranteenum;
                   board().guaranteetotal = answer.guaranteetotal;
                   drawUI();
                   g_award(bestFirst(answer.award));
               },
               {.alone = true, .costs = true});
    }

    static std::vector<item::Award> bestFirst(std::vector<item::Award> awards) {
        std::stable_sort(awards.begin(), awards.end(), [](const item::Award& a, const item::Award& b) {
            return g_tab<TAB_Item>(a.configid)->Quality > g_tab<TAB_Item>(b.configid)->Quality;
        });
        return awards;
    }
};
SCREEN(UIActivityDivine)
