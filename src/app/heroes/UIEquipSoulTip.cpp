#include "app/heroes/UIEquipSoul.h"
#include "frame/frame.h"
#include "kit/hero_widgets.h"

namespace {
// Lists how a soul's levels improve its skill. `data` holds the ids of the skill's rows, `lv` is the soul's level.
class UIEquipSoulTip : public UIBase {
    static constexpr int64_t WITHOUT_SOUL = 3;  // skill levels that need no soul
    const int64_t soulLevel = _args["lv"].toInt();

    void onInit() override {
        std::vector<const TAB_Skill*> rows;
        for (const Value& id : _args["data"].items())
            if (const auto row = g_tab<TAB_Skill>(id.toInt()); row->Level > WITHOUT_SOUL) rows.push_back(&*row);
        nodes["ListView_skill"].fill(rows, [this](Node& cell, const TAB_Skill* row) {
            drawSkillRow(cell, row->id);
            cell["Text_skill_lv"].setText(g_getStrById(1319 /*魂%s级*/, {row->Level - WITHOUT_SOUL}));
            cell["Image_select"].setVisible(row->Level - WITHOUT_SOUL == soulLevel);
        });
    }
};

Value sampleRows() {
    std::vector<Value> ids;
    for (const TAB_Skill* row : Soul(*sampleSoulHero(), 1).skillRows()) ids.emplace_back(row->id);
    return Value::list(ids);
}
}  // namespace
SAMPLE(UIEquipSoulTip, {{"data", sampleRows()}, {"lv", 2}})
SCREEN(UIEquipSoulTip)
