#pragma once
#include <string>
#include <vector>

// For operators: reads all files of the installation as the game does, with its updates and in both editions. Returns
// the mistakes, sorted by file and line. `variant` must be in res/config.json. `packages` is a folder with a
// VERSION.zip for each unpublished update; these are read instead of the installed updates.
std::vector<std::string> checkInstallation(const std::string& variant, const std::string& packages = "");

// Reports references to rows that the loaded tables don't have, by the rules in tables/rules/. For example:
//     src/data/TAB_Item_1:215: TAB_Item[8002]: UseID: TAB_Source has no row 77
void checkTables();
