#pragma once
#include <string>

// One program at a time may work with a file. The lock lies beside it (FILE.lock) and ends with the program, however
// that ends.
class FileLock {
public:
    explicit FileLock(const std::string& file, double patience = 0);  // "" needs none; waits so many seconds for it
    ~FileLock();
    FileLock(const FileLock&) = delete;
    bool taken() const { return _taken; }  // by another program

    // Who finds it taken can call the other program, which answers as soon as it looks. False: not in time, or it has
    // ended meanwhile, and the file is no longer taken.
    bool call(double seconds);
    bool called() const;  // for that one: somebody has called since the last look

private:
    int _file = -1;
    bool _taken = false;
    void tryToTake();
};
