#include "app/wheel/lucky_wheel.h"
#include "cache/ActivityCache.h"
#include "cache/held.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/cost.h"
#include "kit/effect.h"
#include "kit/follow.h"
#include "kit/items.h"
#include "kit/lamp.h"
#include "kit/later.h"
#include "kit/popups.h"
#include "kit/recharge_entry.h"
#include "kit/rich_text.h"
#include "platform/widgets/stage.h"
#include "tables/city.h"
#include "tables/common.h"
#include "tables/drop.h"
#include "tables/global_value.h"

using namespace turntable;

static List termsOf(const Spin& spin) { return g_tab<TAB_Turnbox>(spin.mode)->u_ItemNum[spin.kind == Spin::Multi]; }
int64_t Spin::draws() const { return kind == Multi ? int64_t(termsOf(*this)[0]) : 1; }
int64_t Spin::item() const { return termsOf(*this)[1]; }
int64_t Spin::cost() const { return kind == Multi ? int64_t(termsOf(*this)[2]) : 1; }

static Words pictureOfItem(int64_t configid) {
    return {"res/icon/Item/item_", g_tab<TAB_Item>(configid)->Icon, ".png"};
}

// All of the icon turns grey but the mark of its camp.
static void strikeOut(Node& place) {
    setMark(place, Mark::Glow, false);
    const Node* const camp = place.find("Image_race_type");
    for (const auto& part : (camp ? *camp->parent : place).children) part->setGrey(part.get() != camp);
}

static void showResult(const Spin& spin, const std::vector<item::Award>& award) {
    g_openDlgWithName("UILuckyReward", DlgManager::_border,
                      {{"reward", std::make_shared<std::vector<item::Award>>(award)},
                       {"chooseType", spin.mode},
                       {"indexType", spin.kind}});
}

// The lucky wheel: eight goods in a ring, in two modes with points, boxes, a refresh and a log each.
class UILucky : public UIBase, public LuckyWheel {
    static constexpr int SLOTS = 8;
    static constexpr int64_t ORDINARY = 1, HIGH = 2, FULL_SCORE = 1000;
    int64_t chooseType = ORDINARY;
    int index = 1;  // the slot of the idle light
    bool isRefresh = false;
    Fn nextResult;  // opens the popup that replaces the last one
    LampRun lamp{nodes, 5, [this](int slot) { lightItemByIndex(slot); }};

    const turntable::Table& wheel() const { return orEmpty(ActivityCache->luckTurnTable.wheel(chooseType)); }
    Node& slot(int number) { return nodes[{"Panel_rotary", number}]; }
    bool isBusy() const { return lamp.running() || isRefresh || nextResult || g_isPending<MSG_TURNTABLE_RURN_REQ>(); }

    void whenFree(Node& button, Fn action) {
        button.onTap([this, action] {
            if (!isBusy()) action();
        });
    }

    void onInit() override {
        if (!ActivityCache->luckTurnTable.wheel(ORDINARY) || !ActivityCache->luckTurnTable.wheel(HIGH)) {
            g_openTips("转盘还没有准备好，请稍后再来");
            return close();
        }
        wireButtons();
        marloCoins(*this);
        on([this](const item::MSG_ITEM_CREATE_RESP&) { updateTitleBoard(); });
        on([this](const item::MSG_ITEM_UPDATE_RESP&) { updateTitleBoard(); });
        on([this](const MSG_TURNTABLE_GETINFO_RESP&) { drawUI(); });
        _root.every(.5, [this] {
            if (!isBusy()) lightItemByIndex(index = index % SLOTS + 1);
        });
        choose(ORDINARY);
    }

