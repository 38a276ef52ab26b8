#pragma once
#include "practice/world.h"

namespace practice {

// The practice game on a socket. One port serves the game connection and the HTTP backends, whose answers are files of
// practice/http/. So every address setting of the client can be `address()`.
class Server {
public:
    struct Options {
        std::string host = "127.0.0.1";  // the default accepts only connections from this device
        int port = 10003;                // 0: any free port
        std::string certificate, key;    // PEM files; with them the connection is encrypted
        bool traces = false;             // prints the messages; not needed if the client in the same process does
    };

    Server(World&, const Options&);
    explicit Server(World& world) : Server(world, Options()) {}
    ~Server();

    const std::string& address() const;  // "http://127.0.0.1:10003"; "" if it could not start, which is reported
    void poll(int milliseconds = 0);     // call once a frame; a separate server program can wait here for messages

private:
    struct Sockets;
    std::unique_ptr<Sockets> _sockets;
};
}  // namespace practice
