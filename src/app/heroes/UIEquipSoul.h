#pragma once
#include "cache/materials.h"
#include "cache/souls.h"
#include "platform/widgets/node.h"

// UIEquipSoul as its picker sees it.
struct SoulForge {
    virtual ~SoulForge() = default;
    virtual void choseLockHero(const Picked&) = 0;  // what opening the chosen soul is to consume
};

std::unique_ptr<Node> soulIcon(const Soul&);  // the worn piece with the soul's badge; null for an empty slot
HeroPtr sampleSoulHero();                     // for SAMPLE: one with souls in every state
