#pragma once
#include <string>

// Only one program at a time may work with a file. The lock is a file beside it (FILE.lock). It is released when the
// program ends, even by a crash.
class FileLock {
public:
    // Waits up to `patience` seconds; "" needs no lock.
    explicit FileLock(const std::string& file, double patience = 0);
    ~FileLock();
    FileLock(const FileLock&) = delete;
    bool taken() const { return _taken; }  // another program holds the lock

    // Calls the program that holds the lock, and waits until it has noticed. False when it hasn't in time, or when it
    // has ended and this program now holds the lock.
    bool call(double seconds);
    bool called() const;  // for the holder of the lock: somebody has called since the last check

private:
    int _file = -1;
    bool _taken = false;
    void tryToTake();
};
