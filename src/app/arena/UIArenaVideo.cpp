#include "cache/ArenaCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/dates.h"
#include "kit/reports.h"

// The player's attacks and defences in the ranked arena.
class UIArenaVideo : public UIBase {
    void onInit() override {
        ArenaCache->sawRecords();
        submit(arena::MSG_ARENA_RANK_LOG_REQ{},
               [this] { drawReports(nodes, ArenaCache->ArenaLog, Left::Own, drawMarks); });
    }

    static void drawMarks(Node& row, const Report& report, int) {
        const bool defended = report.defendedBy(g_player.id);
        row["Text_result_time"].setText(momentText(report.time));
        row["Image_result_arrow"]
            .setVisible(report.attackerWon)
            .setPicture(defended ? "common_210.png" : "common_209.png");
        if (!marlo()) return;
        row["Image_4"].setPicture(defended ? "common_175.png" : "common_174.png");
        if (defended)
            row["Image_win_my"].setPicture(report.attackerWon ? "ui_arenavideo_4.png" : "ui_arenavideo_3.png");
    }
};
SCREEN(UIArenaVideo)
