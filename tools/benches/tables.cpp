#include <malloc.h>

#include <cstring>
#include <fstream>

#include "benches/bench.h"
#include "tables/load.h"
#include "tables/table.h"

// Ten million lookups of a cell. Each line of `keys` has a table, an id and a column. Table and column are looked up in
// advance, since code like g_tab<TAB_Item>(id)->Quality knows them, too.
static double lookups(const std::string& keys) {
    struct Key {
        const Table* table;
        int64_t id;
        size_t offset;
    };

    std::vector<Key> all;
    std::ifstream in(keys);
    std::string table, column;
    for (int64_t id; in >> table >> id >> column;)
        for (const Table::Column& each : Table::named(table)->columns)
            if (each.name == column) all.push_back({Table::named(table), id, each.offset});
    if (all.empty()) return 0;
    int64_t sum = 0, count = 0;
    const double start = seconds();
    while (count < 10000000)
        for (const Key& key : all) {
            int64_t cell;
            memcpy(&cell, reinterpret_cast<const char*>(key.table->find(key.id)) + key.offset, sizeof cell);
            sum += cell;
            count++;
        }
    const double time = (seconds() - start) * 1e7 / double(count);
    return sum == INT64_MIN ? 0 : time;  // or the compiler would leave the lookups out
}

// tools/bench tables FOLDER: the shipped modules, or those of a folder; beside it hot.txt and spread.txt name the cells
// to look up.
BENCH(tables) {
    const std::string folder = arguments.empty() ? "src/data" : arguments[0];
    const double before = residentMegabytes(), start = seconds();
    const std::vector<std::string> faults = loadTables({folder});
    figure("load_ms", (seconds() - start) * 1000);
    malloc_trim(0);
    figure("held_MB", residentMegabytes() - before);
    for (const std::string& fault : faults) fprintf(stderr, "%s\n", fault.c_str());
    if (arguments.empty()) return;
    figure("hot_s", lookups(folder + "/../hot.txt"));
    figure("spread_s", lookups(folder + "/../spread.txt"));
}
