#pragma once
#include <atomic>
#include <memory>
#include <mutex>

// Whatever is made of files and outlives what asked for it stands in a FromFiles: it is made when it is first wanted,
// on any thread, and made anew once the files are others.
//     const Scores& scores() {
//         static FromFiles<Scores> all(readScores);  // without a function it begins empty, as a map that is filled
//         return *all;
//     }
void forgetFiles();  // after an update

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
    std::shared_ptr<T> hold() {  // for whoever still needs it when it is forgotten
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
        std::shared_ptr<T> old;  // ends when others can have the new one
        const std::lock_guard lock(_making);
        _known = nullptr;
        old.swap(_made);
    }
};
