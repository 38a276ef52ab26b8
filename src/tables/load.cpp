#include "tables/load.h"

#include <sys/stat.h>

#include <algorithm>
#include <atomic>
#include <charconv>
#include <condition_variable>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <mutex>
#include <thread>
#include <utility>

#include "platform/device/files.h"
#include "platform/words.h"
#include "tables/module.h"

static constexpr size_t MOST_BYTES = 16 << 20;  // the largest module

namespace {
struct Module {
    std::string file;
    size_t size;
    // Identifies the file's content: if it is the same again, the file has not changed. Empty if the file has changed
    // only just now.
    std::vector<int64_t> version;
    std::string_view text;
    std::string installed;  // the installed file that this update's module replaces
    std::string read;       // the content of the installed file, if it is used after all
};

// What a table was last loaded from. If the modules are the same again, nothing needs to be done.
struct Loaded {
    std::vector<std::vector<int64_t>> versions;
    std::vector<size_t> texts;
    std::vector<std::string> faults;
    bool ahead = false;  // read in advance, and not used yet
};

// The state of loading one table from its modules.
struct Loading {
    Table* table;
    std::map<int, Module> parts;
    size_t size = 0;  // of all modules together
    Loaded* last;
    Loaded now;
    ModuleReader::Columns columns;
    std::vector<struct Piece> pieces;
    std::atomic<size_t> open{0};  // pieces that haven't been read yet

    bool isUnchanged() const {
        const auto& versions = now.versions;
        return versions == last->versions && !std::count(versions.begin(), versions.end(), std::vector<int64_t>());
    }
};

// Some lines of a module. A large module is divided among the threads.
struct Piece {
    std::string_view file, text;
    int firstLine;
    char* rows;
    size_t most, size;  // rows
    std::vector<std::string> faults;
};
}  // namespace

static std::map<std::string_view, Loading> findModules(const std::vector<std::string>& folders, std::string_view only,
                                                       std::vector<std::string>& faults) {
    std::map<std::string_view, Loading> found;
    const time_t now = time(nullptr);
    for (const std::string& folder : folders) {
        std::error_code error;
        for (std::filesystem::directory_iterator entry(folder, error), last; entry != last; entry.increment(error)) {
            const std::string& path = entry->path().native();
            const std::string_view name = std::string_view(path).substr(path.rfind('/') + 1);
            const std::string_view table = name.substr(0, name.rfind('_'));
            int part = 0;
            if (name.substr(0, 4) != "TAB_" || (!only.empty() && table != only) || !entry->is_regular_file(error))
                continue;
            const char* const end = name.data() + name.size();
            Table* const known = Table::named(table);
            if (name == table || std::from_chars(table.data() + table.size() + 1, end, part).ptr != end || part < 1 ||
                !known) {
                faults.push_back(path + ": no table has a file of this name");
                continue;
            }
            Loading& loading = found[known->name];
            loading.table = known;
            struct stat file = {};
            stat(path.c_str(), &file);
            Module& module = loading.parts.insert({part, {path, size_t(file.st_size), {}, {}, "", ""}}).first->second;
            if (module.file != path && module.installed.empty()) module.installed = path;
            // The time of a file may be in whole seconds. If it is less than two seconds old, another change could stay
            // unnoticed.
            if (module.file == path && file.st_ctime < now - 2)
                module.version = {int64_t(file.st_dev), int64_t(file.st_ino), int64_t(file.st_ctime), file.st_size};
        }
    }
    return found;
}

// Adds `count` new rows to those of the table, in ascending id.
static void add(Table& table, const char* fresh, size_t count, RowMemory& memory) {
    const auto row = [&](size_t index) { return reinterpret_cast<const Row*>(fresh + index * table.rowSize); };
    size_t ordered = table.size() ? 0 : std::min<size_t>(count, 1);
    while (ordered && ordered < count && row(ordered - 1)->id < row(ordered)->id) ordered++;
    if (ordered == count) return count ? table.setRows(fresh, count) : void();

    std::vector<const Row*> rows;
    for (size_t i = 0; i < table.size(); i++) rows.push_back(table.at(i));
    for (size_t i = 0; i < count; i++) rows.push_back(row(i));
    std::stable_sort(rows.begin(), rows.end(), [](const Row* a, const Row* b) { return a->id < b->id; });
    count = 0;
    for (const Row* each : rows)  // of several rows of an id the last one counts
        if (count && rows[count - 1]->id == each->id)
            rows[count - 1] = each;
        else
            rows[count++] = each;
    char* const merged = memory.cells(count * table.rowSize);
    for (size_t i = 0; i < count; i++) memcpy(merged + i * table.rowSize, rows[i], table.rowSize);
    table.setRows(merged, count);
}

