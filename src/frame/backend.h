#pragma once
#include <vector>

#include "frame/value.h"
#include "platform/words.h"

// Queries for the console and the payment backend (see config.h), and their answers.

struct QueryKey {
    const char* name;
    Words value;
};

std::string queryOf(const std::vector<QueryKey>&);                    // "?a=1&b=x%26y"
Value backendValue(std::string body);                                 // reads JSON, also with needless backslashes
Value backendValue(const std::string& url, const std::string& body);  // the same, and reports what isn't JSON
// Returns one field of a text with commas between the fields. `index` counts from 0. "" if the text has fewer fields.
std::string commaField(std::string_view text, size_t index);
