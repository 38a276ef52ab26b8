#include "frame/frame.h"
#include "kit/rich_text.h"
#include "tables/lineup.h"

// Tips for the line-up: what a reinforcement brings to the field.
class UITipsHelp : public UIBase {
    void onInit() override {
        const auto tips = g_tabSrc<TAB_SupportAtt>([](const TAB_SupportAtt& row) { return hasText(row.s_BuffDes); });
        nodes["ListView_1"].fill(tips, [](Node& cell, const TAB_SupportAtt* tip) {
            setRich(cell["Text_item_num_have"], Words{"#C(#CBB799)", tip->s_BuffDes}.text);
        });
    }
};
SCREEN(UITipsHelp)
