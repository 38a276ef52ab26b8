#pragma once
#include "cache/attempts.h"
#include "tables/island.h"
#include "tables/player.h"

// The attempts for all five chaos realms together. Their number depends on the VIP level; the privilege pack adds more.

int64_t packBonus(Privilege);
int64_t chaosAllowance(Privilege, int64_t vip, bool hasPack);
int64_t chaosAllowance(Privilege);  // for the player
Attempts chaosAttempts();

bool isRealmOpen(const TAB_ChaosType&, int64_t time);
std::vector<const TAB_ChaosLevel*> floorsOfRealm(int64_t race);
