#include "platform/net/http.h"

#include <curl/curl.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <map>
#include <utility>

#include "platform/device/files.h"
#include "platform/schedule.h"
#include "platform/words.h"

std::unique_ptr<Http> http = std::make_unique<Http>();

void Http::request(Request request) {
    _waiting.push_back([answer = std::move(request.answer)] { answer(""); });
}

void Http::download(Download download) {
    _waiting.push_back([done = std::move(download.done)] { done(false); });
}

void Http::poll() {
    for (const Fn& end : std::exchange(_waiting, {})) guarded(end, "a request");
}

static std::string taken(char* made, size_t length) {
    std::string text(made ? made : "", made ? length : 0);
    curl_free(made);
    return text;
}

std::string g_encodeURI(std::string_view text) {
    char* const made = text.empty() ? nullptr : curl_easy_escape(nullptr, text.data(), int(text.size()));
    return taken(made, made ? strlen(made) : 0);
}

std::string g_decodeURI(std::string_view text) {
    int length = 0;
    char* const made = text.empty() ? nullptr : curl_easy_unescape(nullptr, text.data(), int(text.size()), &length);
    return taken(made, size_t(length));
}

std::string withoutSecrets(std::string_view url) {
    url = url.substr(0, url.find_first_of("?#"));
    const size_t scheme = url.find("://"), host = scheme == url.npos ? 0 : scheme + 3;
    const size_t login = url.substr(0, url.find('/', host)).rfind('@');
    return std::string(url.substr(0, host)) + std::string(url.substr(login == url.npos ? host : login + 1));
}

void trustOwnAuthorities(void* transfer) {
    if (const char* const file = getenv("SSL_CERT_FILE")) curl_easy_setopt(transfer, CURLOPT_CAINFO, file);
}

static constexpr const char* PART = ".part";

// An unfinished download has a file name of its own, since another client may download the same file.
static std::string partOf(const std::string& path) {
    static int downloads = 0;
    return writablePath(path + "." + std::to_string(getpid()) + "-" + std::to_string(++downloads) + PART);
}

namespace {
class HttpNetwork : public Http {
    struct Transfer {
        std::string url, body;
        size_t most = 0, received = 0;
        std::function<void(const std::string&)> answer;
        Download download;
        std::string file;  // of an unfinished download
        FILE* out = nullptr;
        int percent = -1;
    };

    CURLM* multi = nullptr;
    std::map<CURL*, std::unique_ptr<Transfer>> running;

    static size_t receive(char* data, size_t one, size_t size, void* to) {
        Transfer& transfer = *static_cast<Transfer*>(to);
        transfer.received += size * one;
        if (transfer.received > transfer.most) return 0;  // ends the transfer
        if (transfer.out) return fwrite(data, one, size, transfer.out);
        transfer.body.append(data, size * one);
        return size * one;
    }

    CURL* start(std::unique_ptr<Transfer> transfer) {
        if (!multi) multi = curl_multi_init();
        CURL* const handle = curl_easy_init();
        const char* const schemes = transfer->url.compare(0, 6, "https:") ? "http,https" : "https";
        trustOwnAuthorities(handle);
        curl_easy_setopt(handle, CURLOPT_URL, transfer->url.c_str());
        curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, schemes);
        curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 5L);
        curl_easy_setopt(handle, CURLOPT_PROXY, "");  // ignores http_proxy, like the connection to the game
        curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);  // a pending name lookup doesn't delay the end
        curl_easy_setopt(handle, CURLOPT_MAXFILESIZE_LARGE, curl_off_t(transfer->most));
        curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, receive);
        curl_easy_setopt(handle, CURLOPT_WRITEDATA, transfer.get());
        curl_multi_add_handle(multi, handle);
        running[handle] = std::move(transfer);
        return handle;
    }

    void end(CURL* handle, CURLcode result) {
        const std::unique_ptr<Transfer> transfer = std::move(running[handle]);
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        running.erase(handle);
        curl_multi_remove_handle(multi, handle);
        curl_easy_cleanup(handle);
        bool good = result == CURLE_OK && status == 200;
        if (transfer->out) good = fclose(transfer->out) == 0 && good;
        if (!good)
            report({withoutSecrets(transfer->url), " gives nothing: ",
                    result ? std::string(curl_easy_strerror(result)) : "status " + std::to_string(status)});
        if (transfer->answer) return transfer->answer(good ? transfer->body : "");
        const std::string whole = writablePath(transfer->download.path);
        if (!good || rename(transfer->file.c_str(), whole.c_str()) != 0) {
            good = false;
            remove(transfer->file.c_str());
        }
        transfer->download.done(good);
    }

