#pragma once
#include <memory>

#include "proto/hero.h"
#include "proto/item.h"

// The records of what the player owns. HeroCache and ItemCache change them in place.
using HeroPtr = std::shared_ptr<hero::Hero>;
using ItemPtr = std::shared_ptr<item::Item>;
