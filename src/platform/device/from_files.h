#pragma once
#include <atomic>
#include <memory>
#include <mutex>

// Holds data that is made from files and kept for the whole run. The data is made on first use, on any thread. After an
// update of the files it is made again.
//     const Scores& scores() {
//         static FromFiles<Scores> all(readScores);  // without a function it starts as an empty T
//         return *all;
//     }
void forgetFiles();  // call it after an update

class KeptOfFiles {
protected:
    KeptOfFiles();
    virtual ~KeptOfFiles();
    virtual void forget() = 0;
    friend void forgetFiles();
};

template <class T>
class FromFiles : KeptOfFiles {
public:
    explicit FromFiles(T (*make)() = [] { return T(); }) : _make(make) {}

    T& operator*() {
        T* const known = _known.load(std::memory_order_acquire);
        return known ? *known : *hold();
    }

    T* operator->() { return &**this; }

    std::shared_ptr<T> hold() {  // keeps the data alive, even after forgetFiles()
        const std::lock_guard lock(_making);
        if (!_made) _made.reset(new T(_make()));
        _known = _made.get();
        return _made;
    }

private:
    T (*const _make)();
    std::mutex _making;
    std::shared_ptr<T> _made;
    std::atomic<T*> _known = nullptr;

    void forget() override {
        std::shared_ptr<T> old;  // destroyed after the lock is released
        const std::lock_guard lock(_making);
        _known = nullptr;
        old.swap(_made);
    }
};
