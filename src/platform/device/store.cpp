#include "platform/device/store.h"

#include <sqlite3.h>
#include <unistd.h>

#include <cstdio>
#include <future>

#include "platform/words.h"

std::unique_ptr<Store> store = std::make_unique<Store>();

struct Store::File {
    std::string path;
    sqlite3* database = nullptr;
    sqlite3_stmt *reading = nullptr, *writing = nullptr;
    std::future<void> checkpoint;

    explicit File(std::string file) : path(std::move(file)) { open(); }
    ~File() { close(); }

    // SQLITE_ERROR: its own statements make no sense to it, so that the damage lies in the schema. SQLITE_READONLY,
    // though the file may be written: in its header.
    bool damaged(int result) const {
        return result == SQLITE_CORRUPT || result == SQLITE_NOTADB || result == SQLITE_ERROR ||
               (result == SQLITE_READONLY && access(path.c_str(), W_OK) == 0);
    }
    void open() {
        int result = tryOpen();
        if (damaged(result)) {
            setAside();
            result = tryOpen();
        }
        if (result == SQLITE_OK) return;
        report({path, " cannot be opened, nothing will be kept: ", sqlite3_errstr(result)});
        close();
        path.clear();
        tryOpen();
    }
    int tryOpen() {
        const auto prepare = [this](const char* sql, sqlite3_stmt*& made) {
            return sqlite3_prepare_v3(database, sql, -1, SQLITE_PREPARE_PERSISTENT, &made, nullptr);
        };
        int result = sqlite3_open(path.empty() ? ":memory:" : path.c_str(), &database);
        if (!result) result = sqlite3_busy_timeout(database, 200);
        if (!result)
            result = sqlite3_exec(database,
                                  "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;"
                                  "CREATE TABLE IF NOT EXISTS store (key TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID",
                                  nullptr, nullptr, nullptr);
        if (!result) result = prepare("SELECT value FROM store WHERE key = ?", reading);
        if (!result) result = prepare("INSERT OR REPLACE INTO store VALUES (?, ?)", writing);
        if (!result) sqlite3_wal_hook(database, committed, this);
        return result;
    }
    // Moving the log into the database waits for the disk, so a thread of its own does that.
    static int committed(void* self, sqlite3*, const char*, int loggedPages) {
        constexpr int MOST = 1000;
        File& file = *static_cast<File*>(self);
        if (loggedPages < MOST) return SQLITE_OK;
        if (file.checkpoint.valid() && file.checkpoint.wait_for(std::chrono::seconds(0)) != std::future_status::ready)
            return SQLITE_OK;
        file.checkpoint = std::async(std::launch::async, [path = file.path] {
            sqlite3* own = nullptr;
            if (sqlite3_open_v2(path.c_str(), &own, SQLITE_OPEN_READWRITE, nullptr) == SQLITE_OK)
                sqlite3_exec(own, "PRAGMA wal_checkpoint(PASSIVE)", nullptr, nullptr, nullptr);
            sqlite3_close(own);
        });
        return SQLITE_OK;
    }
    void setAside() {
        report({path, " is damaged and set aside"});
        close();
        rename(path.c_str(), (path + ".damaged").c_str());
        for (const char* part : {"-wal", "-shm"}) remove((path + part).c_str());
    }
    void close() {
        if (checkpoint.valid()) checkpoint.get();
        sqlite3_finalize(reading), sqlite3_finalize(writing);
        sqlite3_close(database);
        reading = writing = nullptr, database = nullptr;
    }

    // Runs a statement with its texts; gives the first column of the first row. Damage may show at any time.
    std::string run(sqlite3_stmt* File::*statement, std::initializer_list<std::string_view> texts) {
        for (bool again : {true, false}) {
            sqlite3_stmt* const ready = this->*statement;
            int place = 0;
            for (std::string_view text : texts)
                sqlite3_bind_text(ready, ++place, text.data(), int(text.size()), SQLITE_STATIC);
            const int result = sqlite3_step(ready);
            std::string value;
            if (result == SQLITE_ROW)
                value.assign(static_cast<const char*>(sqlite3_column_blob(ready, 0)),
                             size_t(sqlite3_column_bytes(ready, 0)));
            sqlite3_reset(ready);
            if (again && damaged(result)) {
                setAside();
                open();
                continue;
            }
            if (result != SQLITE_ROW && result != SQLITE_DONE) report({"the store fails: ", sqlite3_errstr(result)});
            return value;
        }
        return "";
    }
};

Store::Store(std::string path) : file(std::make_unique<File>(std::move(path))) {}
Store::~Store() = default;
std::string Store::get(std::string_view key) const { return file->run(&File::reading, {key}); }
void Store::set(std::string_view key, std::string_view text) { file->run(&File::writing, {key, text}); }
void Store::setAll(const std::vector<std::pair<std::string, std::string>>& texts) {
    sqlite3_exec(file->database, "BEGIN", nullptr, nullptr, nullptr);
    for (const auto& [key, text] : texts) set(key, text);
    if (sqlite3_get_autocommit(file->database)) return;  // a failure has ended it, and was reported
    if (const int result = sqlite3_exec(file->database, "COMMIT", nullptr, nullptr, nullptr)) {
        report({"the store fails: ", sqlite3_errstr(result)});
        sqlite3_exec(file->database, "ROLLBACK", nullptr, nullptr, nullptr);
    }
}
