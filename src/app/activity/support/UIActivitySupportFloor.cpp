#include "app/activity/games/game_page.h"
#include "app/activity/support/tower_shop.h"
#include "cache/activity_rules.h"
#include "kit/cost.h"
#include "kit/icon.h"
#include "kit/lamp.h"

using namespace activity;
using namespace prizeTower;

// A tower of prizes. A lamp runs over the prizes of the open floors, and stops on the first one that was drawn.
class UIActivitySupportFloor : public GamePage {
    struct LampCell {
        Node* light;
        int64_t configid;
    };

    std::vector<LampCell> cells;
    LampRun lamp{nodes, 4, [this](int cell) { lightCell(cell); }};

    Rule drawRule() const { return ruleOf(DRAW, 0); }
    Rule paidRule() const { return ruleOf(DRAW, 1); }
    int64_t drawItem() const { return conditionOf(drawRule(), ITEM); }
    int64_t paidDrawsLeft() const { return conditionOf(paidRule()) - paidRule().progress; }
    Value goods() const { return std::make_shared<Rules>(reader->rulesOf(EXCHANGE_1023)); }

    void uiInit() override {
        nodes["Button_get_one"].onTap([this] { getOne(conditionOf(drawRule(), PRICE), 1); });
        nodes["Button_get_five"].onTap([this] { getOne(conditionOf(drawRule(), PRICE_OF_FIVE), 5); });
        nodes["Button_cost_one"].onTap([this] { costOne(); });
        nodes["Button_add"].onTap([this] { g_showItemNotEnough(drawItem()); });
        nodes["Button_question"].onTap([this] { showOwnRules(); });
        nodes["Button_reward"].onTap([this] {
            g_openDlgWithName("UIActivitySupportShop", DlgManager::_window,
                              {{"shopData", goods()}, {"endTime", reader->endtime}, {"gmid", gmid}});
        });
        addReddot(nodes["Button_reward"], [this] { return shopRedDot(reader->endtime); }, {.dx = -6, .dy = -6});
        drawOnHoldings();
    }

    void onTuichu() override { lamp.finish(); }

    void drawUI() override {
        if (UIBase* shop = g_manager->find("UIActivitySupportShop")) shop->setData(goods());
        if (lamp.running()) return;
        drawHeading(nodes["Text_time"], {.over = OVER, .overAlone = true, .ended = [this] { showReddot(); }});
        drawCosts();
        cells.clear();
        for (int64_t floor = 1; floor <= TOP_FLOOR; floor++) drawFloor(floor, ruleOf(CLIMBED).progress + 1);
    }

    void drawCosts() {
        drawHolding(nodes["Image_have_coin"], nodes["Text_have_des"], drawItem());
        drawPrice(nodes["Button_get_one"], {drawItem(), conditionOf(drawRule(), PRICE)});
        drawPrice(nodes["Button_get_five"], {drawItem(), conditionOf(drawRule(), PRICE_OF_FIVE)});
        drawPrice(nodes["Button_cost_one"], {conditionOf(paidRule(), ITEM), conditionOf(paidRule(), PRICE)});
        nodes["Text_refresh_num"].setText({paidDrawsLeft(), "/", conditionOf(paidRule())});
    }

    void drawFloor(int64_t floor, int64_t openFloor) {
        nodes[{"Image_mask_", floor}].setVisible(floor > openFloor);
        Node& row = nodes[{"Panel_rolling_", floor}];
        row.clear();
        for (const Rule& rule : reader->rulesOf(PRIZE)) {
            if (conditionOf(rule) != floor) continue;
            const item::Award prize = firstAward(rule.award);
            const bool mark = g_tab<TAB_Item>(prize.configid)->ItemType == IT_FLOOR_KEY,
                       passed = mark && floor < openFloor;
            Node& cell = row.add(nodes["Panel_floor_pattern"]["Panel_item_show"].clone());
            if (floor == TOP_FLOOR) cell["Image_down"].setPicture("ui_activitysupportfloor_4.png");
            drawItemSlot(cell["Panel_item"], prize);
            setMark(cell["Panel_item"], Mark::Floor, mark);
            cell.setGrey(passed);
            if (floor <= openFloor && !passed) cells.push_back({&cell["Image_select"], prize.configid});
        }
    }

    void lightCell(int lit) {
        for (size_t i = 0; i < cells.size(); i++) cells[i].light->setVisible(int(i) + 1 == lit);
    }

    bool mayDraw() const {
        if (lamp.running() || isPending<MSG_ACTIVITY_BEAUTYSTAIRS_REQ>()) return false;
        if (g_server_time >= reader->endtime) g_showTipsById(OVER);
        return g_server_time < reader->endtime;
    }

    void getOne(int64_t cost, int64_t count) {
        if (mayDraw()) pay(drawItem(), cost, count);
    }

    void costOne() {
        if (!mayDraw()) return;
        if (paidDrawsLeft() <= 0) return g_showTipsById(2270 /*钻石抽取次数已用完*/);
        pay(conditionOf(paidRule(), ITEM), conditionOf(paidRule(), PRICE), 1);
    }

    void pay(int64_t item, int64_t cost, int64_t count) {
        if (!holdsOr(Short::Offer, {{item, cost}})) return;
        submit(MSG_ACTIVITY_BEAUTYSTAIRS_REQ{.costid = item, .costnum = cost, .count = count},
               [this](const MSG_ACTIVITY_BEAUTYSTAIRS_RESP& answer) { playActionOneTime(answer); },
               {.alone = true, .costs = true});
    }

    void playActionOneTime(const MSG_ACTIVITY_BEAUTYSTAIRS_RESP& answer) {
        const int64_t first = answer.award.empty() ? 0 : answer.award[0].configid;
        const auto hit =
            std::find_if(cells.begin(), cells.end(), [first](const LampCell& cell) { return cell.configid == first; });
        lamp.run(1, hit == cells.end() ? 1 : hit - cells.begin() + 1, int(cells.size()), [this, answer] {
            if (answer.reset == 1) g_openDlgWithName("UIActivitySupportOver");
            g_award(answer.award);
            if (isOpen()) drawUI();
        });
    }
};
SCREEN(UIActivitySupportFloor)
