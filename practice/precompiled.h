#pragma once
// Compiled once for all rules of the practice game. Sources still include what they use.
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
#include <utility>
#include <vector>

#include "practice/rules.h"
#include "practice/world.h"
