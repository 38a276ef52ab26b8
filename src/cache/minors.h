#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

// The age in years, by the birthday in an identity number of 15 or 18 characters. No value if the number is invalid.
std::optional<int64_t> ageOf(std::string_view idCard, int64_t now);
// Whether the player may not enter now. Minors and players without an identity number may play from 20 to 21 o'clock.
// On holidays minors may play all day. Where identities aren't checked, everybody may enter.
bool keptOutByMinorsRule();
