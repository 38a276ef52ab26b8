#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/cards.h"
#include "kit/detail_popup.h"

// The details of a card at a level and a grade. Opened with `data` {configid, lv, grade}.
class UITipsCard : public DetailPopup {
    const totem::Totem card = cardOf(_args["data"]);

    void onInit() override {
        const auto row = g_tab<TAB_Totem>(card.configid);
        const auto grades = cardGrades(card.configid);
        const bool known = card.grade >= 1 && size_t(card.grade) <= grades.size();
        showIcon(nodes["Panel_item"], cardIcon(card));
        drawGlow(cardQuality(card));
        nodes["Text_card_name"].setText(row->s_Name);
        nodes["Text_show_1"].setText(g_tab<TAB_Item>(row->Icon)->s_TypeDesc);
        nodes["Text_show_2"].setText(known ? grades[size_t(card.grade) - 1]->s_QualityName : "");
        nodes["Text_show_3"].setText(levelText(card.lv));
        drawAttributes(nodes["ListView_basic"], cardAttributes(card), true);
        nodes["ListView_suits"].fill(grades, [this](Node& cell, const TAB_TotemGrade* grade, int index) {
            const bool reached = index < card.grade;
            cell["Image_light"].setVisible(reached);
            cell["Text_grade"].setText(grade->s_QualityName);
            cell["Text_suits_name"].setText(grade->s_AttDes).setOpacity(reached ? 1 : .55f);
            cell["Text_suits_name"].setColor(reached ? Color{0x75, 0x5D, 0x41} : Color{0x89, 0x83, 0x62});
        });
    }
};
SAMPLE(UITipsCard, {{"data", {{"configid", 1701101}, {"lv", 24}, {"grade", 3}}}})
SCREEN(UITipsCard)
