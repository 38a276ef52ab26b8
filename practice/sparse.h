#pragma once
#include <deque>
#include <random>
#include <string>

#include "proto/message.h"

// The sparse mode, `World::Options::sparse`: the practice game behaves like a server that sends only what it must. The
// rules stay the same. These functions change all messages on their way between rules and client.
namespace practice {
struct Session;

namespace sparse {
// Whether a server must push this message. With few exceptions, the client has to request what it can request.
bool isPromised(const MessageType&);
// The position of an answer among `frames`; the frames of its request begin at `from`. Clients may rely on changes of
// heroes and items before the answer. All other changes follow it.
size_t placeOfAnswer(std::string_view frames, size_t from);
// Removes optional data from a message to the client, and changes ids of players and servers as other servers might.
void prune(const Session&, const MessageType&, void* message);
void understand(const Session&, const MessageType&, void* request);  // changes such ids in a request back
}  // namespace sparse

// The frames that a client has yet to receive. Each can be late, and the pushes that follow an answer never arrive
// together with it.
class LateLine {
public:
    std::string pass(const Session&, std::string frames, int64_t now);  // returns the frames that are due
    bool waits() const { return !_frames.empty(); }

private:
    struct Frame {
        int64_t due;
        bool answers;
        std::string bytes;
    };

    std::deque<Frame> _frames;
};
}  // namespace practice
