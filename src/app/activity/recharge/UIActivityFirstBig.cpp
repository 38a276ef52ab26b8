#include "app/activity/ActBase.h"
#include "cache/activity_rules.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "kit/rewards.h"
#include "kit/tabs.h"
#include "tables/global_value.h"
#include "tables/local_data.h"

// The very first recharge: two tiers, each with steps that open day by day, under a showcase of what they give.
class UIActivityFirstBig : public ActBase {
    struct Tier {
        Rule recharge;
        std::vector<Rule> steps;
    };

    Tabs tiers{nodes, [this](int64_t) { changeType(); }};

    // A step belongs to the tier whose amount is its second condition.
    Tier tierOf(int64_t number) const {
        std::vector<Rule> recharges;
        for (const Rule& rule : reader->rule)
            if (rule.ruletype == RULE_1001 || rule.ruletype == RULE_1033) recharges.push_back(rule);
        if (size_t(number) > recharges.size()) return {};
        const int64_t first = conditionOf(recharges.front());
        int64_t amount = first;
        for (const Rule& rule : recharges)
            if (number == 2 && conditionOf(rule) != first) amount = conditionOf(rule);
        Tier tier{recharges[size_t(number - 1)], {}};
        for (const Rule& rule : reader->rule)
            if (conditionOf(rule, rechargeSteps::RECHARGE) == amount && (number == 1 || amount != first))
                tier.steps.push_back(rule);
        return tier;
    }

    void uiInit() override {
        nodes["Button_go_recharge"].onTap([this] {
            close();
            g_checkActivityOpenJump(RULE_1033);
        });
        showHeroes();
        showEquipment();
        const std::vector<Rule> steps = tierOf(2).steps;
        tiers.select(std::any_of(steps.begin(), steps.end(), claimable) ? 2 : 1);
    }

    void showHeroes() {
        static constexpr int64_t NAMED[] = {31514, 11512, 21512}, STARS = 5;
        for (int i = 1; i <= 3; i++) {
            const Fn look = [hero = getHeroBaseInfo(globalValue(FIRST_RECHARGE_HEROES, i - 1), STARS)->id] {
                openHandbook(hero, DlgManager::_tips);
            };
            const auto item = g_tab<TAB_Item>(NAMED[i - 1]);
            nodes[{"Image_hero_", i}].setPicture({"res/icon/HeroDraw/herodraw_", item->Icon, ".png"});
            nodes[{"Text_name_", i}].setText(item->s_Name);
            nodes[{"Image_name_", i}].onTap(look)["Button_look"].onTap(look);
        }
    }

    void showEquipment() {
        static constexpr int64_t NAMED[] = {1400112, 1400212, 1400312, 1400412};
        for (int i = 1; i <= 4; i++) {
            const int64_t item = globalValue(FIRST_RECHARGE_ITEMS, i - 1);
            Node &piece = nodes[{"Panel_equip_", i}], &plate = nodes[{"Panel_name_", i}];
            showIcon(piece["Panel_icon"], itemIcon(item));
            plate["Text_name"].setText(g_tab<TAB_Item>(NAMED[i - 1])->s_Name);
            for (Node* widget : {&piece, &plate, &plate["Button_look"]}) g_showItemTips(*widget, item);
            const Action afloat = repeat(eased(sequence({moveBy({0, 16}, 1.6), moveBy({0, -16}, 1.6)}), Ease::InOut));
            piece.after(i > 2 ? .8 : 0, [&piece, afloat] { piece.run(afloat); });
        }
    }

    void changeType() {
        const bool first = tiers.page() == 1;
        nodes["Image_bg_big"].setVisible(!first);
        Node& light = nodes["Panel_open_effect"].setVisible(first);
        light.clear();
        if (first) playEffect(light, 126, "innerPage_2", [&light] { loopEffect(light, 126, "loopAnimation"); });
        drawUI();
    }

    void drawUI() override {
        const Tier tier = tierOf(tiers.page());
        const bool paid = reached(tier.recharge);
        nodes["Text_recharge"]
            .setText(g_getStrById(1901 /*累计充值：%s元*/, {tier.recharge.progress}))
            .setVisible(!paid);
        nodes["Button_go_recharge"].setVisible(!paid);
        nodes["Text_recharge_over"].setVisible(paid);
        for (const int64_t number : {1, 2}) {
            const Tier other = tierOf(number);
            tiers.button(number)
                .setText({"累充", conditionOf(other.recharge), "元"})
                .setDot(std::any_of(other.steps.begin(), other.steps.end(), claimable), -6, -6);
        }
        nodes["ListView_list"].fill(tier.steps, [this](Node& cell, const Rule& step) {
            showRewards(cell["ListView_hundred_one"], awardsOf(step.award));
            cell["Image_one_bg_hund"].setVisible(!reached(step));
            cell["Text_one_hundred"].setText(g_str_i188n(step.describe));
            cell["Image_one_hundred"].setVisible(reached(step) && claimed(step));
            cell["Text_one_re_hun"].setText(g_getStrById(126 /*领取*/));
            cell["Button_one_hundred"].setVisible(claimable(step)).onTap([this, step] { claim(step); });
        });
    }
};
SCREEN(UIActivityFirstBig)
