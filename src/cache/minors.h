#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

// In whole years, by the birthday in an identity number of 15 or 18 characters; nothing for what is none.
std::optional<int64_t> ageOf(std::string_view idCard, int64_t now);
// Whether the player may not enter now: minors, and whoever has no identity number on file, play from 20 to 21 o'clock;
// minors also on holidays. Only where identities are checked.
bool keptOutByMinorsRule();
