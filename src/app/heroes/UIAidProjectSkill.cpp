#include <map>

#include "cache/aid.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"

namespace {
// Chooses one of three skills for each crown that `heroData` has reached.
class UIAidProjectSkill : public UIBase {
    using Request = hero::MSG_HERO_AID_SLEECT_SKILL_REQ;
    const HeroPtr hero = _args["heroData"].to<hero::Hero>();
    const AidChain chain{*hero};
    std::vector<const TAB_AidProject*> rows;
    std::map<int64_t, int64_t> marked;  // by step, the skill's place from 1
    int64_t explained = 0;              // the skill that was marked last

    int64_t saved(int64_t step) const { return inSlot(hero->aid_skill_index, step); }

    bool changed() const {
        return std::any_of(marked.begin(), marked.end(),
                           [this](const auto& one) { return one.second != saved(one.first); });
    }

    void onInit() override {
        for (const TAB_AidProject* crown : chain.crowns)
            if (chain.reached(*crown)) rows.push_back(crown);
        for (const TAB_AidProject* row : rows)
            if (saved(row->StarId)) mark(*row, saved(row->StarId));
        if (marked.empty())
            for (const TAB_AidProject* row : rows) mark(*row, 1);
        nodes["Text_tips"].setVisible(rows.size() < 3).onTap([this] {
            close();
            g_openDlgWithName("UIAidProject", DlgManager::_ui, {{"heroData", hero}});
        });
        nodes["Button_save"].onTap([this] { save(); });
        drawUI();
    }

    void mark(const TAB_AidProject& row, int64_t place) {
        marked[row.StarId] = place;
        explained = row.u_Skill[size_t(place) - 1];
    }

    void drawUI() override {
        nodes["ListView_skills"].fill(rows, [this](Node& cell, const TAB_AidProject* row) {
            cell["Text_level"].setText(g_getStrById(3298 /*援助+%s*/, {row->Round}));
            for (int64_t place = 1; place <= 3; place++) drawSkill(cell[{"Panel_skill_", place}], *row, place);
        });
        drawSkillRow(nodes["Panel_skill"].setVisible(explained), explained);
        nodes["Button_save"].setGrey(!changed());
    }

    void drawSkill(Node& slot, const TAB_AidProject& row, int64_t place) {
        const auto known = marked.find(row.StarId);
        drawSkillRow(slot, row.u_Skill[size_t(place) - 1]);
        slot["Image_choose"].setVisible(known != marked.end() && known->second == place);
        slot["Image_saved"].setVisible(saved(row.StarId) == place);
        slot["Panel_skill_effect"].clear();
        if (saved(row.StarId) == place) loopEffect(slot["Panel_skill_effect"], CLAIM_GLOW).setScale(.5f);
        slot.onTap([this, &row, place] {
            mark(row, place);
            drawUI();
        });
    }

    void save() {
        if (isPending<Request>()) return;
        const auto answered = [this] {
            if (changed() || isPending<Request>()) return drawUI();
            g_showTipsById(3322 /*援助计划已保存*/);
            close();
        };
        for (const auto& [step, place] : marked)
            if (place != saved(step))
                submit(Request{.hero_id = hero->id, .star_id = step, .skill_index = place}, answered);
    }
};
}  // namespace
SAMPLE(UIAidProjectSkill, {{"heroData", sampleHero([](hero::Hero& hero) {
                                hero.starid = 10;
                                hero.aid_skill_index = {0, 0, 0, 0, 2};
                            })}})
SCREEN(UIAidProjectSkill)
