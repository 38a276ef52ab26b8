#include "platform/device/files.h"

#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <vector>

#include "platform/memory.h"
#include "platform/words.h"

Folders folders;

bool staysInside(std::string_view path) {
    if (path.empty() || path[0] == '/') return false;
    if (path.find_first_of(std::string_view("\\:\0", 3)) != path.npos) return false;
    for (size_t at = 0; at <= path.size();) {
        const size_t end = std::min(path.find('/', at), path.size());
        if (path.substr(at, end - at) == "..") return false;
        at = end + 1;
    }
    return true;
}

static bool isFile(const std::string& path) {
    std::error_code error;
    return std::filesystem::is_regular_file(path, error);
}

std::string g_getdecode(std::string_view given) {
    if (!staysInside(given)) return "";
    std::string path(given);
    if (path.compare(0, 4, "ccs/") == 0 || path.compare(0, 5, "font/") == 0) path.insert(0, "res/");
    if (path.compare(0, 8, "res/ccs/") == 0 && path.compare(path.size() - 4, 4, ".csb") == 0)
        path.replace(path.size() - 4, 4, ".xml");
    const auto stored = [](const std::string& name) {
        for (const std::string& folder : {folders.writable, folders.installed})
            if (std::string file = folder + "/" + name; !folder.empty() && isFile(file)) return file;
        return std::string();
    };
    if (!folders.edition.empty() && path.compare(0, 4, "res/") == 0)
        if (std::string own = stored("res/" + folders.edition + path.substr(3)); !own.empty()) return own;
    const std::string file = stored(path);
    const bool bare = path.size() > 4 && path.compare(path.size() - 4, 4, ".png") == 0 && path.find('/') == path.npos;
    return file.empty() && bare ? g_getdecode("res/frames/" + path) : file;
}

std::string contentOf(const std::string& name) {
    std::ifstream file(name, std::ios::binary);
    std::string content;
    std::error_code unsized;
    if (const auto size = std::filesystem::file_size(name, unsized); !unsized && size < content.max_size()) {
        constexpr size_t LARGE = 256 << 10;
        content.reserve(size_t(size));
        if (size >= LARGE) getMemory(content.data(), size_t(size));
    }
    std::vector<char> part(1 << 16);
    do {
        file.read(part.data(), std::streamsize(part.size()));
        content.append(part.data(), size_t(file.gcount()));
    } while (file);
    if (!file.bad()) return content;
    report({name, " cannot be read"});
    return "";
}

std::string readFile(std::string_view path) {
    const std::string file = g_getdecode(path);
    return file.empty() ? "" : contentOf(file);
}

std::string installedInstead(const std::string& file) {
    const std::string updates = folders.writable + "/", own = "res/" + folders.edition + "/";
    if (folders.writable.empty() || file.compare(0, updates.size(), updates) != 0) return "";
    std::string name = file.substr(updates.size());
    if (!isFile(folders.installed + "/" + name) && !folders.edition.empty() && name.compare(0, own.size(), own) == 0)
        name = "res/" + name.substr(own.size());  // the standard file that it replaced
    std::string installed = folders.installed + "/" + name;
    return isFile(installed) ? installed : "";
}

std::string writablePath(std::string_view path) {
    if (folders.writable.empty() || !staysInside(path)) return "";
    std::string full = folders.writable + "/" + std::string(path);
    std::error_code error;
    std::filesystem::create_directories(std::filesystem::path(full).parent_path(), error);
    return full;
}

bool writeFile(std::string_view path, std::string_view content) {
    const std::string file = writablePath(path), fresh = file + ".new";
    if (file.empty()) return false;
    std::ofstream out(fresh, std::ios::binary);
    out.write(content.data(), std::streamsize(content.size()));
    out.close();
    if (out && rename(fresh.c_str(), file.c_str()) == 0) return true;
    report({path, " cannot be written"});
    unlink(fresh.c_str());
    return false;
}

void removeFile(std::string_view path) {
    std::error_code error;
    if (const std::string file = writablePath(path); !file.empty()) std::filesystem::remove_all(file, error);
}
