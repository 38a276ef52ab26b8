#include "cache/SacristyCache.h"
#include "frame/frame.h"
#include "kit/hallow_widgets.h"

namespace {
// All that the hallow of the camp `race` gives at each advance level.
class UIMyHeroSacristyTips : public UIBase {
    const int64_t camp = _args["race"].toInt();

    void onInit() override {
        std::map<int64_t, std::vector<List>> groups;
        for (const TAB_HallowsAdv& row : g_tabSrc<TAB_HallowsAdv>())
            if (row.Race == camp && row.IsShow && !row.u_Attribute.pairs().empty())
                groups[row.IsShow].push_back(row.u_Attribute);
        std::vector<std::pair<int64_t, Bonuses>> levels;
        Bonuses sum;
        for (const auto& [level, steps] : groups) {
            for (const List& step : steps) merge(sum, step);
            levels.emplace_back(level, sum);
        }
        nodes["ListView_levels"].fill(std::move(levels), [this](Node& cell, const std::pair<int64_t, Bonuses>& level) {
            cell["Text_title"].setText(
                {g_tab<TAB_HallowsRule>(camp)->s_Name, g_getStrById(2061 /*·进阶*/), level.first});
            cell["Image_selected"].setVisible(level.first == SacristyCache->of(camp).advlv);
            drawBonuses(cell["ListView_att"], level.second);
        });
    }
};
}  // namespace
SAMPLE(UIMyHeroSacristyTips, {{"race", 1}})
SCREEN(UIMyHeroSacristyTips)
