#pragma once

namespace practice {

// One request praises players both of the ladder and of the champion tournament of all servers. It means the ranking
// whose best three the client was sent last. `ofLadder` tells whether that was the ladder. Use it with
// `session.remembered`.
struct LastPodium {
    bool ofLadder = false;
};
}  // namespace practice
