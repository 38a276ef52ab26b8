#include "practice/server.h"

#include <arpa/inet.h>
#include <openssl/err.h>
#include <openssl/ssl.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstring>
#include <utility>

#include "frame/trace.h"
#include "platform/schedule.h"
#include "platform/words.h"
#include "practice/web.h"

namespace practice {

namespace {
constexpr size_t MOST_WAITING = 4 << 20;  // bytes; the connection ends if a client leaves more than that unread
constexpr size_t LARGEST_REQUEST = 1 << 20;
constexpr size_t MOST_CLIENTS = 200;
constexpr std::chrono::milliseconds MOST_AT_ONCE{8};  // for one client: other clients and the next frame wait

// One connection. The first byte tells its protocol: a frame begins with 0 or 1, an HTTP request with a letter.
class Client {
    World& world;
    SSL* const tls;
    const bool traces;
    enum { Unknown, Game, Http } speaks = Unknown;
    std::string out, request;
    std::ifstream package;  // an update that is being sent, after `out`
    size_t sent = 0;        // of `out`
    FrameReader frames{LARGEST_REQUEST};
    std::unique_ptr<Session> session;
    bool last = false;  // the connection ends when `out` is sent
    bool more = false;

    size_t moved(ssize_t size) {  // 0: try again later; if the connection is closed or broken, clears `alive`
        if (size > 0) return size_t(size);
        const int error = tls ? SSL_get_error(tls, int(size)) : 0;
        const bool waits = tls ? error == SSL_ERROR_WANT_READ || error == SSL_ERROR_WANT_WRITE
                               : size < 0 && (errno == EAGAIN || errno == EINTR);
        ERR_clear_error();
        alive = alive && waits;
        return 0;
    }

    size_t receive(char* to, size_t most) {
        if (!alive || last) return 0;
        return moved(tls ? SSL_read(tls, to, int(most)) : recv(socket, to, most, 0));
    }

    size_t write(const char* bytes, size_t size) {
        if (!alive || !size) return 0;
        return moved(tls ? SSL_write(tls, bytes, int(std::min<size_t>(size, 1 << 20)))
                         : send(socket, bytes, size, MSG_NOSIGNAL));
    }

    void take(std::string_view bytes) {
        if (speaks == Unknown) speaks = bytes[0] > 1 ? Http : Game;
        if (speaks == Http) {
            request += bytes;
            alive = request.size() < 1 << 16;
            last = request.find("\r\n\r\n") != request.npos;
            if (last) out = webAnswer(request, world.options, tls != nullptr, package);
            return;
        }
        if (!session) session = std::make_unique<Session>(world);
        frames.add(bytes);
    }

    bool serveNext() {
        uint32_t id;
        std::string_view body;
        if (!session || session->ended || !frames.next(id, body)) return false;
        if (traces) trace('>', id, body);
        world.take(*session, id, body);
        return true;
    }

    void say(const std::string& more) {
        out += more;
        FrameReader said;
        if (traces) said.add(more);
        uint32_t id;
        std::string_view body;
        while (said.next(id, body)) trace('<', id, body);
    }

    bool readPackage() {  // only the next part: the client may be slow, or never read it
        out.resize(1 << 20);
        out.resize(size_t(package.read(out.data(), std::streamsize(out.size())).gcount()));
        return !out.empty();
    }

    bool receiveMore() {
        char buffer[1 << 16];
        const size_t size = receive(buffer, sizeof buffer);
        if (size) take({buffer, size});
        return size > 0;
    }

public:
    const int socket;
    bool alive = true;

    Client(World& world, int socket, SSL_CTX* encrypted, bool traces)
        : world(world), tls(encrypted ? SSL_new(encrypted) : nullptr), traces(traces), socket(socket) {
        if (!tls) return;
        SSL_set_fd(tls, socket);
        SSL_set_accept_state(tls);
    }

    ~Client() {
        SSL_free(tls);
        close(socket);
    }

    Client(const Client&) = delete;

    bool plays() const { return session && session->role; }
    bool waits() const { return !out.empty(); }
    bool hasMore() const { return more; }  // requests for which there was no time

