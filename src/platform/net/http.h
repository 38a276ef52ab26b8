#pragma once
#include <cstddef>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Requests to the console, the payment backend and the update server. Answers come while the frame polls, never inside
// the call, and always come: without one in time, with another status than 200 or with more than `most` bytes the body
// is "". Whoever asked may be gone by then: a screen gives a `bound` function.
//
// This class itself has no network: it ends every request without an answer.
class Http {
public:
    struct Request {
        std::string url;
        std::function<void(const std::string& body)> answer;
        bool post = false;  // with an empty body: the keys stay in the address
        double seconds = 15;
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
void removeCutDownloads(std::string_view path);  // what programs that have ended left of it

std::string g_encodeURI(std::string_view text);  // a value in an address
std::string g_decodeURI(std::string_view text);
// For a libcurl transfer: SSL_CERT_FILE names certificates to trust beside the system's, as for other programs.
void trustOwnAuthorities(void* transfer);
std::string withoutSecrets(std::string_view url);  // for the log: neither login nor query
