#include "platform/net/line.h"

#include <curl/curl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

#include <chrono>

#include "platform/net/http.h"
#include "platform/words.h"

std::string frameOf(uint32_t id, std::string_view body) {
    std::string frame;
    frame.reserve(8 + body.size());
    for (const uint32_t number : {uint32_t(4 + body.size()), id})
        for (int shift = 24; shift >= 0; shift -= 8) frame += char(number >> shift);
    return frame.append(body);
}

void FrameReader::add(std::string_view more) {
    _bytes.erase(0, _done);
    _done = 0;
    if (!_nonsense) _bytes.append(more);
}

bool FrameReader::next(uint32_t& id, std::string_view& body) {
    const size_t there = _bytes.size() - _done;
    id = 0;
    const auto number = [&](size_t at) {
        uint32_t value = 0;
        for (size_t i = 0; i < 4; i++) value = value << 8 | uint8_t(_bytes[_done + at + i]);
        return value;
    };
    if (_nonsense || there < 4) return false;
    const size_t length = number(0);
    _nonsense = length < 4 || length > 4 + _most;
    if (_nonsense || there < 8) return false;
    id = number(4);
    if (there < 4 + length) return false;
    body = std::string_view(_bytes).substr(_done + 8, length - 4);
    _done += 4 + length;
    return true;
}

namespace {
// If nobody confirms what was sent, the system would otherwise wait for a quarter of an hour.
int givesUpAfterAMinute(void*, curl_socket_t socket, curlsocktype) {
#ifdef TCP_USER_TIMEOUT
    const unsigned milliseconds = 60000;
    setsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &milliseconds, sizeof milliseconds);
#endif
    return CURL_SOCKOPT_OK;
}

struct Connection {
    // In bytes. The connection ends when a server that does not read leaves more than that waiting.
    static constexpr size_t MOST_WAITING = size_t(4) << 20;
    // Further messages wait for the next frame, so that the picture keeps moving.
    static constexpr std::chrono::milliseconds MOST_IN_A_FRAME{8};
    std::string name;
    CURLM* const multi = curl_multi_init();
    CURL* const handle = curl_easy_init();
    CURLU* const place = curl_url();
    // `alive` is false once the connection has ended. Received messages are still delivered then.
    bool open = false, alive = true;
    FrameReader in;
    std::string out;

    explicit Connection(const std::string& address) : name(withoutSecrets(address)) {
        const std::string url = address.find("://") == address.npos ? "http://" + address : address;
        char* port = nullptr;
        curl_url_set(place, CURLUPART_URL, url.c_str(), 0);
        if (curl_url_get(place, CURLUPART_PORT, &port, 0)) curl_url_set(place, CURLUPART_PORT, "10003", 0);
        curl_free(port);
        curl_easy_setopt(handle, CURLOPT_CURLU, place);
        curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(handle, CURLOPT_CONNECT_ONLY, 1L);
        curl_easy_setopt(handle, CURLOPT_SSL_ENABLE_ALPN, 0L);
        curl_easy_setopt(handle, CURLOPT_PROXY, "");
        curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
        // While no answer is pending, only the system notices that the connection is lost. It sends probes, and gives
        // up after a minute.
        curl_easy_setopt(handle, CURLOPT_TCP_KEEPALIVE, 1L);
        curl_easy_setopt(handle, CURLOPT_TCP_KEEPIDLE, 15L);
        curl_easy_setopt(handle, CURLOPT_TCP_KEEPINTVL, 5L);
        curl_easy_setopt(handle, CURLOPT_SOCKOPTFUNCTION, givesUpAfterAMinute);
        curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT_MS, 10000L);
        trustOwnAuthorities(handle);
        curl_multi_add_handle(multi, handle);
    }

    ~Connection() {
        curl_multi_remove_handle(multi, handle);
        curl_easy_cleanup(handle);
        curl_multi_cleanup(multi);
        curl_url_cleanup(place);
    }

    void end(const Words& why) {
        if (alive) report({"the line to ", name, " is closed: ", why});
        alive = false;
    }

    void connect() {
        int left = 0;
        curl_multi_perform(multi, &left);
        while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            open = message->data.result == CURLE_OK;
            if (!open) end(curl_easy_strerror(message->data.result));
        }
    }

    void flush() {
        while (alive && !out.empty()) {
            size_t sent = 0;
            const CURLcode result = curl_easy_send(handle, out.data(), out.size(), &sent);
            out.erase(0, sent);
            if (result == CURLE_AGAIN && out.size() <= MOST_WAITING) return;
            if (result) end(result == CURLE_AGAIN ? "the server does not read" : curl_easy_strerror(result));
        }
    }

    size_t receive() {
        char buffer[1 << 16];
        size_t size = 0;
        const CURLcode result = curl_easy_recv(handle, buffer, sizeof buffer, &size);
        if (result == CURLE_AGAIN) return 0;
        if (result) end(curl_easy_strerror(result));
        if (result || size == 0) alive = false;  // the server has closed the connection
        in.add({buffer, size});
        return size;
    }
};

class LineNetwork : public GameLine {
    std::shared_ptr<Connection> connection;

public:
    void connect(const std::string& address) override { connection = std::make_shared<Connection>(address); }
    void close() override { connection.reset(); }
    State state() const override { return !connection ? Closed : connection->open ? Open : Connecting; }

    void send(uint32_t id, std::string_view body) override {
        if (state() != Open || !connection->alive) return;
        connection->out += frameOf(id, body);
        connection->flush();
    }

    void poll(const Take& take) override {
        const std::shared_ptr<Connection> current = connection;
        if (!current) return;
        if (current->open)
            current->flush();
        else
            current->connect();
        const auto end = std::chrono::steady_clock::now() + Connection::MOST_IN_A_FRAME;
        bool more = current->open;
        arriving = 0;
        while (more && std::chrono::steady_clock::now() < end) {
            uint32_t id;
            std::string_view body;
            if (current->in.next(id, body)) {
                take(id, body);
                if (connection != current) return;
            } else if (current->in.broken()) {
                current->end("the server sends no messages");
                more = false;
            } else {
                more = current->receive() > 0;
                if (more) arriving = id;
            }
        }
        if (!more && !current->alive) close();
    }
};
}  // namespace

std::unique_ptr<GameLine> lineNetwork() { return std::make_unique<LineNetwork>(); }
