#pragma once
#include <atomic>
#include <string>

// Updates come as packages: archives of tables, layouts and pictures below src/ and res/, each with a version. A
// package is unpacked in a separate folder, and moved over the files in use once it is complete. If the client is
// interrupted, either nothing has changed or the next start finishes the work.

constexpr const char* PACKAGE_FILE = "update.zip";  // in the writable folder, until it is installed

// Installs the downloaded package with the given digest. Returns "" on success, otherwise what is wrong. Runs on a
// thread of its own. When `stop` is set it ends soon, and keeps the downloaded file.
std::string installPackage(const std::string& md5, const std::string& version, const std::atomic<bool>& stop);

// Finishes an interrupted update. Call it at every start, before files are read. It also drops the updates of an older
// installation, since they would hide the new files.
void finishPackage();

// The version in a text from a file or from the update server, or "" if it is none.
std::string versionIn(std::string text);
// Whether an update from `here` to `version` leads forward. Runs of digits count as numbers: 1.0.10 is after 1.0.9.
bool isLater(const std::string& version, const std::string& here);
