#pragma once
#include <string_view>

size_t brokenLetter(std::string_view text);  // where it stops being UTF-8; npos when all of it is
