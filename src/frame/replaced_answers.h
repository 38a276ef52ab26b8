#pragma once
#include <map>

#include "frame/value.h"

// What a test has put in the place of an ANSWER, by question.
extern std::map<std::string, std::function<Value(const Value& arguments)>, std::less<>> replacedAnswers;
