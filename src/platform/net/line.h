#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

// The format of the messages between client and game server: the length of the rest and the message id, as four bytes
// each with the highest first, then the message.
std::string frameOf(uint32_t id, std::string_view body);

class FrameReader {
public:
    explicit FrameReader(size_t most = size_t(16) << 20) : _most(most) {}  // bytes of the largest message
    void add(std::string_view bytes);
    // False: no message is complete. `id` is then that of the message that has begun, or 0.
    bool next(uint32_t& id, std::string_view& body);  // `body` is valid until the next `add`
    bool broken() const { return _nonsense; }         // the bytes received aren't valid frames; `next` finds no more

private:
    size_t _most;
    std::string _bytes;
    size_t _done = 0;
    bool _nonsense = false;
};

// The connection to the game server. Nothing here waits: all happens while the frame polls.
class GameLine {
public:
    enum State { Closed, Connecting, Open };
    using Take = std::function<void(uint32_t id, std::string_view body)>;  // may close the line and connect anew

    uint32_t arriving = 0;  // the last `poll` has received a further part of a message with this id

    virtual ~GameLine() = default;
    virtual void connect(const std::string& address) = 0;
    virtual void close() = 0;
    virtual State state() const = 0;
    virtual void send(uint32_t id, std::string_view body) = 0;  // dropped unless open
    virtual void poll(const Take&) = 0;                         // once a frame
};

// "http://host" or "host" is plain; "https://host" is encrypted, and the server's certificate always checked. Without a
// port it is 10003.
std::unique_ptr<GameLine> lineNetwork();
