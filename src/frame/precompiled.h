#pragma once
// Compiled once for all screens, shared pieces and state modules. Sources still include what they use.
#include <algorithm>
#include <array>
#include <cmath>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <numeric>
#include <optional>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "frame/frame.h"
#include "proto/battle.h"
#include "proto/hero.h"
#include "proto/item.h"
#include "proto/player.h"
#include "tables/lineup.h"
