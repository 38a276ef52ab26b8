#include "app/workshop/UIRuneRecast.h"
#include "frame/frame.h"
#include "tables/equip.h"

namespace {
// Chooses the skill of the next recast. Opened with the id of a row of TAB_RuneRecast.
class UIRuneSkillSelect : public UIBase {
    static constexpr int64_t ANY_SKILL = 4;
    const List offered = g_tab<TAB_RuneRecast>(_args.toInt())->u_Chose1;

    void onInit() override {
        const std::vector<int64_t> skills(offered.begin(), offered.end());
        nodes["ListView_skill"].fill(skills, [this](Node& row, int64_t skillId, int index) {
            drawRuneSkill(row, skillId);
            row["Button_Sure"].onTap([this, index] { choose(index + 1); });
        });
        nodes["Panel_any_skill"]["Button_Sure"].onTap([this] { choose(ANY_SKILL); });
    }

    void choose(int64_t choice) {
        close();
        if (auto* recast = g_manager->find<RuneRecast>("UIRuneRecast")) recast->upData(choice);
    }
};
}  // namespace
SAMPLE(UIRuneSkillSelect, 4)
SCREEN(UIRuneSkillSelect)