public:
    ~HttpNetwork() override {
        for (auto& [handle, transfer] : running) {
            curl_multi_remove_handle(multi, handle);
            curl_easy_cleanup(handle);
            if (transfer->out) fclose(transfer->out);
        }
        curl_multi_cleanup(multi);
    }

    void request(Request request) override {
        auto transfer = std::make_unique<Transfer>();
        transfer->url = std::move(request.url);
        transfer->most = request.most;
        transfer->answer = std::move(request.answer);
        CURL* const handle = start(std::move(transfer));
        curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, 15000L);
        if (request.post) curl_easy_setopt(handle, CURLOPT_POSTFIELDS, "");
    }

    void download(Download download) override {
        auto transfer = std::make_unique<Transfer>();
        transfer->file = partOf(download.path);
        transfer->out = transfer->file.empty() ? nullptr : fopen(transfer->file.c_str(), "wb");
        if (!transfer->out) {
            report({download.path, " cannot be written"});
            return Http::download(std::move(download));
        }
        transfer->url = download.url;
        transfer->most = download.most;
        transfer->download = std::move(download);
        CURL* const handle = start(std::move(transfer));
        curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT_MS, 3000L);
        curl_easy_setopt(handle, CURLOPT_LOW_SPEED_LIMIT, 100L);  // a slow line may take its time, a dead one not
        curl_easy_setopt(handle, CURLOPT_LOW_SPEED_TIME, 20L);
    }

    void poll() override {
        Http::poll();
        if (running.empty()) return;
        int left = 0;
        curl_multi_perform(multi, &left);
        std::vector<std::pair<std::function<void(double)>, int>> moved;
        for (auto& [handle, transfer] : running) {
            curl_off_t size = 0;
            if (!transfer->download.progress) continue;
            curl_easy_getinfo(handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &size);
            const int percent = size > 0 ? int(transfer->received * 100 / size_t(size)) : 0;
            if (std::exchange(transfer->percent, percent) != percent)
                moved.emplace_back(transfer->download.progress, percent);
        }
        for (auto& [progress, percent] : moved) progress(percent);
        while (const CURLMsg* message = curl_multi_info_read(multi, &left))
            if (message->msg == CURLMSG_DONE) end(message->easy_handle, message->data.result);
    }
};
}  // namespace

void removeCutDownloads(std::string_view path) {
    const std::filesystem::path whole = writablePath(path);
    const std::string begin = whole.filename().string() + ".";
    std::error_code error;
    for (std::filesystem::directory_iterator each(whole.parent_path(), error), end; !error && each != end;
         each.increment(error)) {
        const std::string name = each->path().filename().string();
        if (name.compare(0, begin.size(), begin) != 0 || each->path().extension() != PART) continue;
        const auto program = pid_t(strtol(name.c_str() + begin.size(), nullptr, 10));
        if (program <= 0 || (kill(program, 0) != 0 && errno == ESRCH)) remove(each->path().c_str());
    }
}

std::unique_ptr<Http> httpNetwork() {
    std::signal(SIGPIPE, SIG_IGN);  // a server that hangs up must not end the client
    return std::make_unique<HttpNetwork>();
}