namespace {
// Opening files hardly gets faster with more threads, reading rows does: a few open, the others read what is there.
class Crew {
public:
    using Job = std::function<void(RowMemory&)>;
    std::vector<Job> files;  // taken from the end

    void addRows(Job job) {
        const std::lock_guard lock(_mutex);
        _rows.push_back(std::move(job));
        _changed.notify_one();
    }

    void run() {
        static constexpr size_t MOST = 8;  // more add nothing
        static RowMemory memories[MOST];
        std::vector<std::thread> threads;
        const size_t all = std::min<size_t>({MOST, std::thread::hardware_concurrency(), files.size()});
        for (size_t i = 1; i < all; i++) threads.emplace_back([this, i] { work(memories[i]); });
        work(memories[0]);
        for (std::thread& thread : threads) thread.join();
    }

private:
    static constexpr int MOST_OPENING = 3;
    std::vector<Job> _rows;
    int _opening = 0, _busy = 0;
    std::mutex _mutex;
    std::condition_variable _changed;

    void work(RowMemory& memory) {
        std::unique_lock lock(_mutex);
        while (!files.empty() || !_rows.empty() || _busy) {
            const bool opens = !files.empty() && _opening < MOST_OPENING;
            if (!opens && _rows.empty()) {
                _changed.wait(lock);
                continue;
            }
            auto& from = opens ? files : _rows;
            const Job job = std::move(from.back());
            from.pop_back();
            _opening += opens;
            _busy++;
            lock.unlock();
            job(memory);
            lock.lock();
            _opening -= opens;
            _busy--;
            _changed.notify_all();
        }
    }
};
}  // namespace

static std::string_view withoutMark(std::string_view text) {  // removes the byte order mark that some editors write
    constexpr std::string_view MARK = "\xEF\xBB\xBF";
    return text.substr(text.substr(0, MARK.size()) == MARK ? MARK.size() : 0);
}

// Reads all modules of a table into the buffer `to`.
static void readTexts(Loading& loading, char* to) {
    for (auto& [part, module] : loading.parts) {
        if (module.size > MOST_BYTES) {
            loading.now.faults.push_back(module.file + ": larger than 16 MB");
        } else {
            std::ifstream file(module.file, std::ios::binary);
            file.read(to, std::streamsize(module.size));
            module.text = withoutMark({to, size_t(file.gcount())});
            to += module.size;
        }
        loading.now.texts.push_back(std::hash<std::string_view>()(module.text) + module.size);
    }
}

static bool hasRows(const Table& table, std::string_view text) {
    const size_t head = text.find("[-1]");
    return text.find(std::string(table.name) + "[", head == text.npos ? 0 : head) != text.npos;
}

// Returns a message if a module is incomplete: if it ends within a row, or if the names of its columns are missing.
// Otherwise "".
static std::string damageOf(const Module& module, const Loading& loading, RowMemory& memory) {
    const Table& table = *loading.table;
    const std::string_view text = module.text;
    const std::string_view last = text.substr(text.rfind('\n') + 1);  // empty if the last row is complete
    const int lines = int(std::count(text.begin(), text.end(), '\n')) + !last.empty();
    ModuleReader::Columns columns = loading.columns;
    std::vector<std::string> faults;
    if (columns.empty())
        ModuleReader(table, columns, memory, faults)
            .read(module.file, text.substr(0, text.find('\n', text.find("[-1]"))), 1, nullptr, 0);
    if (text.find("[-1]") == text.npos && columns.empty()) return module.file + ":1: no row -1 names the columns";
    if (columns.empty()) return faults.empty() ? "" : faults[0];
    if (!hasRows(table, text)) return Words{module.file, ":", lines, ": there are no rows"}.text;
    faults.clear();  // mistakes in the column names are reported later, when everything is read
    ModuleReader reader(table, columns, memory, faults);
    const size_t whole = reader.read(module.file, last, lines, memory.cells(table.rowSize), 1);
    return whole || faults.empty() ? "" : faults[0];
}

