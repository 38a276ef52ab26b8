#pragma once
#include <string>
#include <string_view>

// Files are named by their given paths ("res/ccs/UIBag.csb"). These are looked up in two folders: first in the writable
// one, which holds updates and the client's own data, then in the installed one. A path that leads out of these folders
// finds nothing.
struct Folders {
    std::string installed = ".", writable;  // without a writable folder nothing is kept
    std::string edition;                    // "marlo": its files in res/marlo/ replace those in res/
};

extern Folders folders;

std::string g_getdecode(std::string_view path);  // where the file is stored; "" when there is none
std::string readFile(std::string_view path);     // "" when there is none
std::string contentOf(const std::string& file);  // `file` is a path on the device; "" if it can't be read completely
// The installed file to use when that of an update is damaged; "" if there is none.
std::string installedInstead(const std::string& file);
bool writeFile(std::string_view path, std::string_view content);  // whole or not at all, in the writable folder
void removeFile(std::string_view path);                           // in the writable folder; also deletes whole folders
// For libraries that write files themselves; "" if the path isn't allowed.
std::string writablePath(std::string_view path);
bool staysInside(std::string_view path);  // the path does not lead out of its folder
