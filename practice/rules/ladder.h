#pragma once

namespace practice {

// The ladder and the champion tournament of all servers are praised by one request: it is meant for the best three
// that the client was told last. For `session.remembered`.
struct LastPodium {
    bool ofLadder = false;
};
}  // namespace practice
