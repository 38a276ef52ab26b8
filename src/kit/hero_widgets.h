#pragma once
#include "cache/owned.h"
#include "kit/cost.h"
#include "kit/hero_view.h"

// Shared by the screens in which heroes are raised.

void drawSkillRow(Node& panel, int64_t skillId);  // into the roles "icon", "name" and "about"
void standHero(Node& holder, int64_t configid, int64_t star, int64_t skinid, float scale);
void playHeroSound(int64_t configid, int64_t star);
void announceSkill(int64_t skillId);  // UISkillActivate

// For SAMPLE: the player's strongest hero, or a changed copy of it.
HeroPtr sampleHero();
HeroPtr sampleHero(void (*change)(hero::Hero&));
