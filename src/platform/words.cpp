#include "platform/words.h"

#include <cstdio>
#include <mutex>
#include <set>

std::function<void(const std::string&)> onReport;
void report(const Words& problem) {
    static std::set<std::string> said;
    static std::mutex mutex;  // files are read ahead on other threads
    if (const std::lock_guard lock(mutex); said.insert(problem.text).second)
        fprintf(stderr, "%s\n", problem.text.c_str());
    if (onReport) onReport(problem.text);
}

Words::Words(int number) : text(std::to_string(number)) {}
Words::Words(long number) : text(std::to_string(number)) {}
Words::Words(long long number) : text(std::to_string(number)) {}
Words::Words(size_t number) : text(std::to_string(number)) {}
Words::Words(std::initializer_list<Words> parts) {
    for (const Words& part : parts) text += part.text;
}
