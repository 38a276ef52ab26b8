#pragma once
#include "cache/HeroCache.h"
#include "kit/cost.h"

// What the screens of a hero's growth show in the same way.

// A skill of a group in a slot. A tap explains it, as one that the hero has or has yet to reach.
void showSkill(Node& slot, int64_t group, int64_t level, bool unlocked = true);
void drawSkillRow(Node& panel, int64_t skillId);  // into the roles "icon", "name" and "about"
void drawPrice(Node& panel, const Cost&);         // drawCost, green where enough is held
// The places for break-throughs that a hero's star gives, the lights `prefix` 1 to 6; `lit` of them are taken.
void drawPips(Node& around, const char* prefix, int64_t places, int64_t lit);
void standHero(Node& holder, int64_t configid, int64_t star, int64_t skinid, float scale);
void playHeroSound(int64_t configid, int64_t star);
void announceSkill(int64_t skillId);  // UISkillActivate

// For SAMPLE: the player's strongest hero, and a copy of it that is further on.
HeroPtr sampleHero();
HeroPtr sampleHero(void (*change)(hero::Hero&));
