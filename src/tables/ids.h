#pragma once
#include <cstdint>

// Ids that stand for words. `tools/format` writes the words behind each number that is given for one of these: to a
// parameter, a member, a variable or a list, or as a function's result.
using TextId = int64_t;   // of TAB_Describe
using RuleId = int64_t;   // of TAB_Rule
using LocalId = int64_t;  // of TAB_local, the texts of the login
