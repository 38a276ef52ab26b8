#pragma once
#include <string>
#include <string_view>
#include <vector>

// Paths on the device of all files with this ending (".xml") in a folder ("res/theme"), sorted by name. As with
// g_getdecode, an update's file replaces the installed one.
std::vector<std::string> filesIn(std::string_view folder, std::string_view ending);
