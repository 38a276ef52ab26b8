#include "app/activity/games/game_page.h"
#include "kit/openers.h"
#include "kit/stand.h"
#include "proto/artifact.h"
#include "tables/artifact.h"
#include "tables/attribute.h"

// Four boxes for points, and the activation of an artifact's transformation.
class UIActivityArtifactActivate : public GamePage {
    static constexpr int64_t BIG_BOX = 4, ACTIVATION = 5;  // indexes of rules
    static constexpr size_t BOXES = 4, SKIN = 4;           // SKIN: a place in the conditions
    int64_t skinToShow = 0;

    Rule activation() const { return ruleOf(EXCHANGE_1023); }

    static RowOf<TAB_ArtifactTrans> skinOf(const Rule& rule) {
        return g_tab<TAB_ArtifactTrans>(conditionOf(rule, SKIN));
    }

    void uiInit() override {
        nodes["Button_question"].onTap([this] { showOwnRules(); });
        nodes["Button_jihuo"].onTap([this] { tapActivation(activation()); });
        nodes["Button_add"].onTap([this] { g_showItemNotEnough(firstOf(activation().cost).configid); });
        on([this](const artifact::MSG_ARTIFACT_SKIN_ACTIVATION_RESP& push) {
            g_award(push.award);
            skinToShow = push.skin.configid;
        });
        drawOnHoldings();
    }

    void update() override {
        constexpr int64_t OPENING = 164;
        if (!skinToShow || g_manager->find("UIReward")) return;
        playEffect(nodes["Panel_open_effect"], OPENING, "animation",
                   [skin = std::exchange(skinToShow, 0)] { showArtifactSkin(skin); });
    }

    void drawUI() override {
        const Rule rule = activation();
        const activity::ActivityReward cost = firstOf(rule.cost);
        drawHeading(nodes["Text_time"]);
        nodes["Text_title"].setPicture(
            {"res/icon/ActivityArtifact/activityartifact_", activityid, "_", reader->picture, ".png"});
        drawHolding(nodes["Image_tubiao"], nodes["Text_score"], cost.configid);
        nodes["Text_describe"].setText(g_getStrById(2440 /*效果：%s*/, {bonusText(*skinOf(rule))}));
        nodes["Text_pay"].setText(
            g_getStrById(2445 /*消耗%s个%s，激活%s*/, {cost.count, itemName(cost.configid), rule.describe}));
        nodes["Text_down"].setText(g_getStrById(2374 /*获得%s即可累计积分*/, {itemName(cost.configid)}));
        standBody(nodes["Panel_effect"], skinOf(rule)->RoleShapesID, 1.3f);
        nodes["Button_jihuo"].setGrey(rule.progress);
        nodes["Text_jihuo"].setText(rule.progress ? g_getStrById(690 /*已激活*/) : "激活");
        drawBar();
    }

    static std::string bonusText(const TAB_ArtifactTrans& skin) {
        std::string text;
        for (const auto& [id, value] : skin.u_Attribute.pairs()) {
            const auto attribute = g_tab<TAB_Attribute>(id);
            char share[32];
            snprintf(share, sizeof share, "%g%%", double(value) / 100);
            text += Words{text.empty() ? "" : "，", attribute->s_Describe, "+",
                          attribute->Percent == 1 ? std::to_string(value) : share}
                        .text;
        }
        return text;
    }

    void drawBar() {
        const int64_t score = ruleOf(BOX_1058).progress;
        std::vector<int64_t> needs;
        for (size_t place = 0; place < BOXES; place++) {
            Rule box = ruleOf(BOX_1058, place);
            box.progress = score;
            needs.push_back(conditionOf(box));
            drawBox(nodes[{"Panel_box_", place + 1}], box);
        }
        nodes["Text_number"].setText(score);
        nodes["LoadingBar_score"].setPercent(barPercent(score, needs, {25, 50, 75, 100}));
    }

    void drawBox(Node& cell, const Rule& box) {
        constexpr int64_t READY = 163;
        const bool big = box.index == BIG_BOX;
        cell["Image_box"].setPicture({"ui_activityartifactactivate_", (claimed(box) ? 8 : 4) + int(big), ".png"});
        cell["Image_box"].setGrey(claimed(box));
        cell["Image_box"].setDot(claimable(box), -8, -8);
        cell["Text_need"].setText(conditionOf(box));
        cell["Panel_box_effect"].clear();
        if (claimable(box)) loopEffect(cell["Panel_box_effect"], READY, big ? "box_2" : "box_1");
        cell.onTap([this, box] {
            if (claimable(box))
                claim(box, 0);
            else
                preview(box);
        });
    }

    void tapActivation(const Rule& rule) {
        if (claimed(rule)) return preview(rule);
        const activity::ActivityReward cost = firstOf(rule.cost);
        if (heldOf(cost.configid) < cost.count)
            return g_showTipsById(2434 /*需要%s个%s*/, {cost.count, itemName(cost.configid)});
        confirm(g_getStrById(2455 /*是否消耗%s个%s，激活%s？*/, {cost.count, itemName(cost.configid), rule.describe}),
                [this, rule] { claim(rule); });
    }

    static void preview(const Rule& rule) {
        std::vector<item::Award> contents = awardsOf(rule.award);
        const int64_t shown = skinOf(rule)->Show;
        if (shown && (rule.index == BIG_BOX || rule.index == ACTIVATION)) contents.push_back(awardOf(shown, 1));
        g_openRewardBox(contents);
    }
};
SCREEN(UIActivityArtifactActivate)
