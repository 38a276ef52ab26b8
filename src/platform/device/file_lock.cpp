#include "platform/device/file_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

// `call` writes a byte into the lock file, and the other program removes it as its answer.
static bool isEmpty(int file) {
    struct stat status {};
    return fstat(file, &status) != 0 || status.st_size == 0;
}

static void makeEmpty(int file) {
    while (ftruncate(file, 0) != 0 && errno == EINTR) {
    }
}

static constexpr useconds_t PAUSE = 20000;

FileLock::FileLock(const std::string& file, double patience) {
    if (file.empty()) return;
    _file = open((file + ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (_file < 0) return;  // a folder without write access needs no lock
    tryToTake();
    for (double waited = 0; _taken && waited < patience; waited += PAUSE / 1e6) {
        usleep(PAUSE);
        tryToTake();
    }
}

void FileLock::tryToTake() {
    _taken = flock(_file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (!_taken) makeEmpty(_file);
}

FileLock::~FileLock() {
    if (_file >= 0) close(_file);
}

bool FileLock::call(double seconds) {
    if (pwrite(_file, "!", 1, 0) != 1) return false;
    for (double waited = 0; waited < seconds; waited += PAUSE / 1e6) {
        if (isEmpty(_file)) return true;
        usleep(PAUSE);
        tryToTake();
        if (!_taken) return false;
    }
    makeEmpty(_file);
    return false;
}

bool FileLock::called() const {
    if (_file < 0 || isEmpty(_file)) return false;
    makeEmpty(_file);
    return true;
}
