#pragma once
#include "cache/materials.h"
#include "cache/souls.h"
#include "platform/widgets/node.h"

// What UIEquilSoulSelect calls in UIEquipSoul.
struct SoulForge {
    virtual ~SoulForge() = default;
    virtual void choseLockHero(const Picked&) = 0;  // the hero or item to consume for the chosen soul
};

std::unique_ptr<Node> soulIcon(const Soul&);  // the worn piece with the soul's badge; null for an empty slot
HeroPtr sampleSoulHero();                     // for SAMPLE: a hero with souls in every state
