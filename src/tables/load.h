#pragma once
#include <string>
#include <string_view>
#include <vector>

// The rule tables are read when the player enters the game and again after every restart from the logo. Loading adds
// and replaces rows and never removes one; rows that someone holds stay as they are. Faults of the modules are
// reported.
void initLocalDatasTab();
void loadTabToKeyTab(std::string_view name);  // one table alone, before the others: "TAB_Update" or "Update"

// The tables from other folders; of a module that several of them have the first one counts. Gives the faults, one
// text each: "src/data/TAB_Item_1:215:48: 33 cells, 34 columns".
std::vector<std::string> loadTables(const std::vector<std::string>& folders, std::string_view table = "");
std::vector<std::string> missingTables(const std::vector<std::string>& folders);  // a text for each without a module
std::vector<std::string_view> tableNames();                                       // all that the client has
std::vector<std::string> tableFolders();  // the client's own: that of updates, then the installed one
// For reports: a row that holds this name, "src/data/TAB_Source_1:14"; "" where none does. Of several modules the last
// one counts.
std::string rowNaming(std::string_view name, std::string_view table = "");

// For another thread, while the window opens and nobody looks at a table: the first loading then finds its work done.
// That one reports the faults, and a table whose modules have changed in between keeps nothing of the old ones.
void readTablesAhead(const std::vector<std::string>& folders);
