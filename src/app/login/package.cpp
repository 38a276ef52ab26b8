#include "app/login/package.h"

#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <vector>

#include "platform/device/archive.h"
#include "platform/device/file_lock.h"
#include "platform/device/files.h"
#include "platform/net/http.h"
#include "platform/words.h"

namespace fs = std::filesystem;

static constexpr const char* UNPACKED = "update.new";  // a package that is being unpacked
static constexpr const char* WHOLE = "update";         // a complete package that is being moved into place
static constexpr const char* VERSION = "res/version";
static constexpr const char* INSTALLED = "res/version_big";  // a copy in the updates names their installation

// Several clients may share these files. The lock keeps the others away while one of them installs a package.
static FileLock alone(double patience) { return FileLock(fs::path(folders.writable) / WHOLE, patience); }

static bool keep(const fs::path& path, const std::string& text) {
    std::error_code error;
    fs::create_directories(path.parent_path(), error);
    FILE* const file = fopen(path.c_str(), "wb");
    if (!file) return false;
    const bool kept = fwrite(text.data(), 1, text.size(), file) == text.size() && !fflush(file) && !fsync(fileno(file));
    return fclose(file) == 0 && kept;
}

static std::vector<fs::path> filesIn(const fs::path& folder, std::error_code& error) {  // as paths relative to it
    std::vector<fs::path> files;
    for (fs::recursive_directory_iterator each(folder, error), end; !error && each != end; each.increment(error))
        if (!each->is_directory(error)) files.push_back(each->path().lexically_relative(folder));
    return files;
}

// Moves a complete package over the old files, the version file last. After an interruption it can simply run again.
static std::string moveIn() {
    const fs::path place = folders.writable, from = place / WHOLE;
    std::error_code error;
    if (!fs::exists(from, error)) return "";
    std::vector<fs::path> files = filesIn(from, error);
    if (error) return "the package cannot be read: " + error.message();
    std::partition(files.begin(), files.end(), [](const fs::path& name) { return name != VERSION; });
    for (const fs::path& name : files) {
        fs::create_directories((place / name).parent_path(), error);
        fs::rename(from / name, place / name, error);
        if (error) return name.string() + " cannot be replaced: " + error.message();
    }
    fs::remove_all(from, error);
    return "";
}

// Finds a folder where the package has a file, or the other way round. Also creates the folders that the package needs.
static std::string inTheWay(const fs::path& unpacked) {
    std::error_code error, blocked;
    for (const fs::path& name : filesIn(unpacked, error)) {
        fs::create_directories((folders.writable / name).parent_path(), blocked);
        if (blocked || fs::is_directory(folders.writable / name, error)) return name.string();
    }
    return "";
}

static std::string install(const std::string& md5, const std::string& version, const std::atomic<bool>& stop) {
    const fs::path place = folders.writable, unpacked = place / UNPACKED;
    std::error_code error;
    if (std::string fault = moveIn(); !fault.empty()) return fault;  // finishes an interrupted update
    const std::string here = versionIn(contentOf(place / VERSION));
    if (!here.empty() && !isLater(version, here)) return "";  // another client was faster
    if (const std::string found = md5Of(place / PACKAGE_FILE); md5.empty() || found != md5)
        return "its md5 is " + found + ", announced is \"" + md5 + "\"";
    fs::remove_all(unpacked, error);
    std::string fault = unpack(place / PACKAGE_FILE, unpacked, {{"res/", "src/"}}, stop);
    if (!fault.empty()) return fault;
    if (!keep(unpacked / VERSION, version) ||
        !keep(unpacked / INSTALLED, contentOf(fs::path(folders.installed) / INSTALLED)))
        return "the version cannot be written";
    if (fault = inTheWay(unpacked); !fault.empty()) return "no place for " + fault;
    if (fs::rename(unpacked, place / WHOLE, error); error) return error.message();
    return moveIn();
}

std::string installPackage(const std::string& md5, const std::string& version, const std::atomic<bool>& stop) {
    const FileLock lock = alone(2);
    if (lock.taken()) return "another client is at it";
    std::string fault = install(md5, version, stop);
    if (stop) return fault;
    removeFile(UNPACKED);
    removeFile(PACKAGE_FILE);
    return fault;
}

void finishPackage() {
    const fs::path place = folders.writable, unpacked = place / UNPACKED;
    if (place.empty()) return;
    const FileLock lock = alone(20);
    if (lock.taken()) return;
    std::error_code error;
    fs::remove_all(unpacked, error);
    removeCutDownloads(PACKAGE_FILE);
    if (const std::string fault = moveIn(); !fault.empty()) report({"update: ", fault});
    if (!fs::exists(place / INSTALLED, error) ||
        contentOf(place / INSTALLED) == contentOf(folders.installed / fs::path(INSTALLED)))
        return;
    fs::create_directories(unpacked, error);
    for (const char* part : {"src", "res"})  // res last: its version file marks the files as old
        fs::rename(place / part, unpacked / part, error);
    fs::remove_all(unpacked, error);
}

std::string versionIn(std::string text) {
    text.erase(text.find_last_not_of(" \r\n") + 1);
    const bool fine =
        text.size() <= 32 &&
        text.find_first_not_of("0123456789.-_abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ") == text.npos;
    return fine ? text : "";
}

bool isLater(const std::string& version, const std::string& here) {
    const auto comparable = [](const std::string& text) {  // pads each number with zeros to 32 digits
        std::string padded;
        for (size_t at = 0; at < text.size();) {
            const size_t digits = std::min(text.find_first_not_of("0123456789", at), text.size()) - at;
            if (digits) padded.append(32 - std::min<size_t>(digits, 32), '0');
            padded.append(text, at, std::max<size_t>(digits, 1));
            at += std::max<size_t>(digits, 1);
        }
        return padded;
    };
    return comparable(version) > comparable(here);
}
