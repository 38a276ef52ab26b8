#pragma once
#include "kit/attributes.h"
#include "proto/hero.h"

// What the sheet of a hero shows, be it the player's, another player's or one from the tables.
struct SkillView {
    int64_t group = 0, level = 1;  // group 0: the slot is not used
    bool unlocked = true;
};
struct HeroView {
    int64_t configid = 0, star = 0, skinid = 0;
    int64_t lv = 0;              // 0: not shown
    int64_t lit = 0, steps = 0;  // lights for break-throughs, and their places; of a hero from the tables all are lit
    int64_t power = 0;
    Attributes attributes;
    std::vector<SkillView> skills;
};
HeroView heroView(const hero::Hero&);
// From the tables, at the highest level of that star; star 0 is the one that it starts with.
HeroView heroView(int64_t configid, int64_t star = 0);
std::vector<SkillView> skillsAtHeroLevel(int64_t configid, int64_t heroLevel);

// Fills those of these that the layout has (res/ccs/UIHeroMessage.xml has all): "Panel_102" (the icon),
// "Text_hero_name", "Text_aptitude_num", "Image_culture_attribute", "Text_culture_power", "Image_step_1" to 6,
// "Panel_att_2" to 5 and "Image_skill_bg_1" to 4.
void drawHero(Node& sheet, const HeroView&);
// A skill of a group in a slot. A tap explains it, as one that the hero has or has yet to reach.
void showSkill(Node& slot, int64_t group, int64_t level, bool unlocked = true);
// The places for break-throughs that a hero's star gives, the lights `prefix` 1 to 6; `lit` of them are taken.
void drawPips(Node& around, const char* prefix, int64_t places, int64_t lit);

void previewHero(int64_t configid, int64_t star = 0);                // a hero from the tables, above all popups
void previewStarUp(int64_t configid, int64_t star, int64_t skinid);  // what a star-up from that star gives

// The camp's stage, 720 x 1280 at the foot of the screen. On a wider or taller one it grows around the hero's feet.
void drawHeroStage(Node& ground, int64_t camp);
