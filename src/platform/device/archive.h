#pragma once
#include <atomic>
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

// What an archive from outside may hold: regular files below these folders, in sane numbers. Anything else in it, or a
// file that is damaged, spoils it as a whole.
struct ArchiveRules {
    std::vector<std::string> below;  // "res/"
    size_t files = 50000;
    uint64_t bytes = uint64_t(2) << 30;  // unpacked
};
// Unpacks a zip archive into a folder, which it makes; nothing outside it is touched. Gives what is wrong, "" when all
// files are there and will outlast a loss of power. May take long: it can run on a thread of its own, and `stop` ends
// it.
std::string unpack(const std::string& archive, const std::string& folder, const ArchiveRules&,
                   const std::atomic<bool>& stop);
std::vector<std::string> namesIn(const std::string& archive);  // of the files and folders that it holds

std::string md5Of(const std::string& file);  // in lower-case hexadecimal; "" when it cannot be read
