#pragma once
#include <atomic>
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

// Worker threads on the other cores, for work whose result isn't needed before the end of the frame. The threads sleep
// while there is no job, and end with the program. A job must not throw, and must not touch anything that may change
// while it runs.
class Crew {
public:
    static Crew& get();
    explicit Crew(unsigned processors = std::thread::hardware_concurrency());
    ~Crew();

    void add(std::function<void()> job);
    void addLast(std::function<void()> job);    // runs after all jobs from `add`, even later ones
    void finish();                              // helps until everything that was added is done
    void finish(const std::atomic<int>& left);  // helps until the jobs have counted `left` down to 0
    bool isBusy();

private:
    std::mutex _mutex;
    std::condition_variable _work, _done;
    std::deque<std::function<void()>> _jobs;
    size_t _last = 0;  // how many jobs at the end of `_jobs` came from `addLast`
    size_t _running = 0;
    bool _ends = false;
    const unsigned _others;  // number of threads; they start with the first job
    std::vector<std::thread> _threads;
    void next(std::unique_lock<std::mutex>&);
    void add(std::function<void()> job, bool last);
};
