#pragma once
#include <set>
#include <string>

// For whoever runs a game: reads all files of the installation, with its updates and in both editions, as the game
// does. What is wrong is reported with its file and line; all of that is given. `packages`: a folder with a VERSION.zip
// for each update that is not out yet; these are read in place of the installed ones.
std::set<std::string> checkInstallation(const std::string& packages = "");

// What the loaded tables name and lack, by the rules in tables/rules/:
//     src/data/TAB_Item_1:215: TAB_Item[8002]: UseID: TAB_Source has no row 77
void checkTables();
