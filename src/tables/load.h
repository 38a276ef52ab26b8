#pragma once
#include <string>
#include <string_view>
#include <vector>

// The rule tables are read when the player enters the game and again after every restart from the logo. Loading adds
// and replaces rows and never removes one; rows that someone holds stay as they are. Faults of the modules are
// reported.
void initLocalDatasTab();
void loadTabToKeyTab(std::string_view name);  // one table alone, before the others: "TAB_Update" or "Update"

// Loads the tables from these folders. If several folders have the same module, the first folder counts. Returns the
// mistakes, one text each: "src/data/TAB_Item_1:215:48: 33 cells, 34 columns".
std::vector<std::string> loadTables(const std::vector<std::string>& folders, std::string_view table = "");
// A message for each table without a module.
std::vector<std::string> missingTables(const std::vector<std::string>& folders);
std::vector<std::string_view> tableNames();  // all tables that the client knows
std::vector<std::string> tableFolders();     // the client's own: that of updates, then the installed one
// For reports: the place of a row that contains this name, such as "src/data/TAB_Source_1:14". "" if there is none. If
// several modules do, the last one is returned.
std::string rowNaming(std::string_view name, std::string_view table = "");

// Call it on another thread while the window opens, so that the first loading finds its tables read. That loading
// reports the mistakes. If a module has changed meanwhile, its table is read again from scratch.
void readTablesAhead(const std::vector<std::string>& folders);