    void wireButtons() {
        for (const int64_t mode : {ORDINARY, HIGH}) {
            whenFree(tab(mode), [this, mode] { choose(mode); });
            addReddot(tab(mode), [mode] { return ActivityCache->reddotLuckyTabs(mode); }, {.dx = -3, .dy = -4});
        }
        whenFree(nodes["Button_one"], [this] { btnOneFunc(); });
        whenFree(nodes["Button_ten"], [this] { btnTenFunc(); });
        whenFree(nodes["Button_refresh"], [this] { refreshFunc(); });
        nodes["Button_tips"].onTap([] { g_openRule(9 /*幸运转盘*/); });
        nodes["Button_shop"].onTap([] { openMall(Mall::Wheel); });
        nodes["Button_look_more"].onTap([this] { lookMore(); });
        nodes["Panel_probability"].onTap([this] { nodes["Panel_probability"].setVisible(false); });
        if (marlo()) nodes["Button_coins_add_2"].onTap([] { g_openDlgWithName("UIGold"); });
    }

    void update() override {
        auto& records = ActivityCache->luckTurnTable.of(chooseType);
        if (!records.empty() && wheel().refreshtime <= g_server_time) records[0].free = 1;
        drawRefresh();
    }

    void onExit() override {
        lamp.finish();
        if (nextResult) showLater(std::exchange(nextResult, nullptr));
    }

    // --- what is shown ---

    Node& tab(int64_t mode) { return nodes[mode == HIGH ? "Button_high" : "Button_ordinary"]; }

    void choose(int64_t mode) {
        chooseType = mode;
        for (const int64_t one : {ORDINARY, HIGH}) tab(one).setBright(one != mode);
        nodes["Image_activtiyBg"].setPicture({"res/images/UILucky/lucky_bg_", mode, ".png"});
        nodes["Panel_disc"].setStyle(mode == HIGH ? "lucky.disc.high" : "lucky.disc");
        nodes["Panel_high_effect"].clear();
        if (mode == HIGH) loopEffect(nodes["Panel_high_effect"], 43).setScale(3);
        if (marlo()) drawMarloPictures();
        lightItemByIndex(index = 1);
        drawUI();
        for (int number = 2; number <= SLOTS; number++)  // one after the other
            slot(number).setOpacity(0).run(sequence({wait(.01 * (number - 1)), fadeTo(1, 0)}));
    }

    Words marloPicture(int ordinary, int high) const {
        return {"ui_lucky_", chooseType == HIGH ? high : ordinary, ".png"};
    }

    void drawMarloPictures() {
        nodes["Image_title"].setPicture(marloPicture(22, 21));
        nodes["Image_luckynum_bg"].setPicture(marloPicture(4, 3));
        nodes["Image_Activity"].setPicture(marloPicture(5, 13));
        nodes["Image_Activity_fill"].setPicture(marloPicture(6, 14));
        for (int number = 1; number <= SLOTS; number++) {
            slot(number)["Image_rotary_bg"].setPicture(marloPicture(12, 11));
            slot(number)["Image_select"].setPicture(marloPicture(2, 1));
        }
    }

    void drawUI() override {
        updateTitleBoard();
        setBox();
        if (lamp.running()) return;  // goods and log would give its outcome away
        refreshGoodsList();
        updateLog();
    }

    void lightItemByIndex(int lit) {
        for (int number = 1; number <= SLOTS; number++) slot(number)["Image_select"].setVisible(number == lit);
    }

    void refreshGoodsList() {
        const auto& goods = wheel().rewardlist;
        for (int number = 1; number <= SLOTS; number++) {
            const bool filled = size_t(number) <= goods.size();
            slot(number).setVisible(filled && !isRefresh);
            if (!filled) continue;
            const Reward& one = goods[size_t(number - 1)];
            Node& place = slot(number)["Panel_item"];
            showIcon(place, itemIcon(one.itemid, one.count));
            if (one.black == 1) strikeOut(place);
            if (marlo()) setMark(place, Mark::Frame, false);
            g_showItemTips(place, one.itemid);
        }
    }

