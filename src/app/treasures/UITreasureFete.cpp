#include <cmath>

#include "app/treasures/lucky_draw.h"
#include "kit/cost.h"
#include "kit/effect.h"
#include "kit/goals.h"
#include "kit/goods.h"
#include "kit/items.h"
#include "kit/openers.h"
#include "kit/popups.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"
#include "proto/player.h"
#include "tables/global_value.h"
#include "tables/treasure.h"

// The lucky draw of treasures: the cup, the guarantee, the boxes, and what others have won.
class UITreasureFete : public UIBase {
    static constexpr int64_t CUP = 169;
    static constexpr RuleId ODDS_RULE = 76 /*最高奖*/;
    const int64_t drawItem = g_tab<TAB_TreasureLotteryType>(1)->u_Item[0];
    Value pending;  // the result, while the cup plays

    void onInit() override {
        nodes["Button_one"].onTap([this] { draw(1); });
        nodes["Button_ten"].onTap([this] { draw(10); });
        nodes["Button_add"].onTap([this] { g_showItemNotEnough(drawItem); });
        nodes["Button_click"].onTap([] { g_openDlgWithName("UIITreasureRecord"); });
        nodes["Button_details"].onTap([] { g_openRule(ODDS_RULE, odds()); });
        drawOn<treasure::MSG_TREASURE_OPEN_LUCKDRAW_RESP, treasure::MSG_TREASURE_LUCKDRAW_RESP,
               treasure::MSG_TREASURE_LUCKDRAW_BOX_RESP, item::MSG_ITEM_CREATE_RESP, item::MSG_ITEM_UPDATE_RESP,
               item::MSG_ITEM_DELETE_RESP>();
        restCup();
        drawShowcase();
        drawUI();
    }

    void drawUI() override {
        const LuckDraw& state = TreasureCache->luckdraw;
        drawHeld(nodes["Image_icon"], nodes["Text_num_1"], drawItem);
        setRich(nodes["Text_must"],
                g_getStrById(2624 /*再抽%s次必得最高奖*/, {globalValue(TREASURE_DRAW_GUARANTEE) - state.luckycount}));
        nodes["Button_one"].setDot(isFree(), -10, -6);
        nodes["Text_free"].setVisible(isFree());
        nodes["Image_use_1"].setVisible(!isFree());
        drawPrice(nodes["Button_one"], getCosterType(1));
        drawPrice(nodes["Button_ten"], getCosterType(10));
        nodes["Image_discount"].setVisible(getCosterType(10).fallback);
        for (size_t i = 0; i < 2; i++)
            setRich(nodes[{"Text_svr_log_", i + 1}],
                    i < state.slog.size() ? prizeLine(2771 /*%s获得了%s*/, state.slog[i]) : "");
        drawBoxes(*this, TreasureCache->drawBoxes(), onGetRewards);
    }

    static bool isFree() { return TreasureCache->luckdraw.free == 0; }

    void drawShowcase() {
        const List shown = g_tab<TAB_TreasureRule>(1)->u_Show;
        nodes["ListView_reward"].fill(std::vector<int64_t>(shown.begin(), shown.end()), [](Node& cell, int64_t id) {
            showIcon(cell, itemIcon(id));
            cell.onTap([id] {
                const bool isDisplay = g_tab<TAB_Item>(id)->ItemType == IT_DISPLAY;
                if (isDisplay)
                    openTreasureDetail(id);
                else
                    openItem(id, DlgManager::_tips);
            });
            if (g_tab<TAB_Treasure>(id)) g_showItemTips(cell, id);
        });
    }

    // The odds in whole percent, for each category of the first pool.
    static std::vector<int64_t> odds() {
        std::map<int64_t, int64_t> weights;
        int64_t total = 0;
        for (const TAB_TreasureLotteryWeight& prize : g_tabSrc<TAB_TreasureLotteryWeight>()) {
            if (prize.Group != 1 || prize.Show <= 0) continue;
            weights[prize.Show] += prize.Weight;
            total += prize.Weight;
        }
        std::vector<int64_t> percents;
        for (int64_t category = 1; !weights.empty() && category <= weights.rbegin()->first; category++)
            percents.push_back(std::llround(percentOf(weights[category], total)));
        return percents;
    }

    static void onGetRewards(const Goal& box) {
        g_submit(treasure::MSG_TREASURE_LUCKDRAW_BOX_REQ{.pos = box.key},
                 [](const treasure::MSG_TREASURE_LUCKDRAW_BOX_RESP& answer) { g_award(answer.award); });
    }

    void draw(int64_t draws) {
        if (pending) return;
        drawTreasures(draws, draws == 1 && isFree(), [fete = ScreenRef(*this)](const Value& result) {
            if (auto* open = fete.as<UITreasureFete>())
                open->playCup(result);
            else
                g_award(rewardsOf(result));
        });
    }

    void playCup(const Value& result) {
        pending = result;
        nodes["Panel_cup_effect"].clear();
        playEffect(nodes["Panel_cup_effect"], CUP, "animation_2", [this] {
            restCup();
            showResult();
        });
    }

    void restCup() { loopEffect(nodes["Panel_cup_effect"], CUP, "animation_1"); }

    void showResult() {
        if (pending) g_openDlgWithName("UITreasureFeteReward", DlgManager::_window, std::exchange(pending, {}));
    }

    void onExit() override { g_award(rewardsOf(pending)); }
};
SCREEN(UITreasureFete)