// If an update's module is damaged, uses the installed one instead.
static void giveWay(Module& module, Loading& loading, RowMemory& memory) {
    const std::string damage = module.installed.empty() ? "" : damageOf(module, loading, memory);
    if (damage.empty()) return;
    module.read = contentOf(module.installed);
    if (!hasRows(*loading.table, module.read)) return;
    loading.now.faults.push_back(damage + "; the installed table is used");
    module.file = module.installed;
    module.text = withoutMark(module.read);
}

// Reads the names of the columns, cuts the rest into pieces and makes room for their rows.
static void cut(Loading& loading, RowMemory& memory) {
    static constexpr size_t PIECE_SIZE = 1 << 17;
    const Table& table = *loading.table;
    const size_t shortest = strlen(table.name) + 5;  // TAB_Item[1]={}
    size_t most = 0;
    for (auto& [part, module] : loading.parts) {
        giveWay(module, loading, memory);
        std::string_view rest = module.text;
        int line = 1;
        const auto lines = [&](size_t least) {  // takes at least so many bytes, up to the end of a line
            const size_t end = rest.find('\n', std::min(least, rest.size()));
            const std::string_view taken = rest.substr(0, end == rest.npos ? end : end + 1);
            rest.remove_prefix(taken.size());
            return taken;
        };
        if (loading.columns.empty()) {
            const std::string_view head = lines(rest.find("[-1]"));
            ModuleReader(table, loading.columns, memory, loading.now.faults).read(module.file, head, 1, nullptr, 0);
            if (loading.now.faults.empty() && head.find("[-1]") == head.npos)
                loading.now.faults.push_back(module.file + ": no row -1 names the columns");
            if (loading.columns.empty()) return;
            line += int(std::count(head.begin(), head.end(), '\n'));
        }
        while (!rest.empty()) {
            const std::string_view text = lines(PIECE_SIZE);
            const auto ends = std::count(text.begin(), text.end(), '\n');
            const size_t rows = std::min(size_t(ends) + (text.back() != '\n'), text.size() / shortest);
            loading.pieces.push_back({module.file, text, line, nullptr, rows, 0, {}});
            line += int(ends);
            most += rows;
        }
    }
    char* rows = memory.cells(most * table.rowSize);
    for (Piece& piece : loading.pieces) {
        piece.rows = rows;
        rows += piece.most * table.rowSize;
    }
}

// A later module may replace a row, but within one module a second row of an id is a mistake. The last one counts.
static void findSecondRows(Loading& loading) {
    const Table& table = *loading.table;
    for (const auto& [part, module] : loading.parts) {
        std::vector<int64_t> ids;
        for (const Piece& piece : loading.pieces)
            for (size_t i = 0; piece.file.data() == module.file.data() && i < piece.size; i++)
                ids.push_back(reinterpret_cast<const Row*>(piece.rows + i * table.rowSize)->id);
        if (!std::is_sorted(ids.begin(), ids.end())) std::sort(ids.begin(), ids.end());
        auto twice = ids.begin();
        for (int told = 0; told < 20 && (twice = std::adjacent_find(twice, ids.end())) != ids.end(); told++) {
            const std::string row = Words{table.name, "[", *twice, "]"}.text;
            const std::string_view before = module.text.substr(0, module.text.rfind(row));
            const auto line = std::count(before.begin(), before.end(), '\n') + 1;
            loading.now.faults.push_back(Words{module.file, ":", line, ":1: a second row ", row}.text);
            twice = std::upper_bound(twice, ids.end(), *twice);
        }
    }
}

// Puts the rows of all pieces into the table.
static void join(Loading& loading, RowMemory& memory) {
    const size_t rowSize = loading.table->rowSize;
    findSecondRows(loading);
    size_t count = 0;
    for (Piece& piece : loading.pieces) {
        char* const to = loading.pieces[0].rows + count * rowSize;
        if (to != piece.rows) memmove(to, piece.rows, piece.size * rowSize);
        count += piece.size;
        loading.now.faults.insert(loading.now.faults.end(), piece.faults.begin(), piece.faults.end());
    }
    if (count) add(*loading.table, loading.pieces[0].rows, count, memory);
    *loading.last = std::move(loading.now);
}

