#include "kit/amount.h"
#include "kit/companion_widgets.h"
#include "kit/line_scene.h"

// Chooses the supporter of the line-up that is being edited. Opened with `lineroot`, the scene, and `heartenid`.
class UISupportLine : public UIBase {
    const int64_t lineroot = _args["lineroot"].toInt();
    int64_t heartenid = _args["heartenid"].toInt();

    void onInit() override { drawUI(); }

    void drawUI() override {
        nodes["ListView_show"].fill(listedCompanions(),
                                    [this](Node& row, const TAB_Hearten* one) { drawRow(row, one->id); });
    }

    void drawRow(Node& row, int64_t configid) {
        const bool owned = HeartenCache->owns(configid), chosen = configid == heartenid;
        const int64_t level = owned ? HeartenCache->hearten[configid].skilllv : 1;
        const TAB_Skill& skill = companionSkill(configid, level);
        row["Text_type"].setText({skill.s_Name, " ", levelText(level)});
        row["Text_skill_des_max"].setText(skill.s_Describe);
        row["Image_head"].setPicture(companionPicture("head_", configid)).setGrey(!owned);
        row["Text_max"].setVisible(!owned);
        row["Button_cancel_help"].setVisible(owned && chosen).onTap([this] { choose(0); });
        row["Button_date"].setVisible(owned && !chosen).onTap([this, configid] { choose(configid); });
    }

    void choose(int64_t configid) {
        heartenid = configid;
        if (LineScene* scene = findLineScene(lineroot)) scene->setTempLineupHearten(configid);
        if (configid)
            close();
        else
            drawUI();
    }
};
SCREEN(UISupportLine)
KIND(UISupportLine, OfScene)
SAMPLE(UISupportLine, {{"lineroot", 0}, {"heartenid", 0}})
