#pragma once
#include <string>
#include <string_view>

// Files are named by their given paths ("res/ccs/UIBag.csb"), relative to two folders: the writable one holds updates
// and what the client keeps itself, and is looked at before the installed one. A path that would lead out of them names
// nothing.
struct Folders {
    std::string installed = ".", writable;  // without a writable folder nothing is kept
    std::string edition;                    // "marlo": its own files in res/marlo/ lie over those in res/
};
extern Folders folders;

std::string g_getdecode(std::string_view path);  // where the file is stored; "" when there is none
std::string readFile(std::string_view path);     // "" when there is none
std::string contentOf(const std::string& file);  // by its place on the device; "" when it cannot be read to its end
std::string installedInstead(const std::string& file);  // of an update's file that is damaged; "" when there is none
bool writeFile(std::string_view path, std::string_view content);  // whole or not at all, in the writable folder
void removeFile(std::string_view path);                           // there too; a folder with all that it holds
std::string writablePath(std::string_view path);  // for libraries that write themselves; "" when not allowed
bool staysInside(std::string_view path);          // leads out of no folder that it is looked up in
