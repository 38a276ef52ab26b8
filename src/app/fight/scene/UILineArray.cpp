#include "cache/player.h"
#include "frame/frame.h"
#include "kit/follow.h"
#include "kit/line_scene.h"
#include "tables/lineup.h"

// Picks the formation of the line-up that a scene edits. `parentUI` is the scene's fight type, `formationid` the
// formation in use.
class UILineArray : public UIBase {
    const int64_t sceneType = _args["parentUI"].toInt(), inUse = _args["formationid"].toInt(1);
    int64_t formationid = inUse;

    void onInit() override {
        nodes["Button_Sure"].onTap([this] { saveFormation(); });
        followGates(_root, [this] { drawUI(); });
    }

    void drawUI() override {
        const auto formations = g_tabSrc<TAB_Arrangment>([](const TAB_Arrangment&) { return true; });
        nodes["ListView_array"].fill(formations, [this](Node& cell, const TAB_Arrangment* formation) {
            cell["Image_array_show"].setPicture({"ui_linearray_", int64_t(formation->u_IconShow[0]), ".png"});
            cell["Image_array_bg"].setPicture({"ui_linearray_", int64_t(formation->u_IconShow[1]), ".png"});
            cell["Text_line_name"].setText(formation->s_Name);
            cell["Image_lock"].setVisible(g_player.lv < formation->NeedLv);
            cell["Text_lock"].setText({formation->NeedLv, g_getStrById(53 /*级*/), g_getStrById(265 /*开启*/)});
            cell["Image_select"].setVisible(formation->id == formationid);
            cell["Image_now_select"].setVisible(formation->id == inUse);
            cell.onTap([this, formation] { selectLine(*formation); });
        });
    }

    void selectLine(const TAB_Arrangment& formation) {
        if (g_player.lv < formation.NeedLv) return g_showTipsById(7 /*%s级开启*/, {formation.NeedLv});
        formationid = formation.id;
        drawUI();
    }

    void saveFormation() {
        if (LineScene* scene = findLineScene(sceneType)) scene->chanegFormation(formationid);
        close();
    }
};
SCREEN(UILineArray)
KIND(UILineArray, OfScene)
