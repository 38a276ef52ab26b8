#pragma once
#include <cstdint>

// Types for ids of texts. `tools/format` looks for numbers that are used as one of these types (as a parameter, member,
// variable, list element or result) and writes the text behind them as a comment. It takes the names of the tables from
// the comments here, so keep their form.
using TextId = int64_t;   // of TAB_Describe
using RuleId = int64_t;   // of TAB_Rule
using LocalId = int64_t;  // of TAB_local, the texts of the login
