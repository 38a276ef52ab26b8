#include "practice/web.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "app/login/package.h"
#include "frame/settings_file.h"
#include "frame/value.h"
#include "platform/device/archive.h"
#include "platform/device/files.h"

namespace practice {

// The update packages for a client of the version `from`. Each file name is the version that the package installs. Each
// package updates from the version before it.
static Value packages(const std::string& folder, const std::string& address, std::string from) {
    std::vector<std::string> versions;
    std::error_code error;
    for (std::filesystem::directory_iterator each(folder, error), end; !error && each != end; each.increment(error))
        if (const std::string version = each->path().stem();
            each->path().extension() == ".zip" && isLater(versionIn(version), from))
            versions.push_back(version);
    std::sort(versions.begin(), versions.end(), [](auto& one, auto& other) { return isLater(other, one); });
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

// What stands in the request behind `key`, up to `end`.
static std::string valueOf(std::string_view key, std::string_view request, char end) {
    const size_t at = request.find(key), begin = at == request.npos ? request.size() : at + key.size();
    return std::string(request.substr(begin, request.find(end, begin) - begin));
}

std::string webAnswer(std::string_view request, const World::Options& options, bool encrypted, std::ifstream& package) {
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
        // Other devices reach this server by another address than its own.
        const std::string address = (encrypted ? "https://" : "http://") + valueOf("\r\nHost: ", request, '\r');
        const Value all = packages(options.updates, address, valueOf("version=", query, '&'));
        fill(body, "{packages}", tableToStr(all));
        fill(body, "{update}", all.items().empty() ? "false" : "true");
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
