#pragma once
#include <string_view>

size_t brokenLetter(std::string_view text);  // position of the first invalid byte; npos if the text is valid UTF-8
