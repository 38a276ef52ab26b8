#include "app/treasures/lucky_draw.h"
#include "kit/rich_text.h"

// What the player and the whole server have drawn lately.
class UIITreasureRecord : public UIBase {
    void onInit() override {
        nodes["Text_title"].setText(g_getStrById(963 /*我的记录*/));
        nodes["Text_title_1"].setText(g_getStrById(2763 /*全服记录*/));
        drawLog(nodes["ListView_personal"], TreasureCache->luckdraw.mylog, OWN_PRIZE_LINE);
        drawLog(nodes["ListView_all"], TreasureCache->luckdraw.slog, 2770 /*%s获得了%s*/);
    }

    static void drawLog(Node& list, const std::vector<treasure::DrawLog>& log, TextId pattern) {
        list.fill(log, [pattern](Node& row, const treasure::DrawLog& record) {
            setRich(row["Text_explain"], prizeLine(pattern, record));
        });
    }
};
SCREEN(UIITreasureRecord)
