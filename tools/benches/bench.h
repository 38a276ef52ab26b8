#pragma once
#include <string>
#include <vector>

// A benchmark: one source file in tools/benches/, found by the build. Prints its figures with `figure`.
//     BENCH(icons) { figure("icon_us", …); }
struct Bench {
    Bench(const char* name, void (*run)(const std::vector<std::string>& arguments));
};

#define BENCH(name)                                            \
    static void bench_##name(const std::vector<std::string>&); \
    static const Bench benchOf_##name(#name, bench_##name);    \
    static void bench_##name([[maybe_unused]] const std::vector<std::string>& arguments)

void figure(const char* name, double value);  // "name value"
double seconds();                             // steady wall time
double processorSeconds();                    // of this process
double residentMegabytes(bool peak = false);  // memory of this process; `peak`: the most so far
double median(std::vector<double> values);
