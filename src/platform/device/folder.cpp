#include "platform/device/folder.h"

#include <filesystem>
#include <set>

#include "platform/device/files.h"

std::vector<std::string> filesIn(std::string_view folder, std::string_view ending) {
    namespace fs = std::filesystem;
    std::set<std::string> names;
    for (const std::string& root : {folders.writable, folders.installed}) {
        if (root.empty()) continue;
        std::error_code error;
        for (fs::directory_iterator file(fs::path(root) / folder, error), end; file != end; file.increment(error))
            if (file->path().extension() == ending) names.insert(file->path().filename());
    }
    std::vector<std::string> stored;
    for (const std::string& name : names)
        if (std::string file = g_getdecode(std::string(folder) + "/" + name); !file.empty())
            stored.push_back(std::move(file));
    return stored;
}
