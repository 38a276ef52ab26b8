#pragma once
#include <deque>
#include <random>
#include <string>

#include "proto/message.h"

// The manner of a server that says no more than it must, `World::Options::sparse`. The rules stay the same: all that
// they send passes through here on its way to the client, and what the client asks on its way to them.
namespace practice {
struct Session;

namespace sparse {
// Whether a server has to tell this unasked. What the client can ask for, it has to ask for, with few exceptions.
bool isPromised(const MessageType&);
// Of an answer among `frames`, whose request begins at `from`: behind the changes of heroes and items, on which clients
// may rely, and before all others.
size_t placeOfAnswer(std::string_view frames, size_t from);
// Leaves out of an answer or a push what needn't be in it, and gives strangers the names that other servers may give.
void prune(const Session&, const MessageType&, void* message);
void understand(const Session&, const MessageType&, void* request);  // the names back again
}  // namespace sparse

// What a client is still to get. Everything may be late, and the changes that go with an answer
// never come in the same moment as it.
class LateLine {
public:
    std::string pass(const Session&, std::string frames, int64_t now);  // gives what is due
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
