#include "platform/device/store.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <cstdio>
#include <future>
#include <map>
#include <utility>

#include "platform/words.h"

std::unique_ptr<Store> store = std::make_unique<Store>();
std::function<void(const std::string&, StoreFault)> onStoreFault;

// The file exists but can't be read: the disk is failing, or it is a folder.
static bool isUnreadable(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return errno == EIO;
    std::vector<char> part(1 << 16);
    ssize_t size = 0;
    while ((size = read(file, part.data(), part.size())) > 0) {
    }
    close(file);
    return size < 0;
}

// The address for reading the file alone. Otherwise SQLite creates more files beside it, if it may write there.
static std::string asItLies(const std::string& path) {
    std::string address = "file:";
    for (const char letter : path) {
        char code[] = "%00";
        snprintf(code, sizeof code, "%%%02x", static_cast<unsigned char>(letter));
        address += code;
    }
    return address + "?immutable=1";
}

struct Store::File {
    std::string path;
    sqlite3* database = nullptr;
    sqlite3_stmt *reading = nullptr, *writing = nullptr;
    std::future<void> checkpoint;
    std::map<std::string, std::string, std::less<>> waiting;  // texts that aren't written yet
    bool failing = false;                                     // writing fails, and the player has been told
    bool alone = false;                                       // no other program may open it meanwhile

    explicit File(std::string file) : path(std::move(file)) { open(); }

    ~File() {
        if (!waiting.empty()) write();
        close();
    }

    // SQLITE_ERROR means that even the store's own statements fail, so the schema is damaged. SQLITE_READONLY means a
    // damaged header if file and folder are in fact writable.
    bool damaged(int result) const {
        return result == SQLITE_CORRUPT || result == SQLITE_NOTADB || result == SQLITE_ERROR ||
               (result == SQLITE_READONLY && access(path.c_str(), W_OK) == 0 &&
                access(path.substr(0, path.rfind('/')).c_str(), W_OK) == 0) ||
               ((result == SQLITE_IOERR || result == SQLITE_CANTOPEN) && isUnreadable(path));
    }

    static void tell(const std::string& file, const Words& what, StoreFault fault) {
        report({file, what});
        if (onStoreFault) onStoreFault(file, fault);
    }

    void open() {
        const bool isShut = access(path.c_str(), F_OK) == 0 && access(path.c_str(), W_OK) != 0;
        int result = isShut ? SQLITE_READONLY : tryOpen();
        if (damaged(result)) result = beginAnew();
        // When the disk is full, the log's index can't be created. It isn't needed while only one program uses the
        // file.
        alone = result == SQLITE_IOERR;
        if (alone) result = tryOpen("PRAGMA locking_mode = EXCLUSIVE");
        if (result != SQLITE_OK) keepNothing(result);
    }

    // Reads all texts that can be read, but saves nothing from now on.
    void keepNothing(int why) {
        const std::string file = std::exchange(path, "");
        alone = false;
        tryOpen();
        readFrom(asItLies(file));
        if (access((file + "-wal").c_str(), F_OK) == 0) readFrom(file);  // newer texts may be in the log
        tell(file, {" cannot be written, nothing will be kept: ", sqlite3_errstr(why)}, StoreFault::Unusable);
    }

