#include <array>

#include "frame/frame.h"
#include "kit/hero_widgets.h"
#include "kit/popups.h"
#include "kit/skill_icon.h"
#include "kit/tabs.h"
#include "tables/skill.h"

namespace {
using MarkPictures = std::array<int, 4>;  // picture numbers for the marks 2 to 5
constexpr MarkPictures TYPE_MARKS{28, 29, 30, 31}, SPECIAL_MARKS{133, 131, 134, 132};

void drawMark(Node& image, int64_t mark, const MarkPictures& pictures) {
    if (image.setVisible(mark >= 2 && mark <= 5).visible())
        image.setPicture({"common_", pictures[size_t(mark - 2)], ".png"});
}

// The catalogue of the skills that books and runes give, by quality.
class UIMyHeroSkill : public UIBase {
    static constexpr int64_t QUALITIES[] = {1, 3, 4, 5};  // by tab
    Tabs tabs{nodes, [this](int64_t tab) { list(QUALITIES[tab - 1]); }};

    void onInit() override {
        nodes["Button_tips"].onTap([] { g_openRule(45 /*印记技能*/, DlgManager::_tips); });
        tabs.select(1);
    }

    void list(int64_t quality) {
        const auto listed = [=](const TAB_Skill& skill) {
            return skill.Quality == quality && skill.u_Rarity[0].size();
        };
        nodes["ListView_skill_show"].fill(g_tabSrc<TAB_Skill>(listed), [](Node& cell, const TAB_Skill* skill) {
            drawSkillRow(cell, skill->id);
            drawMark(cell["Image_type_skill"], skill->u_Rarity[0][0], TYPE_MARKS);
            drawMark(cell["Image_special_lv"], skill->u_Rarity[1][0], SPECIAL_MARKS);
            g_addShowSkillInfoTouch(cell, skill->id);
        });
        nodes["ListView_skill_show"].scrollTo(0);
    }
};
}  // namespace
SCREEN(UIMyHeroSkill)