    void step() {
        const auto end = std::chrono::steady_clock::now() + MOST_AT_ONCE;
        do more = serveNext() || receiveMore();
        while (more && std::chrono::steady_clock::now() < end);
        if (session) {
            alive = alive && !frames.broken() && out.size() - sent <= MOST_WAITING;
            world.tick(*session);
            say(session->takeOut());
            last = session->ended;
        }
        while (const size_t size = write(out.data() + sent, out.size() - sent)) sent += size;
        if (sent * 2 > out.size()) out.erase(0, std::exchange(sent, 0));  // rarely, because it moves all the rest
        if (last && out.empty() && !readPackage()) alive = false;
    }
};
}  // namespace

struct Server::Sockets {
    World& world;
    std::string address;
    int listener = -1;
    SSL_CTX* encrypted = nullptr;
    bool traces = false;
    std::vector<std::unique_ptr<Client>> clients;

    void open(const Options& options) {
        traces = options.traces;
        std::signal(SIGPIPE, SIG_IGN);  // OpenSSL writes to closed connections, and the signal would end this program
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_port = htons(uint16_t(options.port));
        const int on = 1;
        listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
        setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
        if (inet_pton(AF_INET, options.host.c_str(), &place.sin_addr) != 1)
            return report({"practice: ", options.host, " is no address to listen on"});
        if (bind(listener, reinterpret_cast<sockaddr*>(&place), sizeof place) || listen(listener, 50))
            return report({"practice: port ", options.port, " cannot be used: ", strerror(errno)});
        if (!options.certificate.empty() && !encrypt(options))
            return report({"practice: ", options.certificate, " and ", options.key, " are no certificate and its key"});
        socklen_t size = sizeof place;
        getsockname(listener, reinterpret_cast<sockaddr*>(&place), &size);
        const std::string host = options.host == "0.0.0.0" ? "127.0.0.1" : options.host;
        address = (encrypted ? "https://" : "http://") + host + ":" + std::to_string(ntohs(place.sin_port));
    }

    ~Sockets() {
        clients.clear();
        SSL_CTX_free(encrypted);
        if (listener >= 0) close(listener);
    }

    bool encrypt(const Options& options) {
        encrypted = SSL_CTX_new(TLS_server_method());
        SSL_CTX_set_min_proto_version(encrypted, TLS1_2_VERSION);
        SSL_CTX_set_mode(encrypted, SSL_MODE_ENABLE_PARTIAL_WRITE | SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER);
        return SSL_CTX_use_certificate_chain_file(encrypted, options.certificate.c_str()) == 1 &&
               SSL_CTX_use_PrivateKey_file(encrypted, options.key.c_str(), SSL_FILETYPE_PEM) == 1;
    }

    void poll(int milliseconds) {
        if (address.empty()) return;
        const bool busy = std::any_of(clients.begin(), clients.end(), [](auto& client) { return client->hasMore(); });
        if (milliseconds && !busy) {
            std::vector<pollfd> watched{{listener, POLLIN, 0}};
            for (auto& client : clients)
                watched.push_back({client->socket, short(client->waits() ? POLLOUT : POLLIN), 0});
            ::poll(watched.data(), watched.size(), milliseconds);
        }
        for (int next; (next = accept4(listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0;) {
            clients.push_back(std::make_unique<Client>(world, next, encrypted, traces));
            if (clients.size() <= MOST_CLIENTS) continue;
            // Drops the oldest connection whose player isn't in the game. If all others play, that is the new one.
            clients.erase(std::find_if(clients.begin(), clients.end(), [](auto& client) { return !client->plays(); }));
        }
        for (auto& client : clients)
            if (!guarded([&] { client->step(); }, "the practice game")) client->alive = false;
        clients.erase(std::remove_if(clients.begin(), clients.end(), [](auto& client) { return !client->alive; }),
                      clients.end());
    }
};

Server::Server(World& world, const Options& options) : _sockets(new Sockets{world}) { _sockets->open(options); }
Server::~Server() = default;
const std::string& Server::address() const { return _sockets->address; }
void Server::poll(int milliseconds) { _sockets->poll(milliseconds); }
}  // namespace practice
