#pragma once
#include <atomic>
#include <string>

// What an update changes comes as packages: archives of tables, layouts and pictures below src/ and res/, each with the
// version that it brings. A package is unpacked beside the files in use and moved in their place once all of it is
// there: whenever the client is cut off, either nothing has changed or its next start finishes the work.

constexpr const char* PACKAGE_FILE = "update.zip";  // in the writable folder, until its work is done

// Gives what is wrong with the fetched package, whose digest is given, or "" when its files and its version count from
// now on. Runs on a thread of its own; once `stop` is set it ends soon, and the fetched file stays.
std::string installPackage(const std::string& md5, const std::string& version, const std::atomic<bool>& stop);

// With every start, before the files are read. Also drops the updates of an older installation: they would lie over the
// new files.
void finishPackage();

// The version that a file or the update server names; "" when that is none.
std::string versionIn(std::string text);
// Whether an update from `here` to `version` leads forward. Runs of digits count as numbers: 1.0.10 is after 1.0.9.
bool isLater(const std::string& version, const std::string& here);
