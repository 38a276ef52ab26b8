#pragma once
#include "practice/world.h"

namespace practice {

// The practice game on a socket. One port serves the game line and, as plain files of practice/http/, the HTTP backends
// that a client asks: every address setting of the client may be `address()`.
class Server {
public:
    struct Options {
        std::string host = "127.0.0.1";  // who may connect: this device alone, unless told otherwise
        int port = 10003;                // 0 for any that is free
        std::string certificate, key;    // PEM files; with them the line is encrypted
        bool traces = false;             // of a client in its own program, that one already does
    };
    Server(World&, const Options&);
    explicit Server(World& world) : Server(world, Options()) {}
    ~Server();

    const std::string& address() const;  // "http://127.0.0.1:10003"; "" when it could not start, which is reported
    void poll(int milliseconds = 0);     // once a frame; a program of its own lets it wait for something to do

private:
    struct Sockets;
    std::unique_ptr<Sockets> _sockets;
};
}  // namespace practice
