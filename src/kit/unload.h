#pragma once
#include <vector>

#include "frame/dlg_manager.h"

// Heroes that are about to be used up, exchanged or sent elsewhere.
struct Leaving {
    std::vector<int64_t> heroids;
    bool allline = false;   // they leave all line-ups; else only the defending ones
    bool resonance = true;  // they leave the resonance tower too; false for the tower itself
};
bool GcheckSureAgain(const Leaving&);  // one of the heroes stands in a line-up or the tower

// Runs `callfun`; if a hero has such a place, only once the player has agreed and the hero has left it.
void g_unloadHeroes(const Leaving&, Fn callfun, DlgManager::Layer = DlgManager::_border);
