#pragma once
#include <atomic>
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

// What a foreign archive may contain: regular files below these folders, up to these limits. If it contains anything
// else or a damaged file, the whole archive is rejected.
struct ArchiveRules {
    std::vector<std::string> below;  // "res/"
    size_t files = 50000;
    uint64_t bytes = uint64_t(2) << 30;  // in total, unpacked
};

// Unpacks a zip archive into a folder, which it creates. It writes nothing outside that folder. Returns the problem, or
// "" when all files are written and safe from a power failure. This may take long: run it on a separate thread, and set
// `stop` to cancel it.
std::string unpack(const std::string& archive, const std::string& folder, const ArchiveRules&,
                   const std::atomic<bool>& stop);
std::vector<std::string> namesIn(const std::string& archive);  // of the files and folders that it holds

std::string md5Of(const std::string& file);  // in lower-case hexadecimal; "" when it cannot be read