    void updateTitleBoard() {
        const Spin single{chooseType, Spin::Single}, multi{chooseType, Spin::Multi};
        for (Node* image : {&nodes["Button_one"]["Image_item_icon"], &nodes["Button_ten"]["Image_item_icon"],
                            &nodes["Image_have_icon"]})
            image->setPicture(pictureOfItem(single.item()));
        showHeld(nodes["Text_have_num"], single.item());
        nodes["Text_one"].setText(g_getStrById(554 /*抽%s次*/, {1}));
        nodes["Text_ten"].setText(g_getStrById(554 /*抽%s次*/, {multi.draws()}));
        nodes["Text_ten_num"].setText(multi.cost());
        drawRefresh();
        nodes.role("held")->setVisible(!marlo());  // the marlo edition has it in a counter
        if (!marlo()) return;
        nodes["Image_coins_2"].setPicture(pictureOfItem(single.item()));
        showHeld(nodes["Text_coins_num_2"], single.item());
    }

    void updateLog() {
        Node& list = nodes["ListView_get_tips"];
        list.fill(wheel().loglist, [](Node& cell, const Log& win) {
            const auto item = g_tab<TAB_Item>(win.configid);
            setRich(cell["Text_playLog"],
                    fillSlots("#C(#8FE8F0)%s #C(#FFFFFF)%s#C(#%s)%s×%s",
                              {plainText(win.name), g_getStrById(789 /*获得了*/),
                               g_tab<TAB_Color>(item->Quality + 1)->s_Color, item->s_Name, win.num}));
        });
        list.after(0, [&list] { list.scrollTo(100); });
    }

    void lookMore() {
        const auto words = splitText(g_tab<TAB_Turnbox>(chooseType)->s_ShowPro, "|");
        nodes["Panel_probability"].setVisible(true);
        nodes["ListView_probability"].fillCells(words.size() / 2, [words](Node& cell, int row) {
            cell["Text_item_name_show"].setText(words[size_t(row) * 2]);
            cell["Text_item_pro"].setText(words[size_t(row) * 2 + 1]);
        });
    }

    // --- points and boxes ---

    void setBox() {
        nodes["Text_totalpoints"].setText(savedText(wheel().boxscore, FULL_SCORE));
        nodes["LoadingBar_Activity"].setPercent(percentOf(wheel().boxscore, FULL_SCORE));
        Node& bar = nodes["Panel_boxes"];
        if (marlo()) {  // in this edition the bar is a picture, which the points uncover
            const float share = float(std::clamp(percentOf(wheel().boxscore, FULL_SCORE), 0., 100.)) / 100;
            Node& fill = nodes["Panel_Activity_fill"];
            fill.setSize(bar.size().width * share, fill.size().height).setVisible(share > 0);
        }
        bar.clear();
        int64_t number = 0;
        for (const auto& [points, drop] : g_tab<TAB_Turnbox>(chooseType)->u_PointReward.pairs()) {
            Node& box = bar.add(nodes["Panel_effect_box"].clone()).setVisible(true);
            box.name = Words{"Panel_box_", ++number}.text;
            box.setAnchor(.5f, 0).setPosition(bar.size().width * float(percentOf(points, FULL_SCORE)) / 100, 0);
            drawBox(box, number, points, drop);
        }
        showReddot();
    }

    void drawBox(Node& box, int64_t number, int64_t points, int64_t drop) {
        const auto rows = dropRows(drop);
        const TAB_Drop& first = rows.empty() ? *g_tab<TAB_Drop>(-1) : *rows[0];
        const int64_t item = first.DropItemID;
        const bool claimed = g_isFinishByIndex(wheel().boxmark, number);
        box["Text_num"].setText(points);
        box["Text_num_item"].setText(g_getBigNumString(first.MinDropNum));
        box["Image_33"].setPicture(pictureOfItem(item));
        Node& chest = box["Button_Chest"].setGrey(claimed);
        if (marlo()) {
            box["Image_nowshow_bg"].setPicture(marloPicture(18, 16));
            box["Image_nowshow"].setVisible(claimed).setPicture(marloPicture(17, 15));
        } else {
            chest.setPicture({"quality_small_", within(g_tab<TAB_Item>(item)->Quality, 0, 6), ".png"});
        }
        whenFree(chest, [=, this] {
            if (claimed || wheel().boxscore < points) return openItem(item, DlgManager::_tips);
            submit(MSG_TURNTABLE_GETBOXREWARD_REQ{.ttype = chooseType, .boxpos = number},
                   [this](const MSG_TURNTABLE_GETBOXREWARD_RESP& answer) {
                       setBox();
                       g_award(answer.award);
                   });
        });
        addReddot(chest, [=, type = chooseType] { return ActivityCache->reddotLuckyStage(type, number, points); },
                  {.dx = -4, .dy = -4});
    }

