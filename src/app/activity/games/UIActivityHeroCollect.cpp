#include "app/activity/games/game_page.h"
#include "cache/activity_rules.h"
#include "kit/jump.h"
#include "kit/offer.h"
#include "kit/tabs.h"

// Tasks in three tiers. A tier opens with a VIP level, once all targets of the one before are reached.
class UIActivityHeroCollect : public GamePage {
    static constexpr int64_t TIERS = 3;
    Tabs tabs{nodes, [this](int64_t tier) { drawTier(tier); }, [this](int64_t tier) { return mayOpen(tier); }};

    std::vector<Rule> rulesOfTier(int64_t tier) const {
        std::vector<Rule> rules;
        for (const Rule& rule : reader->rule)
            if (rule.subid == tier) rules.push_back(rule);
        return rules;
    }

    int64_t gateOf(int64_t tier) const {
        const std::vector<Rule> rules = rulesOfTier(tier);
        return tier == 1 || rules.empty() ? 0 : conditionOf(rules[0], heroCollection::VIP_LEVEL);
    }

    bool followsUnfinished(int64_t tier) const { return heroCollection::followsUnfinished(*reader, tier); }
    bool isLocked(int64_t tier) const { return followsUnfinished(tier) || g_player.vipLv < gateOf(tier); }

    bool mayOpen(int64_t tier) const {
        if (isLocked(tier)) g_showTipsById(3165 /*完成上一阶的全部目标，并…*/, {gateOf(tier)});
        return !isLocked(tier);
    }

    int64_t currentTier() const {
        for (int64_t tier = 1; tier <= TIERS; tier++)
            if (const auto rules = rulesOfTier(tier); !std::all_of(rules.begin(), rules.end(), claimed))
                return g_player.vipLv < gateOf(tier) ? tier - 1 : tier;
        return std::max<int64_t>(tabs.page(), 1);
    }

    void uiInit() override {
        nodes["Button_qes"].onTap([this] { showOwnRules(); });
    }

    void updateItem(const activity::MSG_ACTIVITY_ONREWARD_RESP& answer) override {
        Rule* const pass = reader->ruleAt(answer.index);
        if (pass && pass->ruletype == RULE_1035) pass->progress = std::max<int64_t>(pass->progress, 1);
        drawUI();
    }

    void drawUI() override {
        drawHeading(nodes["Text_last_time"], {.text = 1405 /*剩余时间：%s*/, .over = OVER});
        nodes["Image_title"].setPicture({"res/icon/UIActivity/activity_herocollect_", tab()->Pictureid, ".png"});
        for (int64_t tier = 1; tier <= TIERS; tier++) tabs.button(tier)["Image_lock"].setVisible(isLocked(tier));
        tabs.select(currentTier());
    }

    void drawTier(int64_t tier) {
        const auto group = [](const Rule& rule) {
            if (rule.ruletype == RULE_1035) return 0;
            if (claimed(rule)) return 3;
            return reached(rule) ? 1 : 2;
        };
        const auto order = [&](const Rule& rule) { return std::pair(group(rule), rule.index); };
        std::vector<Rule> rules = rulesOfTier(tier);
        std::sort(rules.begin(), rules.end(), [&](const Rule& a, const Rule& b) { return order(a) < order(b); });
        nodes["ListView_show"].fill(rules, [this, locked = followsUnfinished(tier)](Node& row, const Rule& rule) {
            drawItem(row, rule, locked);
        });
    }

    void drawItem(Node& row, const Rule& rule, bool locked) {
        const Goal goal = goalOf(rule);
        drawGoal(row, goal, claimGoal(), [](const Goal&) { goToPlace(source::Summoning); });
        const bool forSale = rule.ruletype == RULE_1035 && !claimed(rule);
        row["Panel_loading"].setVisible(!claimed(rule) && !forSale && !locked);
        row["Panel_lock"].setVisible(locked && !forSale);
        row["Text_32"].setText(g_getStrById(126 /*领取*/));
        if (!locked && !forSale) return;
        row["Button_go"].setVisible(false);
        Node& button = row["Button_get"].setVisible(forSale);
        if (forSale) drawOffer(button, row["Text_32"], offerOf(rule, saleEnd(*reader)));
        if (locked) button.setGrey(true).onTap([] { g_showTipsById(3166 /*尚未满足购买条件*/); });
    }
};
SCREEN(UIActivityHeroCollect)
