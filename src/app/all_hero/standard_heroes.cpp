// The heroes that the all-hero arena lends to everybody.
#include "app/all_hero/all_hero.h"
#include "cache/roster.h"
#include "kit/camp_strip.h"
#include "kit/hero_view.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "kit/skill_icon.h"
#include "kit/tabs.h"
#include "tables/attribute.h"
#include "tables/skill.h"

using namespace competition;

// The standard heroes of the player's tier, by camp.
class UIAllHeroList : public UIBase {
    Tabs tabs{nodes, [this](int64_t camp) { drawList(camp); }};

    void onInit() override {
        on([](const MSG_COMPETITION_HERO_RESP&) { g_openDlgWithName("UIAllHeroMessage", DlgManager::_border); });
        for (int64_t camp = 1; camp < ALL_CAMPS; camp++) tabs.button(camp)["Image_camp"].setPicture(campMark(camp));
        tabs.select(ALL_CAMPS);
    }

    void drawList(int64_t camp) {
        auto rows = g_tabSrc<TAB_NationalHero>([camp, tier = CompetitionCache->getMyRank()](auto& row) {
            return row.Rank == tier && (camp == ALL_CAMPS || g_tab<TAB_Item>(row.Heroid)->HeroRace == camp);
        });
        std::reverse(rows.begin(), rows.end());
        nodes["ListView_commodity"].fill(rows, [](Node& cell, const TAB_NationalHero* row) {
            showStandardHero(cell, {.configid = row->Heroid, .lv = row->HeroLv, .star = row->HeroStar});
            cell.onTap(
                [row] { send(MSG_COMPETITION_HERO_REQ{.heroid = row->Heroid, .score = CompetitionCache->score}); });
        });
    }
};
SCREEN(UIAllHeroList)

// The details of the standard hero that the server sent last.
class UIAllHeroMessage : public UIBase {
    const hero::Hero hero = CompetitionCache->lookHeroData;

    void onInit() override {
        const HeroView view = heroView(hero);
        drawHero(nodes, view);
        drawInnateSkills(view.skills);
        nodes["Text_296"].setVisible(hero.learn_skill.empty());
        nodes["ListView_gifskill"].setVisible(!hero.learn_skill.empty()).fill(hero.learn_skill, drawLearnedSkill);
        drawSpecials(view.attributes);
    }

    void drawInnateSkills(std::vector<SkillView> skills) {
        const auto unused = [](const SkillView& skill) { return !skill.group; };
        skills.erase(std::remove_if(skills.begin(), skills.end(), unused), skills.end());
        nodes["ListView_skill"].fill(skills, [](Node& cell, const SkillView& skill) {
            showSkill(cell.setGrey(!skill.unlocked), skill.group, skill.level, skill.unlocked);
        });
    }

    static void drawLearnedSkill(Node& cell, int64_t id) {
        auto icon = skillIcon(id);
        if (const auto skill = g_tab<TAB_Skill>(id)) {
            (*icon)["Text_lv"].setText(skill->Level);
            icon->onTap([skill] { openSkill(skill->id, skill->Level); });
        } else {
            (*icon)["Image_bg"].setPicture("quality_bg_0.png");
        }
        showIcon(cell, std::move(icon));
    }

    void drawSpecials(Attributes attributes) {
        const auto isMain = [](const Attribute& one) { return isBaseValue(one.id); };
        attributes.erase(std::remove_if(attributes.begin(), attributes.end(), isMain), attributes.end());
        drawAttributes(nodes["ListView_special"], attributes, true);
    }
};
SCREEN(UIAllHeroMessage)
