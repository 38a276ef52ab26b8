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
};
// The modules of one table and what has come of them.
struct Loading {
    Table* table;
    std::map<int, Module> parts;
    size_t size = 0;
    std::vector<std::string> faults;
};
// What a table was last loaded from: the same modules again change nothing.
struct Loaded {
    std::vector<size_t> texts;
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
            if (loading.parts.insert({part, {entry.path().string(), size}}).second && size <= mostBytes)
                loading.size += size;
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

namespace {
// Loads one table after the other, in memory that it uses again.
class Loader {
public:
    explicit Loader(RowMemory& memory) : _memory(memory) {}
    void load(Loading& loading, Loaded& last) {
        Loaded now;
        std::vector<std::string_view> texts;
        if (_room < loading.size) _text = RowMemory::block(_room = loading.size);
        char* end = _text.get();
        for (const auto& [part, module] : loading.parts) {
            if (module.size > mostBytes) now.faults.push_back(module.file + ": larger than 16 MB");
            std::ifstream file(module.file, std::ios::binary);
            if (module.size <= mostBytes) file.read(end, std::streamsize(module.size));
            texts.push_back({end, size_t(file.gcount())});
            now.texts.push_back(std::hash<std::string_view>()(texts.back()) + module.size);
            end += file.gcount();
        }
        if (now.texts != last.texts) {
            Table& table = *loading.table;
            // Rows stand on lines of their own, at least as long as TAB_Item[1]={}.
            const size_t lines = size_t(std::count(_text.get(), end, '\n')) + texts.size(),
                         most = std::min(lines, size_t(end - _text.get()) / (strlen(table.name) + 5));
            char* const rows = _memory.cells(most * table.rowSize);
            ModuleReader reader(table, _memory, rows, most, now.faults);
            size_t at = 0;
            for (const auto& [part, module] : loading.parts) reader.read(module.file, texts[at++]);
            add(table, rows, reader.size(), _memory);
            last = std::move(now);
        }
        loading.faults = last.faults;
    }

private:
    RowMemory& _memory;
    size_t _room = 1 << 16;
    RowMemory::Block _text = RowMemory::block(_room);
};
}  // namespace

std::vector<std::string> loadTables(const std::vector<std::string>& folders, std::string_view table) {
    static constexpr size_t mostThreads = 4;  // more add nothing
    static RowMemory memories[mostThreads];
    static std::map<const Table*, Loaded> loaded;
    std::vector<std::string> faults;
    std::vector<Loading> all = findModules(folders, table, faults);
    std::vector<Loading*> order;  // the large ones first
    size_t size = 0;
    for (Loading& loading : all) order.push_back(&loading), loaded[loading.table], size += loading.size;
    std::stable_sort(order.begin(), order.end(), [](auto* a, auto* b) { return a->size > b->size; });

    std::atomic<size_t> next{0};
    const auto work = [&](RowMemory& memory) {
        memory.expect(size / 2);
        Loader loader(memory);
        for (size_t i; (i = next++) < order.size();) loader.load(*order[i], loaded.find(order[i]->table)->second);
    };
    std::vector<std::thread> threads;
    for (size_t i = 1; i < std::min<size_t>(mostThreads, std::thread::hardware_concurrency()); i++)
        threads.emplace_back(work, std::ref(memories[i]));
    work(memories[0]);
    for (std::thread& thread : threads) thread.join();
    for (const Loading& loading : all) faults.insert(faults.end(), loading.faults.begin(), loading.faults.end());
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
