#include "cache/CardCache.h"
#include "cache/HeroCache.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/cards.h"
#include "kit/hero_widgets.h"
#include "kit/popups.h"
#include "tables/attribute.h"

using namespace totem;

namespace {
// The card `data` that `heroData` wears: what it gives, and its levels and grades.
class UICardRaise : public UIBase {
    const HeroPtr hero = _args["heroData"].to<hero::Hero>();
    TotemCard card = cardOf(_args["data"]);
    bool growing = false;  // the growth panel is shown, with the price and the gains of the next step
    Node &viewPanel = nodes["Panel_no_cost"], &growthPanel = nodes["Panel_cost"];

    void onInit() override {
        viewPanel["Button_out"].onTap([this] { takeOff(); });
        viewPanel["Button_change"].onTap([this] { changeCard(); });
        viewPanel["Button_up"].onTap([this] {
            if (cardStep(card).top)
                openReset();
            else
                showGrowth(true);
        });
        growthPanel["Button_out"].onTap([this] { showGrowth(false); });
        growthPanel["Button_change"].onTap([this] { openReset(); });
        growthPanel["Button_up"].onTap([this] { raise(); });
        nodes["Button_tips"].onTap([] { g_openRule(86 /*卡片培养*/); });
        for (Node* panel : {&viewPanel, &growthPanel})
            addReddot((*panel)["Button_up"], [id = hero->id] { return HeroCache->checkTotemLeveUp(id); },
                      {.dx = -6, .dy = -6});
        on([this](const MSG_TOTEM_LEVEL_RESP& answer) { raised(answer.totem, false); });
        on([this](const MSG_TOTEM_GRADE_RESP& answer) { raised(answer.totem, true); });
        on([this](const MSG_TOTEM_RESOLVE_RESP& answer) { changed(answer.totem); });
        drawUI();
    }

    void showGrowth(bool shown) {
        growing = shown && !cardStep(card).top;
        drawUI();
    }

    void changed(const TotemCard& now) {
        if (now.configid == card.configid) card = now;
        showGrowth(true);
    }

    void raised(const TotemCard& now, bool byGrade) {
        nodes["Image_ji"].setVisible(!byGrade);
        nodes["Image_jie"].setVisible(byGrade);
        play("up_action");
        changed(now);
    }

    void drawUI() override {
        const GrowthStep step = cardStep(card);
        const bool comparing = growing && mustGradeUp(card);
        viewPanel.setVisible(!growing);
        growthPanel.setVisible(growing)["Button_change"].setVisible(card.lv > 1);
        for (Node* panel : {&viewPanel, &growthPanel})
            (*panel)["Text_1"].setText(g_getStrById(step.top            ? 254  /*已满级*/
                                                    : mustGradeUp(card) ? 3110 /*进阶*/
                                                                        : 132 /*升级*/));
        nodes["Image_max"].setVisible(step.top);
        nodes["Panel_head_1"].setVisible(!comparing);
        nodes["Panel_head_2"].setVisible(comparing);
        drawFace("Panel_card", "Image_circle", "Text_card_name", "Text_card_qua", 0);
        drawFace("Panel_card_1", "Image_circle_1", "Text_name_1", "Text_data_1", 0);
        drawFace("Panel_card_2", "Image_circle_2", "Text_name_2", "Text_data_2", comparing);
        nodes["Text_card_level"].setText(levelText(card.lv));
        drawCost(nodes["Panel_use"], step.cost);
        drawValues();
        drawGrades();
        showReddot();
    }

    void drawFace(const char* holder, const char* ring, const char* name, const char* quality, int64_t gradesAhead) {
        const auto type = g_tab<TAB_Totem>(card.configid);
        const auto grade = cardGrade(card, gradesAhead);
        nodes[holder]["Image_1"].setPicture({"res/icon/UICard/card_", type->Icon, ".png"});
        nodes[ring].setPicture({"ui_cardraise_", grade->Quality, ".png"});
        nodes[name].setText(type->s_Name);
        nodes[quality].setText(grade->s_QualityName).setColor(g_getColor(grade->Quality + 1));
    }

    static Words valueLine(int64_t id, int64_t value) {
        return captioned(g_tab<TAB_Attribute>(id)->s_Describe, attributeText(id, value, true));
    }

    void drawValues() {
        const List coming = mustGradeUp(card) ? cardGrade(card, 1)->u_Attitude : cardLevel(card, 1)->u_Attitude;
        const List gains = growing ? coming : List();
        nodes["ListView_now_data"].fill(cardAttributes(card), [gains](Node& cell, const Attribute& one, int index) {
            const List gain = gains[size_t(index)];
            const int64_t icon = g_tab<TAB_Attribute>(one.id)->Icon;
            cell["Image_attribute"].setPicture({"res/icon/UIAttribute/attribute_", icon, ".png"});
            cell["Text_data_head"].setText(valueLine(one.id, one.value));
            cell["Panel_att_up"].setVisible(gain.size() > 1);
            cell["Text_data_head_0"].setText(valueLine(gain[0], gain[1]));
        });
    }

    void drawGrades() {
        constexpr Color REACHED{0x75, 0x5D, 0x41}, COMING{0xE1, 0x84, 0x2A}, LATER{0xC8, 0xBD, 0x82};
        nodes["ListView_rules"].fill(
            cardGrades(card.configid), [=, this](Node& cell, const TAB_TotemGrade* grade, int index) {
                const bool reached = index < card.grade, coming = mustGradeUp(card) && index == card.grade;
                cell["Text_grade"].setText(grade->s_QualityName).setColor(g_getColor(grade->Quality + 1));
                cell["Text_rule"].setText(grade->s_AttDes).setColor(reached ? REACHED : coming ? COMING : LATER);
                cell["Text_rule"].setOpacity(reached || coming ? 1 : .55f);
                cell["Image_rule_1"].setVisible(reached || coming);
                for (const char* name : {"Image_will_1", "Image_light"}) cell[name].setVisible(coming);
            });
    }

    void raise() {
        if (const Cost cost = cardStep(card).cost; !holds(cost)) return tellShort(Short::Offer, cost);
        if (mustGradeUp(card))
            submit(MSG_TOTEM_GRADE_REQ{.configid = card.configid});
        else
            submit(MSG_TOTEM_LEVEL_REQ{.configid = card.configid});
    }

    void takeOff() {
        submit(MSG_TOTEM_DETTACH_REQ{.configid = card.configid, .heroid = hero->id}, [this] { close(); });
    }

    void changeCard() {
        g_openDlgWithName("UICardSelect", DlgManager::_ui, {{"heroData", hero}});
        close();
    }

    void openReset() {
        g_openDlgWithName("UICardRaiseSell", DlgManager::_window, {{"data", std::make_shared<TotemCard>(card)}});
    }
};
}  // namespace
SAMPLE(UICardRaise, {{"heroData", sampleHero()}, {"data", {{"configid", 1701101}, {"lv", 30}, {"grade", 3}}}})
SCREEN(UICardRaise)
