#pragma once
#include <string>
#include <string_view>
#include <vector>

// Where the files of a folder ("res/theme") with this ending (".xml") are stored, sorted by their names. As with
// g_getdecode, an update's file stands in place of the installed one.
std::vector<std::string> filesIn(std::string_view folder, std::string_view ending);
