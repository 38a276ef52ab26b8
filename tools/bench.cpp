#include "benches/bench.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <map>

using Run = void (*)(const std::vector<std::string>&);

static std::map<std::string, Run>& benches() {
    static std::map<std::string, Run> all;
    return all;
}

Bench::Bench(const char* name, Run run) { benches()[name] = run; }

void figure(const char* name, double value) {
    printf("%s %.4g\n", name, value);
    fflush(stdout);
}

double seconds() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }
double processorSeconds() { return double(clock()) / CLOCKS_PER_SEC; }

double residentMegabytes(bool peak) {
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;)
        if (word == (peak ? "VmHWM:" : "VmRSS:") && status >> word) return std::stod(word) / 1024;
    return 0;
}

double median(std::vector<double> values) {
    if (values.empty()) return 0;
    std::nth_element(values.begin(), values.begin() + long(values.size() / 2), values.end());
    return values[values.size() / 2];
}

int main(int count, char** words) {
    const auto found = count > 1 ? benches().find(words[1]) : benches().end();
    if (found == benches().end()) {
        for (auto& [name, run] : benches()) printf("%s\n", name.c_str());
        return count > 1;
    }
    found->second(std::vector<std::string>(words + 2, words + count));
}
