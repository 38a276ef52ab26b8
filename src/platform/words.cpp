#include "platform/words.h"

#include <cstdio>
#include <mutex>
#include <set>

std::function<void(const std::string&)> onReport;

void report(const Words& problem) {
    if (onReport) return onReport(problem.text);  // the listener replaces the log
    static constexpr size_t MOST = 3000;          // lines: a faulty server could cause any number of them
    static std::set<std::string> said;
    static std::mutex mutex;  // files are read ahead on other threads
    if (const std::lock_guard lock(mutex); said.size() < MOST && said.insert(problem.text).second)
        fprintf(stderr, "%s\n%s", problem.text.c_str(), said.size() == MOST ? "No further problems are told.\n" : "");
}

Words::Words(int number) : text(std::to_string(number)) {}
Words::Words(long number) : text(std::to_string(number)) {}
Words::Words(long long number) : text(std::to_string(number)) {}
Words::Words(size_t number) : text(std::to_string(number)) {}

Words::Words(std::initializer_list<Words> parts) {
    for (const Words& part : parts) text += part.text;
}
