#pragma once
#include <cstdint>

// How many results have been opened so far, also where one more reward joined those that are shown. An answer whose
// reward nobody has shown is known by it.
extern int64_t resultsOpened;