    int tryOpen(const char* manner = "") {
        close();
        const auto prepare = [this](const char* sql, sqlite3_stmt*& made) {
            return sqlite3_prepare_v3(database, sql, -1, SQLITE_PREPARE_PERSISTENT, &made, nullptr);
        };
        int result = sqlite3_open(path.empty() ? ":memory:" : path.c_str(), &database);
        if (!result) result = sqlite3_busy_timeout(database, 200);
        if (!result) result = sqlite3_exec(database, manner, nullptr, nullptr, nullptr);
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

    int beginAnew() {
        close();
        const std::string aside = path + ".damaged";
        int moved = 0;
        for (const char* part : {"-wal", ""}) {
            remove((aside + part).c_str());
            moved = rename((path + part).c_str(), (aside + part).c_str());
        }
        if (moved != 0) return SQLITE_CORRUPT;
        tell(path, " is damaged and set aside", StoreFault::SetAside);
        remove((path + "-shm").c_str());
        const int result = tryOpen();
        if (result == SQLITE_OK) readFrom(aside);
        return result;
    }

    // Reads the rows from both ends, up to any damage in the middle.
    void readFrom(const std::string& file) {
        sqlite3* old = nullptr;
        sqlite3_open_v2(file.c_str(), &old, SQLITE_OPEN_READWRITE | SQLITE_OPEN_URI, nullptr);
        sqlite3_db_config(old, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
        // Also reads a database that was cut off.
        sqlite3_exec(old, "PRAGMA writable_schema = ON", nullptr, nullptr, nullptr);
        sqlite3_exec(database, "BEGIN", nullptr, nullptr, nullptr);
        for (const char* rows : {"SELECT key, value FROM store", "SELECT key, value FROM store ORDER BY key DESC"}) {
            sqlite3_stmt* each = nullptr;
            sqlite3_prepare_v2(old, rows, -1, &each, nullptr);
            while (sqlite3_step(each) == SQLITE_ROW) {
                for (const int column : {0, 1})
                    sqlite3_bind_value(writing, column + 1, sqlite3_column_value(each, column));
                sqlite3_step(writing);
                sqlite3_reset(writing);
            }
            sqlite3_finalize(each);
        }
        sqlite3_exec(database, "COMMIT", nullptr, nullptr, nullptr);
        sqlite3_close(old);
    }

    void close() {
        if (checkpoint.valid()) checkpoint.get();
        sqlite3_finalize(reading);
        sqlite3_finalize(writing);
        sqlite3_close(database);
        reading = writing = nullptr;
        database = nullptr;
    }

    // Any access can discover damage. Then a new file is begun, and `run` is tried again.
    template <class Try>
    int attempt(Try run) {
        int result = run();
        if (!damaged(result)) return result;
        if (result = beginAnew(); result != SQLITE_OK) keepNothing(result);
        return run();
    }

    std::string read(std::string_view key) {
        if (const auto found = waiting.find(key); found != waiting.end()) return found->second;
        std::string value;
        const int result = attempt([&] {
            sqlite3_bind_text(reading, 1, key.data(), int(key.size()), SQLITE_STATIC);
            const int found = sqlite3_step(reading);
            if (found == SQLITE_ROW)
                value.assign(static_cast<const char*>(sqlite3_column_blob(reading, 0)),
                             size_t(sqlite3_column_bytes(reading, 0)));
            sqlite3_reset(reading);
            return found;
        });
        if (result != SQLITE_ROW && result != SQLITE_DONE) report({"the store fails: ", sqlite3_errstr(result)});
        return value;
    }

    // Writes all waiting texts, or none of them.
    void write() {
        const auto command = [this](const char* sql) { return sqlite3_exec(database, sql, nullptr, nullptr, nullptr); };
        const auto all = [&] {
            int last = command("BEGIN");
            for (auto text = waiting.begin(); text != waiting.end() && last == SQLITE_OK; ++text) {
                const auto& [key, value] = *text;
                sqlite3_bind_text(writing, 1, key.data(), int(key.size()), SQLITE_STATIC);
                sqlite3_bind_text(writing, 2, value.data(), int(value.size()), SQLITE_STATIC);
                sqlite3_step(writing);
                last = sqlite3_reset(writing);
            }
            if (last == SQLITE_OK) last = command("COMMIT");
            if (!sqlite3_get_autocommit(database)) command("ROLLBACK");
            return last;
        };
        int result = attempt(all);
        // When the disk is full, the log can't grow. But it starts again from the beginning once the database contains
        // all of it.
        if ((result == SQLITE_FULL || result == SQLITE_IOERR) && command("PRAGMA wal_checkpoint(RESTART)") == SQLITE_OK)
            result = attempt(all);
        if (result == SQLITE_OK) {
            failing = false;
            waiting.clear();
            if (alone) open();  // there is room again, so other programs may open the file, too
            return;
        }
        const bool busy = result == SQLITE_BUSY;  // another client is using the file: try again next time
        if (!busy && !std::exchange(failing, true))
            tell(path, {" cannot be written: ", sqlite3_errstr(result)}, StoreFault::Full);
    }
};

Store::Store(std::string path) : _file(std::make_unique<File>(std::move(path))) {}
Store::~Store() = default;
std::string Store::get(std::string_view key) const { return _file->read(key); }
void Store::set(std::string_view key, std::string_view text) { setAll({{std::string(key), std::string(text)}}); }

void Store::setAll(const std::vector<std::pair<std::string, std::string>>& texts) {
    for (const auto& [key, text] : texts) _file->waiting[key] = text;
    _file->write();
}
