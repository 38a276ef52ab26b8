#include "platform/crew.h"

#include <algorithm>
#include <utility>

Crew& Crew::get() {
    static Crew only;
    return only;
}

// Even on a single processor there is one extra thread. Otherwise jobs from `addLast` would never run.
static constexpr unsigned MOST = 8;
Crew::Crew(unsigned processors) : _others(std::clamp(processors, 2u, MOST) - 1) {}

Crew::~Crew() {
    {
        const std::lock_guard lock(_mutex);
        _ends = true;
        _jobs.clear();
    }
    _work.notify_all();
    for (std::thread& thread : _threads) thread.join();
}

void Crew::next(std::unique_lock<std::mutex>& lock) {
    std::function<void()> job = std::move(_jobs.front());
    _jobs.pop_front();
    _last = std::min(_last, _jobs.size());
    ++_running;
    lock.unlock();
    job();
    job = nullptr;  // destroying what the job has captured may take long: do it unlocked
    lock.lock();
    --_running;
    _done.notify_all();
}

void Crew::add(std::function<void()> job) { add(std::move(job), false); }
void Crew::addLast(std::function<void()> job) { add(std::move(job), true); }

void Crew::add(std::function<void()> job, bool last) {
    if (_threads.empty())
        for (unsigned i = 0; i < _others; ++i)
            _threads.emplace_back([this] {
                std::unique_lock lock(_mutex);
                while (!_ends) {
                    if (_jobs.empty())
                        _work.wait(lock);
                    else
                        next(lock);
                }
            });
    {
        const std::lock_guard lock(_mutex);
        _jobs.insert(last ? _jobs.end() : _jobs.end() - ptrdiff_t(_last), std::move(job));
        _last += last;
    }
    _work.notify_one();
}

void Crew::finish() {
    std::unique_lock lock(_mutex);
    while (!_jobs.empty()) next(lock);
    _done.wait(lock, [this] { return _running == 0; });
}

void Crew::finish(const std::atomic<int>& left) {
    if (left == 0) return;
    std::unique_lock lock(_mutex);
    while (left > 0) {
        const bool onlyLast = _jobs.size() == _last;  // a job from `addLast` could take longer than `left`
        if (_jobs.empty() || (onlyLast && !_threads.empty()))
            _done.wait(lock);
        else
            next(lock);
    }
}

bool Crew::isBusy() {
    const std::lock_guard lock(_mutex);
    return _running > 0 || !_jobs.empty();
}
