#include <deque>

#include "app/activity/games/game_page.h"
#include "cache/activity_rules.h"
#include "kit/tall_scene.h"

namespace {
using namespace wishBoard;

// Six rewards, each with a condition. The player puts those whose condition is met into the places of his wish. Making
// the wish locks the choice.
class WishBoard : public GamePage {
    static constexpr size_t SLOTS = 6, TERMS = 4;

    Rule rewardAt(size_t slot) const {
        return slot <= TERMS ? ruleOf(GIFT_1002, slot - 1) : ruleOf(slot == SLOTS ? CHARGE_1001 : ACTIVE_1055);
    }

    const Rule* placeOf(size_t slot) const {  // the place that holds this reward; slot 0: the first empty place
        for (const Rule& place : reader->rule)
            if (place.ruletype == PLACE && slot == (place.progress > 0 ? size_t(place.progress - 1) % SLOTS + 1 : 0))
                return &place;
        return nullptr;
    }

    bool wished() const { return ruleOf(WISH).progress > 0; }

    // At the autumn festival the board holds mooncakes.
    void layOutMooncakes() {
        root().role("banner")->setPicture({"header/reunion"});
        root().role("stage")->setPicture({"scene/maple"});
        for (size_t slot = 1; slot <= SLOTS; slot++) {
            Node& panel = nodes[{"Panel_zongzi_", slot}];
            panel["Image_new_zongzi"].setPicture({"look/item-mooncake"});
            panel["Image_open_zongzi"].setPicture({"look/item-mooncake-cut"});
        }
    }

    void uiInit() override {
        if (name() == "UIActivityWish") layOutMooncakes();
        nodes["Button_0"].onTap([this] { showOwnRules(); });
        nodes["Button_wish"].onTap([this] { inTurn([this] { wish(); }); });
    }

    void drawUI() override {
        showTallScene(root());
        drawHeading(nodes["Text_last_time"]);
        for (size_t slot = 1; slot <= SLOTS; slot++) drawSlot(nodes[{"Panel_zongzi_", slot}], slot);
        nodes["Text_wish"]
            .setText(g_getStrById(2782 /*从已达成的奖励中选出%s份…*/, {reader->rulesOf(PLACE).size()}))
            .setVisible(!wished());
        nodes["Text_no_wish"].setText(g_getStrById(2790 /*心愿已许下，奖励将通过邮…*/)).setVisible(wished());
        nodes["Button_wish"].setGrey(wished());
    }

    void drawSlot(Node& panel, size_t slot) {
        const Rule reward = rewardAt(slot);
        const item::Award prize = firstAward(reward.award);
        const bool met = isMet(reward), placed = placeOf(slot), opened = wished() && placed;
        panel["Text_terms"].setText(reward.describe);
        panel["Image_new_zongzi"].setVisible(!opened);
        panel["Image_open_zongzi"].setVisible(opened);
        panel["Image_bg_1"].setVisible(placed);
        panel["Image_term"].setVisible(!met);
        g_showItemTips(panel["Image_icon"].setVisible(!met).setPicture(iconPath(prize.configid)), prize.configid);
        panel["Text_icon_num"].setVisible(!met).setText(g_getBigNumString(prize.count));
        drawItemSlot(panel["Panel_item"].setVisible(met), prize);
        Node& box = panel["CheckBox_1"].setVisible(wished() ? opened : met).setChecked(placed);
        box.onChecked([this, slot](bool) { toggle(slot); });
        panel.onTap(met ? [this, slot] { toggle(slot); } : Fn());
    }

    // Taps that wait because the server hasn't answered the one before.
    std::deque<Fn> waiting;

    void inTurn(Fn step) {
        if (waiting.empty() && !isOperating()) return step();
        waiting.push_back(std::move(step));
    }

    void update() override {
        if (waiting.empty() || isOperating()) return;
        const Fn next = std::move(waiting.front());
        waiting.pop_front();
        next();
    }

    void toggle(size_t slot) {
        nodes[{"Panel_zongzi_", slot}]["CheckBox_1"].setChecked(placeOf(slot));  // ticked only when the server agrees
        inTurn([this, slot] { choose(slot); });
    }

    void choose(size_t slot) {
        if (wished()) return;
        if (const Rule* held = placeOf(slot)) return change(*held, {0}, 0);
        const int64_t index = rewardAt(slot).index;
        const Rule* const free = placeOf(0);
        if (free)
            change(*free, {index}, index);
        else
            g_showTipsById(2834 /*心愿已经选满了*/);
    }

    void wish() {
        constexpr int64_t WISHED = 150;
        if (wished() || placeOf(0)) return g_showTipsById(2823 /*请先选满心愿*/);
        confirm(g_getStrById(2822 /*心愿锁定后不能更改，确定…*/),
                [this] { change(ruleOf(WISH), {}, 1, [this] { playEffect(nodes["Button_wish"], WISHED); }); });
    }

    // When the server agrees, the local record gets the rule's new progress at once.
    void change(
        const Rule& rule, std::vector<int64_t> param, int64_t progress, const Fn& then = [] {}) {
        operateThen(rule, std::move(param), [this, index = rule.index, progress, then](const Operated&) {
            if (Rule* changed = reader->ruleAt(index)) changed->progress = progress;
            drawUI();
            then();
        });
    }
};
SCREEN_AS(WishBoard, "UIActivityDragonBoat")
LAYOUT(UIActivityWish, "UIActivityDragonBoat")
SCREEN_AS(WishBoard, "UIActivityWish")
}  // namespace
