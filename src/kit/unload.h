#pragma once
#include <vector>

#include "frame/dlg_manager.h"

// Heroes that are about to be used up, exchanged or sent elsewhere.
struct Leaving {
    std::vector<int64_t> heroids;
    bool allline = false;   // of all line-ups; else of those that others can attack
    bool resonance = true;  // and of the resonance tower, unless it is the tower that asks
};
bool GcheckSureAgain(const Leaving&);  // one of them stands somewhere

// Runs `callfun`; where one of them stands somewhere, only once the player has agreed and they have left.
void g_unloadHeroes(const Leaving&, Fn callfun, DlgManager::Layer = DlgManager::_border);
