#pragma once
#include <vector>

#include "frame/value.h"
#include "platform/words.h"

// How the console and the payment backend are asked, and how they answer.

struct QueryKey {
    const char* name;
    Words value;
};
std::string queryOf(const std::vector<QueryKey>&);  // "?a=1&b=x%26y"
Value backendValue(std::string body);               // JSON, also from a backend that escapes what needs none
Value backendValue(const std::string& url, const std::string& body);  // the same; what can't be read is told
// The fields of a text that has commas between them, from 0; "" where it has fewer.
std::string commaField(std::string_view text, size_t index);
