#pragma once
#include "cache/owned.h"
#include "kit/cost.h"
#include "kit/hero_view.h"

// What the screens of a hero's growth show in the same way.

void drawSkillRow(Node& panel, int64_t skillId);  // into the roles "icon", "name" and "about"
void standHero(Node& holder, int64_t configid, int64_t star, int64_t skinid, float scale);
void playHeroSound(int64_t configid, int64_t star);
void announceSkill(int64_t skillId);  // UISkillActivate

// For SAMPLE: the player's strongest hero, and a copy of it that is further on.
HeroPtr sampleHero();
HeroPtr sampleHero(void (*change)(hero::Hero&));
