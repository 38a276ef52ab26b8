#include "frame/frame.h"
#include "kit/icon.h"
#include "tables/common.h"

// The offline mode's panel for what was earned while the player was away. It gives nothing, and nothing opens it.
class UIOffLine : public UIBase {
    void onInit() override {
        nodes["Panel_item"].show(itemIcon(GOLD));
        nodes["Text_num"].setText(888);
        nodes["Button_Watch"].onTap([this] { close(); });
    }
};
SCREEN(UIOffLine)
