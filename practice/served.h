#pragma once

namespace practice {
// What the game in this process has taken so far. A client of another server does not wait for it: benchmarks of the
// client leave it out.
double servedSeconds();
}  // namespace practice