static std::vector<std::string> load(const std::vector<std::string>& folders, std::string_view only, bool ahead) {
    static std::map<const Table*, Loaded> loaded;
    std::vector<std::string> faults;
    std::map<std::string_view, Loading> found = findModules(folders, only, faults);
    std::vector<Loading*> all;
    size_t size = 0;
    for (auto& [name, loading] : found) {
        loading.last = &loaded[loading.table];
        for (auto& [part, module] : loading.parts) {
            loading.size += module.size > MOST_BYTES ? 0 : module.size;
            loading.now.versions.push_back(module.version);
        }
        loading.now.ahead = ahead;
        if (loading.isUnchanged()) {
            loading.last->ahead = ahead;
            continue;
        }
        size += loading.size;
        all.push_back(&loading);
    }
    std::sort(all.begin(), all.end(), [](const Loading* a, const Loading* b) { return a->size < b->size; });
    const RowMemory::Block texts = RowMemory::block(size);
    Crew crew;
    char* place = texts.get();
    for (Loading* loading : all) {
        crew.files.push_back([&crew, loading, place](RowMemory& memory) {
            readTexts(*loading, place);
            const bool unseen = std::exchange(loading->last->ahead, loading->now.ahead);
            if (loading->now.texts == loading->last->texts) {
                loading->last->versions = std::move(loading->now.versions);
                return;
            }
            if (unseen) loading->table->setRows(nullptr, 0);
            cut(*loading, memory);
            loading->open = loading->pieces.size();
            if (loading->pieces.empty()) join(*loading, memory);
            for (Piece& piece : loading->pieces)
                crew.addRows([loading, &piece](RowMemory& memory) {
                    piece.size = ModuleReader(*loading->table, loading->columns, memory, piece.faults)
                                     .read(piece.file, piece.text, piece.firstLine, piece.rows, piece.most);
                    if (--loading->open == 0) join(*loading, memory);
                });
        });
        place += loading->size;
    }
    crew.run();
    for (const auto& [name, loading] : found)
        faults.insert(faults.end(), loading.last->faults.begin(), loading.last->faults.end());
    return faults;
}

std::vector<std::string> loadTables(const std::vector<std::string>& folders, std::string_view only) {
    return load(folders, only, false);
}

void readTablesAhead(const std::vector<std::string>& folders) { load(folders, "", true); }

std::vector<std::string> tableFolders() {
    std::vector<std::string> places;
    for (const std::string& folder : {folders.writable, folders.installed})
        if (!folder.empty()) places.push_back(folder + "/src/data");
    return places;
}

std::vector<std::string> missingTables(const std::vector<std::string>& folders) {
    std::vector<std::string> missing, faults;
    const auto found = findModules(folders, "", faults);
    for (const std::string_view name : tableNames())
        if (!found.count(name)) missing.push_back(Words{folders.back(), "/", name, "_1 is missing"}.text);
    return missing;
}

std::string rowNaming(std::string_view name, std::string_view only) {
    const auto isPart = [](char c) { return c == '_' || isalnum(uint8_t(c)); };
    std::vector<std::string> faults;
    for (const auto& [table, loading] : findModules(tableFolders(), only, faults))
        for (auto part = loading.parts.rbegin(); part != loading.parts.rend(); ++part) {
            const Module& module = part->second;
            const std::string text = module.size > MOST_BYTES ? "" : contentOf(module.file);
            for (size_t at = 0; (at = text.find(name, at)) != text.npos; at += name.size()) {
                if ((at && isPart(text[at - 1])) || isPart(text[at + name.size()])) continue;
                const auto lines = std::count(text.begin(), text.begin() + ptrdiff_t(at), '\n');
                return Words{module.file, ":", lines + 1}.text;
            }
        }
    return "";
}

static void loadAndReport(std::string_view table) {
    for (const std::string& fault : loadTables(tableFolders(), table)) report(fault);
}

void initLocalDatasTab() { loadAndReport(""); }

void loadTabToKeyTab(std::string_view name) {
    loadAndReport(name.substr(0, 4) == "TAB_" ? std::string(name) : "TAB_" + std::string(name));
}
