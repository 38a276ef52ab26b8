#pragma once
#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Requests to the console, the payment backend and the update server. `answer` is called while the frame polls, never
// inside `request`, and it is always called. The body is "" after a timeout, with a status other than 200, and when it
// exceeds `most` bytes. The caller may be gone by then: a screen gives a `bound` function.
//
// This class itself has no network: it ends every request without an answer.
class Http {
public:
    struct Request {
        std::string url;
        std::function<void(const std::string& body)> answer;
        bool post = false;  // with an empty body: the parameters stay in the URL
        size_t most = 4 << 20;
    };

    struct Download {
        std::string url, path;  // below the writable folder; the file is there once it is whole
        std::function<void(bool whole)> done;
        std::function<void(double percent)> progress;
        size_t most = size_t(1) << 30;
    };

    virtual ~Http() = default;
    virtual void request(Request);
    virtual void download(Download);
    virtual void poll();  // once a frame

private:
    std::vector<std::function<void()>> _waiting;
};

extern std::unique_ptr<Http> http;  // the running one
std::unique_ptr<Http> httpNetwork();
void removeCutDownloads(std::string_view path);  // deletes the unfinished downloads of this file by earlier runs

std::string g_encodeURI(std::string_view text);  // encodes a value for a URL
std::string g_decodeURI(std::string_view text);
// For a libcurl transfer: trusts the certificates in SSL_CERT_FILE, too, as other programs do.
void trustOwnAuthorities(void* transfer);
std::string withoutSecrets(std::string_view url);  // for the log: the URL without login and query
