// The four tracks on which a companion grows: dates, gifts, its skill and its favour.
#include "kit/amount.h"
#include "kit/companion_widgets.h"
#include "kit/gains.h"
#include "kit/growth.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "kit/quantity.h"
#include "proto/item.h"
#include "proto/player.h"

using namespace hearten;

namespace {
// Opened with `support`, the record, `maxsup`, the same companion fully grown, and `look`, which allows no changes.
class TrackPopup : public UIBase {
protected:
    const bool look = _args["look"].toBool();
    const Companion maxsup = *_args["maxsup"].to<Companion>();
    Companion support = *_args["support"].to<Companion>();

    TrackPopup() {
        on([this](const MSG_HEARTEN_UPDATE_RESP& push) { take(push.hearten); });
        on([this](const MSG_HEARTEN_LIST_RESP& answer) {  // after a lost connection
            for (const Companion& one : answer.hearten) take(one);
        });
        drawOn<item::MSG_ITEM_UPDATE_RESP, item::MSG_ITEM_DELETE_RESP, player::MSG_PLAYER_UPDATE_RESP>();
    }

    void onInit() override { drawUI(); }
    virtual void grown(const Companion& before) = 0;

    void take(const Companion& now) {
        if (look || now.configid != support.configid) return;
        grown(std::exchange(support, now));
        drawUI();
    }

    bool isComplete(int64_t Companion::*track) const { return look || support.*track >= maxsup.*track; }

    void drawStep(const GrowthStep& step, bool complete) {
        nodes["Panel_go"].setVisible(!complete);
        nodes["Text_max"].setVisible(complete);
        drawCost(nodes["Panel_cost"], step.cost);
    }

    void drawCappedStep(GrowthButton& button, const GrowthStep& step, bool complete) {
        drawStep(step, complete);
        nodes["Text_des"].setVisible(!complete && !step.refusal.empty());
        button.draw();
    }
};

Value sampleTrack() {
    return {{"support", sampleCompanion()}, {"maxsup", companionValue(grownCompanion(FIRST_COMPANION))}};
}
}  // namespace

// Dates, one by one or until the means are spent.
class UISupportDate : public TrackPopup {
    GrowthButton dating{nodes["Button_date"], [this] { return dateStep(support); }, [this] { date(); }, Short::Sources};
    bool asked = false;  // the next update is the result of a date from this popup

    void onInit() override {
        dating.repeat(GrowthButton::Repeat::Timed, .4);
        nodes["Button_date"].onTap([this] {
            dating.stop();
            dating.press();
        });
        nodes["Button_onekey"].onTap([this] {
            if (dating.running())
                dating.stop();
            else
                dating.start();
        });
        drawUI();
    }

    void drawUI() override {
        const bool complete = isComplete(&Companion::lv);
        const int64_t needed = dateRow(support).Exp;
        nodes["Text_lv"].setText(levelText(support.lv));
        nodes["Text_exp"].setText(complete ? g_getStrById(1454 /*已达到最高等级*/)
                                           : g_getStrById(1264 /*%s/%s*/, {support.exp, needed}));
        nodes["LoadingBar_lv"].setPercent(complete ? 100 : percentOf(support.exp, needed));
        drawBonus(nodes["ListView_att"], dateBonus(support));
        drawStep(dateStep(support), complete);
        update();
    }

    void update() override {
        nodes["Text_onekey"].setText(g_getStrById(dating.running() ? 896 /*停止*/ : 1435 /*一键约会*/));
    }

    void date() {
        asked = true;
        submit(MSG_HEARTEN_UPLV_REQ{.configid = support.configid}, [] {}, {.undo = [this] { dating.stop(); }});
    }

    void grown(const Companion& before) override {
        const bool fromHere = std::exchange(asked, false);
        if (before.lv != support.lv) return dating.stop();
        if (fromHere && before.exp != support.exp)
            flashGains(attributesOf(growthBonus(dateRow(support), support.exp - before.exp)));
    }
};
SCREEN(UISupportDate)
SAMPLE(UISupportDate, sampleTrack())

// Gifts, as many at once as the player chooses.
class UISupportGift : public TrackPopup {
    const int64_t gift = giftOf(support);
    Quantity amount{nodes, [this] { drawGift(); }};
    int64_t most = -1;

    void onInit() override {
        g_showItemTips(nodes["Panel_gift"], gift);
        nodes["Button_onekey"].onTap([this] { give(); });
        nodes["Button_slippage"].onTouch([this](const Touch& touch) { slide(touch); });
        drawUI();
        delayFunc([this] { amount.set(amount.value()); });  // places the knob once the track has its size
    }

