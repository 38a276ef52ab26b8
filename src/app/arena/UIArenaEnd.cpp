#include "cache/ArenaCache.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/result.h"

// The end of a battle of the ranked arena, with what it has done to both scores.
class UIArenaEnd : public ResultScreen {
    void onInit() override {
        if (ArenaCache->other) end.fight_des = g_getStrById(179 /*%s*/, {g_getStrById(1002 /*本次挑战积分变化*/)});
        drawResult({});
        drawScores();
        nodes["Button_go"].setVisible(ArenaCache->other.has_value()).onTap([] {
            g_manager->leave(Leave::ForPlace, "UIArena");
            g_openDlgWithName("UIArena", DlgManager::_ui);
        });
    }

    void drawScores() {
        const ArenaState& arena = *ArenaCache;
        nodes["Panel_scores"].setVisible(arena.other.has_value());
        if (!arena.other) return;
        const int64_t gained = arena.playerScore - arena.playerLastScore, lost = arena.otherOldScore - arena.otherScore;
        drawSide(nodes["Panel_my"], ownCard(), arena.playerScore);
        drawSide(nodes["Panel_other"], *arena.other, arena.otherScore);
        drawChange(nodes["Panel_my"], gained, gained != 0, {92, 175, 25});
        drawChange(nodes["Panel_other"], -lost, gained != 0, {255, 94, 94});
        nodes["Panel_my"]["Image_grade_arrow"].setPicture(gained > 0 ? "common_209.png" : "common_210.png");
        nodes["Panel_other"]["Image_grade_arrow"].setPicture(lost < 0 ? "common_209.png" : "common_210.png");
    }

    static void drawChange(Node& side, int64_t points, bool changed, Color color) {
        side["Image_grade_arrow"].setVisible(changed);
        side["Text_grade_num"]
            .setText(changed ? changeText(points) : g_getStrById(1693 /*无变化*/))
            .setColor(changed ? color : Color{});
    }
};
SCREEN(UIArenaEnd)
KIND(UIArenaEnd, Result)
