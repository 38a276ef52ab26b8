#include "practice/web.h"

#include <string.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "frame/settings_file.h"
#include "frame/value.h"
#include "platform/device/archive.h"
#include "platform/device/files.h"

namespace practice {

// The list of update packages. Each file name is the version that the package installs. Each package updates from the
// version before it, the first one from the installed version.
static Value packages(const std::string& folder, const std::string& address) {
    std::vector<std::string> versions;
    std::error_code error;
    for (std::filesystem::directory_iterator each(folder, error), end; !error && each != end; each.increment(error))
        if (each->path().extension() == ".zip") versions.push_back(each->path().stem().string());
    std::sort(versions.begin(), versions.end(),
              [](const std::string& a, const std::string& b) { return strverscmp(a.c_str(), b.c_str()) < 0; });
    std::string from = contentOf(folders.installed + "/res/version");
    from.erase(from.find_last_not_of(" \r\n") + 1);
    std::vector<Value> all;
    for (const std::string& version : versions) {
        const std::string file = folder + "/" + version + ".zip", url = address + "/" + version;
        all.push_back(Value{{"ion", version},
                            {"ion_s", from},
                            {"url", url + ".zip"},
                            {"url_ion", url + ".txt"},
                            {"md5", md5Of(file)},
                            {"size", int64_t(std::filesystem::file_size(file, error))}});
        from = version;
    }
    return Value::list(all);
}

static void fill(std::string& text, std::string_view slot, const std::string& with) {
    for (size_t at = 0; (at = text.find(slot, at)) != text.npos; at += with.size()) text.replace(at, slot.size(), with);
}

static std::string head(const std::string& status, size_t size) {
    return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(size) + "\r\nConnection: close\r\n\r\n";
}

static std::string response(const std::string& status, const std::string& body) {
    return head(status, body.size()) + body;
}

static Value caseOf(const std::string& name, const std::string& query, const World::Options& options) {
    const std::string file = options.folder + "/http/cases.json";
    const SettingsFile cases(std::filesystem::exists(file) ? file : "");
    for (const Value& one : cases.content[name].items())
        if ((query + "&").find(one["when"].toText() + "&") != query.npos) return one;
    return {};
}

std::string webAnswer(std::string_view request, const World::Options& options, const std::string& address,
                      std::ifstream& package) {
    const size_t method = std::min(request.find(' '), request.size() - 1);
    std::string_view path = request.substr(method + 1);
    path = path.substr(0, path.find_first_of(" \r\n"));
    const std::string query(path.substr(std::min(path.find('?'), path.size())));
    path = path.substr(0, path.find_first_of("?#"));
    const std::string name(path.substr(path.rfind('/') + 1)), version = name.substr(0, name.rfind(".txt"));

    if (const Value one = caseOf(name, query, options))
        return response(one.has("status") ? one["status"].toText() : "200 OK", one["body"].toText());
    if (name.empty() || name[0] == '.') return response("404 Not Found", "");
    std::string body = contentOf(options.folder + "/http/" + name);
    if (body.find("{packages}") != body.npos) {
        const Value all = packages(options.updates, address);
        const bool some = std::any_of(all.items().begin(), all.items().end(), [&query](const Value& package) {
            return (query + "&").find("version=" + package["ion_s"].toText() + "&") != query.npos;
        });
        fill(body, "{packages}", tableToStr(all));
        fill(body, "{update}", some ? "true" : "false");
    } else if (body.empty() && !options.updates.empty()) {
        std::error_code error;  // the name may be too long for a file
        const size_t size = std::filesystem::file_size(options.updates + "/" + name, error);
        if (!error) {
            package.open(options.updates + "/" + name, std::ios::binary);
            return head("200 OK", size);
        }
        if (std::filesystem::exists(options.updates + "/" + version + ".zip", error)) body = version;
    }
    return response(body.empty() ? "404 Not Found" : "200 OK", body);
}
}  // namespace practice