    void drawUI() override {
        const bool complete = isComplete(&Companion::sealcount);
        nodes["Text_max"].setVisible(complete);
        nodes["Button_onekey"].setVisible(!complete);
        nodes["Panel_slippage"].parent->setGrey(complete);
        nodes["Text_awarded"].setText(
            g_getStrById(1452 /*已赠送：%s/%s*/, {support.sealcount, dateRow(support).MaxSealNumber}));
        drawBonus(nodes["ListView_att"], giftBonus(support, support.sealcount));

        const int64_t possible = complete ? 0 : std::min(giftsLeft(support), heldOf(gift));
        if (std::exchange(most, possible) == possible) return;
        amount.range(0, most);
        amount.set(1);
    }

    void drawGift() { showIcon(nodes["Panel_gift"], itemIcon(gift, {.count = amount.value(), .most = most})); }

    void slide(const Touch& touch) {  // unlike the shops' slider it goes down to 0
        if (touch.phase != Touch::Moved) return;
        const Node& track = nodes["Panel_slippage"];
        amount.set(int64_t(double(most) * std::clamp(track.fromStage(touch.at).x / track.size().width, 0.f, 1.f)));
    }

    void give() {
        if (!giftsLeft(support)) return g_showTipsById(1733 /*礼物已送满，提升约会等级…*/);
        if (!holdsOr(Short::Sources, {{gift, std::max<int64_t>(amount.value(), 1)}})) return;
        if (!amount.value()) return g_showTipsById(1760 /*请选择赠送的数量*/);
        submit(MSG_HEARTEN_SEAL_REQ{.configid = support.configid, .num = amount.value()}, [] {},
               {.toast = 1758 /*赠送成功*/, .alone = true, .costs = true});
    }

    void grown(const Companion& before) override {
        if (before.sealcount == support.sealcount) return;
        speak(support.configid, Occasion::Gift);
        flashGains(attributesOf(giftBonus(support, support.sealcount - before.sealcount)));
    }
};
SCREEN(UISupportGift)
SAMPLE(UISupportGift, sampleTrack())

// Trains the skill.
class UISupportSkill : public TrackPopup {
    GrowthButton training{nodes["Button_date"], [this] { return skillStep(support); }, [this] { train(); },
                          Short::Sources};

    void drawUI() override {
        const bool complete = isComplete(&Companion::skilllv);
        const TAB_Skill& skill = companionSkill(support.configid, support.skilllv);
        const TAB_Skill& next = companionSkill(support.configid, support.skilllv + 1);
        nodes["Text_type"].setText(skill.s_Name);
        nodes["Text_now_lv"].setText(g_getStrById(1440 /*技能%s级*/, {support.skilllv}));
        nodes["Image_head"].setPicture({"res/icon/Skill/skill_", skill.Icon, ".png"});
        nodes["Panel_skill_max"].setVisible(complete);
        nodes["Panel_skill_up"].setVisible(!complete);
        nodes["Text_skill_des_max"].setText(skill.s_Describe);
        nodes["Text_skill_des_1"].setText(skill.s_Describe);
        nodes["Text_skill_des_2"].setText(next.id != skill.id ? std::string(next.s_Describe)
                                                              : g_getStrById(1735 /*技能已达到当前上限*/));
        drawCappedStep(training, skillStep(support), complete);
    }

    void train() {
        submit(MSG_HEARTEN_SKILL_REQ{.configid = support.configid}, [] {}, {.toast = 1759 /*技能升级成功*/});
    }

    void grown(const Companion& before) override {
        if (before.skilllv != support.skilllv) speak(support.configid, Occasion::Skill);
    }
};
SCREEN(UISupportSkill)
SAMPLE(UISupportSkill, sampleTrack())

// Raises the favour.
class UISupportGood : public TrackPopup {
    GrowthButton raising{nodes["Button_onekey"], [this] { return favourStep(support); }, [this] { refine(); },
                         Short::Sources};

    void drawUI() override {
        const bool complete = isComplete(&Companion::refinelv);
        nodes["Panel_lvup"].setVisible(!complete);
        nodes["Panel_lvup_max"].setVisible(complete);
        if (complete) {
            drawLevel("Text_lv_max", "ListView_att_max", support.refinelv);
        } else {
            drawLevel("Text_lv", "ListView_att", support.refinelv);
            drawLevel("Text_lv_next", "ListView_att_next", support.refinelv + 1);
        }
        drawCappedStep(raising, favourStep(support), complete);
    }

    void drawLevel(const char* label, const char* list, int64_t level) {
        nodes[label].setText(g_getStrById(1450 /*好感%s级*/, {level}));
        drawBonus(nodes[list], favourBonus(support.configid, level));
    }

    void refine() {
        submit(MSG_HEARTEN_REFINE_REQ{.configid = support.configid}, [] {}, {.toast = 1727 /*好感提升了*/});
    }

    void grown(const Companion& before) override {
        if (before.refinelv != support.refinelv) speak(support.configid, Occasion::Favour);
    }
};
SCREEN(UISupportGood)
SAMPLE(UISupportGood, sampleTrack())