    // --- spinning ---

    void btnOneFunc() {
        const Spin single{chooseType, Spin::Single};
        if (heldOf(single.item()) < 1) return g_showItemNotEnough(single.item());
        spin(single);
    }

    void btnTenFunc() {
        const Spin multi{chooseType, Spin::Multi};
        if (const int64_t vip = globalValue(WHEEL_MULTI_VIP); g_player.vipLv < vip)
            return g_showTipsById(1787 /*贵族%s可使用*/, {vip});
        if (heldOf(multi.item()) < multi.cost()) return g_showItemNotEnough(multi.item(), 0, multi.cost());
        spin(multi);
    }

    void spin(const Spin& spin) override {
        if (isBusy()) return;
        g_submit(MSG_TURNTABLE_RURN_REQ{.ttype = spin.mode, .count = spin.draws()},
                 [spin, self = ScreenRef(this)](const MSG_TURNTABLE_RURN_RESP& answer) {
                     if (UILucky* open = self.as<UILucky>()) return open->spun(spin, answer);
                     g_closeDlgWithName("UILuckyReward");
                     showResult(spin, answer.award);
                 },
                 {.alone = true, .costs = true});
    }

    void spun(const Spin& spin, const MSG_TURNTABLE_RURN_RESP& answer) {
        const Fn result = [spin, award = answer.award] { showResult(spin, award); };
        if (g_manager->find("UILuckyReward") || answer.pos.empty()) {
            g_closeDlgWithName("UILuckyReward");
            nextResult = result;
            delayFunc([this] { std::exchange(nextResult, nullptr)(); }, .1);
        } else {
            lamp.run(index, answer.pos.front(), SLOTS, [this, result] {
                if (!isOpen()) return showLater(result);
                result();
                drawUI();
            });
            index = int(within(answer.pos.back(), 1, SLOTS));
        }
        drawUI();
    }

    // --- refreshing the goods ---

    static constexpr int64_t NEVER_FREE = 1;  // a value of `refreshtime`
    bool refreshIsFree() const { return wheel().refreshtime != NEVER_FREE && wheel().refreshtime <= g_server_time; }

    void drawRefresh() {
        const bool free = refreshIsFree(), counts = !free && wheel().refreshtime != NEVER_FREE;
        nodes["Text_beFresh"].setVisible(free);
        for (const char* part : {"Text_fresh", "Image_cost", "Text_cost"}) nodes[part].setVisible(!free);
        nodes["Text_cost"].setText(wheel().refreshcost);
        nodes["Text_next"].setVisible(counts);
        nodes["Text_next_time"].setVisible(counts);
        if (counts) nodes["Text_next_time"].setText(g_getLeaveTimeH(wheel().refreshtime - g_server_time));
    }

    void refreshFunc() {
        if (!holdsOr(Short::Offer, {{DIAMONDS, refreshIsFree() ? 0 : wheel().refreshcost}})) return;
        isRefresh = true;
        refreshGoodsList();
        playEffect(nodes["Panel_refresh_effect"], 129).setScale(2);
        const Fn over = [this] {
            isRefresh = false;
            choose(chooseType);
        };
        const auto send = [this, over] {
            submit(MSG_TURNTABLE_RESET_REQ{.ttype = chooseType}, over, {.undo = over, .costs = true});
        };
        delayFunc(send, .76);
    }
};
SCREEN(UILucky)
