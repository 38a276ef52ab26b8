#pragma once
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
    ~Crew();

    void add(std::function<void()> job);
    void finish();  // helps until everything that was added is done

private:
    std::mutex _mutex;
    std::condition_variable _work, _done;
    std::deque<std::function<void()>> _jobs;
    size_t _running = 0;
    bool _ends = false;
    std::vector<std::thread> _threads;
    void next(std::unique_lock<std::mutex>&);
};
