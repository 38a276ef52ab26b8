#pragma once

namespace practice {
// How many seconds the practice game in this process has computed so far. Benchmarks of the client subtract them,
// because with a real server this work is done elsewhere.
double servedSeconds();
}  // namespace practice
