#pragma once
#include "cache/attempts.h"
#include "tables/island.h"
#include "tables/player.h"

// The attempts that all five chaos realms share. The VIP level gives them, and the privilege pack more.

int64_t packBonus(Privilege);
int64_t chaosAllowance(Privilege, int64_t vip, bool hasPack);
int64_t chaosAllowance(Privilege);  // the player's
Attempts chaosAttempts();

bool isRealmOpen(const TAB_ChaosType&, int64_t time);
std::vector<const TAB_ChaosLevel*> floorsOfRealm(int64_t race);
