#include "app/activity/games/game_page.h"
#include "cache/activity_rules.h"
#include "kit/cost.h"
#include "kit/lamp.h"
#include "kit/tabs.h"

// The loot event: missions with a bar of boxes, and a wheel whose lamp stops on the prize that the server has drawn.
class UIActivityLord : public GamePage {
    static constexpr int64_t DRAW = lootWheel::DRAW;
    static constexpr int SLOTS = 12, TURNS = 4;
    enum Tab { Missions = 1, Loot };

    Tabs tabs{nodes, [this](int64_t page) {
                  nodes["Panel_mission"].setVisible(page == Missions);
                  nodes["Panel_loot"].setVisible(page == Loot);
              }};
    LampRun lamp{nodes, TURNS, [this](int slot) { lightItemByIndex(slot); }};
    int lit = 1;

    void uiInit() override {
        nodes["Button_details"].onTap([this] { showOwnRules(); });
        nodes["Button_one"].onTap([this] { lootAward(ruleOf(DRAW), 1); });
        nodes["Button_ten"].onTap([this] { lootAward(ruleOf(DRAW, 1), 10); });
        addDot("Button_mission", [](const Rule& rule) { return rule.ruletype != DRAW && claimable(rule); });
        addDot("Button_loot", [](const Rule& rule) {
            return rule.ruletype == DRAW && heldOf(conditionOf(rule, lootWheel::ITEM)) > 0;
        });
        drawOnHoldings();
        lightItemByIndex(1);
        nodes["Panel_loot"].every(.5, [this] {
            if (!lamp.running() && tabs.page() == Loot) lightItemByIndex(lit % SLOTS + 1);
        });
    }

    void addDot(const char* button, bool (*waits)(const Rule&)) {
        const auto any = [this, waits] { return std::any_of(reader->rule.begin(), reader->rule.end(), waits); };
        addReddot(nodes[button], any, {.dx = -15, .dy = -15});
    }

    void onTuichu() override { lamp.finish(); }

    void drawUI() override {
        drawHeading(nodes["Text_residuals"], {.text = 1405 /*剩余时间：%s*/});
        nodes["Image_activity_show"].setPicture(bannerPath(tab()->Pictureid));
        const std::vector<Goal> tasks = missions();
        const bool wheel = reader->firstRule(DRAW);
        nodes["Panel_tabs"].setVisible(wheel && !tasks.empty());
        tabs.select(!wheel ? Missions : tasks.empty() ? Loot : std::max<int64_t>(tabs.page(), Missions));
        drawGoals(*this, byState(tasks), claimGoal(), goToGoal());
        setBox(std::count_if(tasks.begin(), tasks.end(), [](const Goal& task) { return task.claimed; }));
        if (wheel) drawWheel(ruleOf(DRAW));
    }

    std::vector<Goal> missions() const {
        std::vector<Goal> all;
        for (const Rule& rule : reader->rule) {
            if (rule.ruletype == DRAW || rule.ruletype == RULE_1024) continue;
            all.push_back(goalOf(rule));
        }
        std::sort(all.begin(), all.end(), g_sort_table_min(&Goal::key));
        return all;
    }

    void setBox(int64_t done) {
        const std::vector<Goal> boxes = goalsOf(reader->rulesOf(RULE_1024));
        nodes["Panel_pass"].setVisible(!boxes.empty());
        if (boxes.empty()) return;
        nodes["Text_mission_complete"].setText(
            g_getStrById(1848 /*已完成：%s*/, {Words{done, "/", boxes.back().need}}));
        drawBoxes(*this, boxes, claimGoal(), {.places = {25, 50, 75, 100}});
    }

    void drawWheel(const Rule& single) {
        drawHolding(nodes["Image_lucky"], nodes["Text_num"], conditionOf(single, lootWheel::ITEM));
        drawPrice(nodes["Button_one"], priceOf(single));
        drawPrice(nodes["Button_ten"], priceOf(ruleOf(DRAW, 1)));
        for (size_t i = 0; i < SLOTS; i++) {
            Node& holder = nodes[{"Panel_item_", i + 1}]["item"].setVisible(i < single.award.size());
            if (holder.visible()) drawItemSlot(holder, awardOf(single.award[i].configid, single.award[i].count));
        }
    }

    void lightItemByIndex(int slot) {
        nodes[{"Panel_item_", lit}]["Image_select_show"].setVisible(false);
        nodes[{"Panel_item_", lit = slot}]["Image_select_show"].setVisible(true);
    }

    static List::Pair priceOf(const Rule& rule) {
        return {conditionOf(rule, lootWheel::ITEM), conditionOf(rule, lootWheel::PRICE)};
    }

    void lootAward(const Rule& rule, int64_t count) {
        if (lamp.running() || isPending<activity::MSG_ACTIVITY_ONREWARD_REQ>()) return;
        if (holdsOr(Short::Offer, {priceOf(rule)})) claim(rule, count, false);
    }

    void updateItem(const activity::MSG_ACTIVITY_ONREWARD_RESP& answer) override {
        if (orEmpty(reader->ruleAt(answer.index)).ruletype != DRAW) return drawUI();
        lamp.run(lit, slotOf(answer.award), SLOTS, [award = answer.award] { g_award(award); });
    }

    int64_t slotOf(const std::vector<item::Award>& drawn) const {
        const Rule single = ruleOf(DRAW);
        for (size_t slot = std::min<size_t>(single.award.size(), SLOTS); slot > 0 && !drawn.empty(); slot--)
            if (single.award[slot - 1].configid == drawn[0].configid) return int64_t(slot);
        return 1;
    }
};
SCREEN(UIActivityLord)
