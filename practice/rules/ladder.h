#pragma once

namespace practice {

// One request praises players both of the ladder and of the champion tournament of all servers. It means the best three
// that the client was sent last, which this notes. Use it with `session.remembered`.
struct LastPodium {
    bool ofLadder = false;
};
}  // namespace practice
