#include "tables/load.h"

#include <algorithm>
#include <atomic>
#include <charconv>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <thread>

#include "platform/files.h"
#include "platform/words.h"
#include "tables/module.h"

static constexpr size_t mostBytes = 16 << 20;  // of a module

namespace {
struct Module {
    std::string file;
    size_t size;
    std::string_view text;
};
// What a table was last loaded from: the same modules again change nothing.
struct Loaded {
    std::vector<size_t> texts;
    std::vector<std::string> faults;
};
// The modules of one table and what has come of them.
struct Loading {
    Table* table;
    std::map<int, Module> parts;
    Loaded* last;
    Loaded now;
    ModuleReader::Columns columns;
    std::vector<struct Piece> pieces;
};
// Some lines of a module: the threads share a large one.
struct Piece {
    Loading* loading;
    std::string_view file, text;
    int firstLine;
    char* rows;
    size_t most, size;  // rows
    std::vector<std::string> faults;
};
}  // namespace

static std::vector<Loading> findModules(const std::vector<std::string>& folders, std::string_view only,
                                        std::vector<std::string>& faults) {
    std::map<std::string, Loading> found;
    for (const std::string& folder : folders) {
        std::error_code error;
        for (const auto& entry : std::filesystem::directory_iterator(folder, error)) {
            const std::string name = entry.path().filename().string();
            const size_t mark = name.rfind('_');
            const std::string table = name.substr(0, mark);
            int part = 0;
            if (name.compare(0, 4, "TAB_") || (!only.empty() && table != only) || !entry.is_regular_file(error))
                continue;
            const auto end = std::from_chars(name.data() + mark + 1, name.data() + name.size(), part).ptr;
            Table* known = Table::named(table);
            if (end != name.data() + name.size() || part < 1 || !known) {
                faults.push_back(entry.path().string() + ": no module of a table");
                continue;
            }
            Loading& loading = found[table];
            loading.table = known;
            const size_t size = entry.file_size(error);
            loading.parts.insert({part, {entry.path().string(), size, {}}});
        }
    }
    std::vector<Loading> all;
    for (auto& [name, loading] : found) all.push_back(std::move(loading));
    return all;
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

// Runs job(i, memory) for every i below `count`.
template <class Job>
static void share(size_t count, const Job& job) {
    static constexpr size_t mostThreads = 4;  // more add nothing
    static RowMemory memories[mostThreads];
    std::atomic<size_t> next{0};
    const auto work = [&](RowMemory& memory) {
        for (size_t i; (i = next++) < count;) job(i, memory);
    };
    std::vector<std::thread> threads;
    for (size_t i = 1; i < std::min<size_t>({mostThreads, std::thread::hardware_concurrency(), count}); i++)
        threads.emplace_back(work, std::ref(memories[i]));
    work(memories[0]);
    for (std::thread& thread : threads) thread.join();
}

// Reads the modules of a table to `to`.
static void readTexts(Loading& loading, char* to) {
    for (auto& [part, module] : loading.parts) {
        if (module.size > mostBytes) {
            loading.now.faults.push_back(module.file + ": larger than 16 MB");
        } else {
            std::ifstream file(module.file, std::ios::binary);
            file.read(to, std::streamsize(module.size));
            module.text = {to, size_t(file.gcount())};
            to += module.size;
        }
        loading.now.texts.push_back(std::hash<std::string_view>()(module.text) + module.size);
    }
}
// Reads the names of the columns, cuts the rest into pieces and makes room for their rows.
static void cut(Loading& loading, RowMemory& memory) {
    static constexpr size_t pieceSize = 1 << 17;
    const Table& table = *loading.table;
    const size_t shortest = strlen(table.name) + 5;  // TAB_Item[1]={}
    size_t most = 0;
    for (auto& [part, module] : loading.parts) {
        std::string_view rest = module.text;
        int line = 1;
        const auto lines = [&](size_t least) {  // up to the end of a line
            const size_t end = rest.find('\n', std::min(least, rest.size()));
            const std::string_view taken = rest.substr(0, end == rest.npos ? end : end + 1);
            rest.remove_prefix(taken.size());
            return taken;
        };
        if (loading.columns.empty()) {
            const std::string_view head = lines(rest.find("[-1]"));
            ModuleReader(table, loading.columns, memory, loading.now.faults).read(module.file, head, 1, nullptr, 0);
            if (loading.columns.empty()) return;
            line += int(std::count(head.begin(), head.end(), '\n'));
        }
        while (!rest.empty()) {
            const std::string_view text = lines(pieceSize);
            const auto ends = std::count(text.begin(), text.end(), '\n');
            const size_t rows = std::min(size_t(ends) + (text.back() != '\n'), text.size() / shortest);
            loading.pieces.push_back({&loading, module.file, text, line, nullptr, rows, 0, {}});
            line += int(ends), most += rows;
        }
    }
    char* rows = memory.cells(most * table.rowSize);
    for (Piece& piece : loading.pieces) piece.rows = rows, rows += piece.most * table.rowSize;
}
// Puts the rows of all pieces into the table.
static void join(Loading& loading, RowMemory& memory) {
    const size_t rowSize = loading.table->rowSize;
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

std::vector<std::string> loadTables(const std::vector<std::string>& folders, std::string_view only) {
    static std::map<const Table*, Loaded> loaded;
    std::vector<std::string> faults;
    std::vector<Loading> all = findModules(folders, only, faults);
    std::vector<size_t> places;
    size_t size = 0;
    for (Loading& loading : all) {
        loading.last = &loaded[loading.table];
        places.push_back(size);
        for (auto& [part, module] : loading.parts) size += module.size > mostBytes ? 0 : module.size;
    }
    const RowMemory::Block texts = RowMemory::block(size);
    share(all.size(), [&](size_t i, RowMemory& memory) {
        readTexts(all[i], texts.get() + places[i]);
        if (all[i].now.texts != all[i].last->texts) cut(all[i], memory);
    });
    std::vector<Piece*> pieces;
    for (Loading& loading : all)
        for (Piece& piece : loading.pieces) pieces.push_back(&piece);
    share(pieces.size(), [&](size_t i, RowMemory& memory) {
        Piece& piece = *pieces[i];
        piece.size = ModuleReader(*piece.loading->table, piece.loading->columns, memory, piece.faults)
                         .read(piece.file, piece.text, piece.firstLine, piece.rows, piece.most);
    });
    share(all.size(), [&](size_t i, RowMemory& memory) {
        if (all[i].now.texts != all[i].last->texts) join(all[i], memory);
    });
    for (const Loading& loading : all)
        faults.insert(faults.end(), loading.last->faults.begin(), loading.last->faults.end());
    return faults;
}

static void loadAndReport(std::string_view table) {
    std::vector<std::string> places;
    for (const std::string& folder : {folders.writable, folders.installed})
        if (!folder.empty()) places.push_back(folder + "/src/data");
    for (const std::string& fault : loadTables(places, table)) report(fault);
}
void initLocalDatasTab() { loadAndReport(""); }
void loadTabToKeyTab(std::string_view name) {
    loadAndReport(name.substr(0, 4) == "TAB_" ? std::string(name) : "TAB_" + std::string(name));
}
