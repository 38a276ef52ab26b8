#pragma once
#include <vector>

#include "frame/dlg_manager.h"

// Heroes that are about to be used up, exchanged or sent elsewhere.
struct Leaving {
    std::vector<int64_t> heroids;
    bool allline = false;   // they leave all line-ups; else only the defending ones
    bool resonance = true;  // they leave the resonance tower too; false for the tower itself
};

bool GcheckSureAgain(const Leaving&);  // true if one of them must leave a line-up or the tower

// Calls `callfun`. If one of the heroes must leave a line-up or the tower, the player is asked first, and the hero
// leaves it. To use up a hero call mayTake (kit/hero_picker.h), which also checks whether he is locked.
void g_unloadHeroes(const Leaving&, Fn callfun, DlgManager::Layer = DlgManager::_border);
