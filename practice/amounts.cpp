#include "practice/amounts.h"

#include <algorithm>

#include "practice/refusal.h"
#include "tables/drop.h"

namespace practice {

Amounts times(Amounts amounts, int64_t factor) {
    require(factor >= 0);
    for (List::Pair& amount : amounts) {
        require(amount.count >= 0 && (!factor || amount.count <= MOST_HELD / factor));
        amount.count *= factor;
    }
    return amounts;
}

Amounts& operator+=(Amounts& to, const Amounts& more) {
    for (const List::Pair& amount : more) {
        auto same = std::find_if(to.begin(), to.end(), [&](auto& other) { return other.id == amount.id; });
        if (same == to.end()) same = to.insert(same, {amount.id, 0});
        require(amount.count >= 0 && amount.count <= MOST_HELD - same->count);
        same->count += amount.count;
    }
    return to;
}

Amounts rollDrop(int64_t dropId, std::mt19937_64& random) {
    Amounts drop;
    drop += g_getRandomDropReward(dropId, [&](int64_t least, int64_t most) {
        return least + int64_t(random() % uint64_t(std::max<int64_t>(most - least + 1, 1)));
    });
    return drop;
}
}  // namespace practice
