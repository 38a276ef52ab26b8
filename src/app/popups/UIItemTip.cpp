#include "frame/frame.h"
#include "kit/follow.h"
#include "kit/hang.h"
#include "kit/icon.h"
#include "platform/widgets/stage.h"

// What an item is, on a small board beside the widget that shows it; the next tap closes it. g_openItemTip opens it
// with `goodsId` and the widget's place on the stage: `x`, `y`, `width` and `height`.
class UIItemTip : public UIBase {
    const int64_t goodsId = _args["goodsId"].toInt();

    void onInit() override {
        const auto item = g_tab<TAB_Item>(goodsId);
        nodes["Panel_bag_item"].show(itemIcon(goodsId));
        nodes["Text_ItemName"].setText(item->s_Name).setColor(g_getColor(item->Quality + 1));
        showHeld(nodes["Text_HaveNum"], goodsId);
        nodes["Text_ItemDescribe"].setText(item->s_Describe);
        g_manager->stage->arrange();
        place(nodes["Image_bg"]);
    }

    // Places the board above the widget if there is room, else below; flush left, flush right or centred.
    void place(Node& board) {
        const float x = number("x"), y = number("y"), width = number("width"), height = number("height");
        const Size own = board.size(), screen = _root.size();
        const bool above = y + height + own.height + 50 < screen.height;
        hang(board, {screen.width - x - 20 > own.width ? x
                     : x + width - own.width - 20 > 0  ? x + width - own.width
                                                       : x + width / 2 - own.width / 2,
                     above ? y + height + 10 : y - own.height - 10});
    }

    float number(const char* name) const { return float(_args[name].toReal()); }
};
SAMPLE(UIItemTip, {{"goodsId", 1003}, {"x", 200}, {"y", 500}, {"width", 120}, {"height", 120}})
SCREEN(UIItemTip)
