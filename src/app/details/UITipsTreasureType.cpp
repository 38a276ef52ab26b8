#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/hang.h"
#include "tables/attribute.h"
#include "tables/treasure.h"

// The values that washing a treasure can give. `att` is a list whose first entry lists rows of TAB_TreasureRandomAtt,
// `pos` {x, y} the place on the stage around which the popup stands.
class UITipsTreasureType : public UIBase {
    const Value ids = _args["att"][0];
    const Value pos = _args["pos"];

    void onInit() override {
        nodes["ListView_1"].fill(ids.items(), [](Node& cell, const Value& id) {
            const auto range = g_tab<TAB_TreasureRandomAtt>(id.toInt());
            const auto text = [&range](int64_t value) { return attributeText(range->AttType, value, true); };
            const std::string_view name = g_tab<TAB_Attribute>(range->AttType)->s_Describe;
            cell["Text_tre_data"].setText(captioned(name, {text(range->AttMin), "~", text(range->AttMax)}));
        });
        Node& board = nodes["Image_preview"];
        const Size own = board.wanted();
        hang(board, {float(pos["x"].toReal()) - own.width / 2, float(pos["y"].toReal()) - own.height / 2});
    }
};
SAMPLE(UITipsTreasureType, {{"att", Value::list({Value::list({1, 2, 3, 4, 5})})}, {"pos", {{"x", 600}, {"y", 700}}}})
SCREEN(UITipsTreasureType)
