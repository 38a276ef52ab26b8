#pragma once
#include "kit/attributes.h"
#include "proto/hero.h"

// The values on a hero's sheet. The hero may be the player's, another player's or one from the tables.
struct SkillView {
    int64_t group = 0, level = 1;  // group 0: the slot is not used
    bool unlocked = true;
};

struct HeroView {
    int64_t configid = 0, star = 0, skinid = 0;
    int64_t lv = 0;              // 0: not shown
    int64_t lit = 0, steps = 0;  // break-throughs done, and possible; the same for a hero from the tables
    int64_t power = 0;
    Attributes attributes;
    std::vector<SkillView> skills;
};

HeroView heroView(const hero::Hero&);
// From the tables, at the highest level of this star. Star 0 stands for the star with which the hero starts.
HeroView heroView(int64_t configid, int64_t star = 0);
std::vector<SkillView> skillsAtHeroLevel(int64_t configid, int64_t heroLevel);

// Fills these widgets, as far as the layout has them (res/ccs/UIHeroMessage.xml has all): "Panel_102" (the icon),
// "Text_hero_name", "Text_aptitude_num", "Image_culture_attribute", "Text_culture_power", "Image_step_1" to 6,
// "Panel_att_2" to 5 and "Image_skill_bg_1" to 4.
void drawHero(Node& sheet, const HeroView&);
// Shows a skill in a slot. A tap explains the skill, and also what raises it next, or what unlocks it.
void showSkill(Node& slot, int64_t group, int64_t level, bool unlocked = true);
// Shows a hero's break-throughs as lights, the widgets `prefix` 1 to 6. `places` of them are visible, and `lit` are on.
void drawPips(Node& around, const char* prefix, int64_t places, int64_t lit);

void previewHero(int64_t configid, int64_t star = 0);                // shows a hero from the tables, above all popups
void previewStarUp(int64_t configid, int64_t star, int64_t skinid);  // shows what the next star gives

// Shows the camp's background behind a hero. It is made for 720 x 1280. On a larger screen it grows around the hero's
// feet.
void drawHeroStage(Node& ground, int64_t camp);
