#pragma once
#include <cstdint>

// Ids that stand for words.
using TextId = int64_t;   // of TAB_Describe
using RuleId = int64_t;   // of TAB_Rule
using LocalId = int64_t;  // of TAB_local, the texts of the login
