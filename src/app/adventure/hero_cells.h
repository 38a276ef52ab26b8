#pragma once
#include "cache/owned.h"
#include "kit/icon.h"

void openHeroDetails(const HeroPtr&);
void lookAtHero(const HeroPtr&);  // like openHeroDetails, but does nothing in review mode

// The heroes of the invasion, with the health that they carry.
int64_t healthOf(const hero::Hero&);
bool isWounded(const hero::Hero&);  // the fallen too
// Draws a hero and his health into "Panel_myhero_item" and "LoadingBar_blood", and marks hired and fallen heroes.
void drawWounded(Node& cell, const hero::Hero&, int64_t health, int64_t full, IconOf = {});
void drawInvader(Node& cell, const hero::Hero&, IconOf = {});
void drawInvaders(Node& list, std::vector<HeroPtr>, void (*tap)(const HeroPtr&) = nullptr);
std::vector<HeroPtr> invadersByStar();
