#pragma once
#include <string>
#include <vector>

// For whoever runs a game: reads all files of the installation, with its updates and in both editions, as the game
// does. Gives what is wrong, in the order of files and lines. `variant`: the one of res/config.json that is to be
// there. `packages`: a folder with a VERSION.zip for each update that is not out yet; these are read in place of the
// installed ones.
std::vector<std::string> checkInstallation(const std::string& variant, const std::string& packages = "");

// What the loaded tables name and lack, by the rules in tables/rules/:
//     src/data/TAB_Item_1:215: TAB_Item[8002]: UseID: TAB_Source has no row 77
void checkTables();
