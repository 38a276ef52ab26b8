#pragma once
#include <atomic>
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

// The other cores, for work that nobody needs before the end of the frame. Its threads sleep between frames and end
// with the program. A job never throws, and touches nothing that may change meanwhile.
class Crew {
public:
    static Crew& get();
    explicit Crew(unsigned processors = std::thread::hardware_concurrency());
    ~Crew();

    void add(std::function<void()> job);
    void addLast(std::function<void()> job);    // waits for those that `add` brings later, too
    void finish();                              // helps until everything that was added is done
    void finish(const std::atomic<int>& left);  // until jobs have counted this down
    bool isBusy();

private:
    std::mutex _mutex;
    std::condition_variable _work, _done;
    std::deque<std::function<void()>> _jobs;
    size_t _last = 0;  // of them, at the end
    size_t _running = 0;
    bool _ends = false;
    const unsigned _others;  // threads, once there is work
    std::vector<std::thread> _threads;
    void next(std::unique_lock<std::mutex>&);
    void add(std::function<void()> job, bool last);
};
