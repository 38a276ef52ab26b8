#include "tables/table.h"

#include <map>

#include "tables/load.h"

double List::real() const {
    if (kind() == Number) return double(int64_t(_bits) >> 1);
    return kind() == Real ? *static_cast<const double*>(place()) : 0;
}

std::string_view List::text() const {
    return kind() == Text ? *static_cast<const std::string_view*>(place()) : std::string_view();
}

std::vector<List::Pair> List::pairs() const {
    std::vector<Pair> all;
    for (const List& item : *this)
        if (item.size()) all.push_back({item[0], item[1]});
    return all;
}

static std::map<std::string_view, Table*>& tables() {
    static std::map<std::string_view, Table*> all;
    return all;
}

// The names and places of the columns of the table whose first row is being created.
static std::vector<std::pair<const char*, const void*>>* noted;

void Row::note(const char* name, const void* place) {
    if (noted) noted->push_back({name, place});
}

Table::Table(const char* name, size_t rowSize, const Row* (*makeEmpty)())
    : name(name), rowSize(rowSize), empty([&] {
          std::vector<std::pair<const char*, const void*>> cells;
          noted = &cells;
          const Row* row = makeEmpty();
          noted = nullptr;
          for (const auto& [column, place] : cells)
              columns.push_back({column, columnKind(column),
                                 size_t(static_cast<const char*>(place) - reinterpret_cast<const char*>(row))});
          return row;
      }()) {
    tables()[name] = this;
}

std::vector<std::string_view> tableNames() {
    std::vector<std::string_view> names;
    for (const auto& [name, table] : tables()) names.push_back(name);
    return names;
}

Table* Table::named(std::string_view name) {
    const auto found = tables().find(name);
    return found == tables().end() ? nullptr : found->second;
}

void Table::setRows(const char* rows, size_t size) {
    _rows = rows;
    _size = size;
    _first = size ? at(0)->id : 0;
    _places.clear();
    _lastSlot = 0;
    if (!size || uint64_t(at(size - 1)->id) - uint64_t(_first) == size - 1) return;
    int bits = 1;
    while (size_t(1) << bits < 2 * size) bits++;
    _shift = 64 - bits;
    _lastSlot = (uint64_t(1) << bits) - 1;
    _places.assign(_lastSlot + 1, {});
    _places.shrink_to_fit();
    for (size_t i = 0; i < size; i++) {
        uint64_t slot = slotOf(at(i)->id);
        while (_places[slot].behind) slot = (slot + 1) & _lastSlot;
        _places[slot] = {int32_t(at(i)->id), uint32_t(i + 1)};
    }
}

std::optional<List> g_tab(std::string_view table, int64_t id, std::string_view column) {
    const Table* found = Table::named(table);
    const Row* row = found ? found->find(id) : nullptr;
    if (!row || row == found->empty) return std::nullopt;
    for (const Table::Column& cell : found->columns) {
        if (cell.name != column) continue;
        const void* place = reinterpret_cast<const char*>(row) + cell.offset;
        if (cell.kind == 'u') return *static_cast<const List*>(place);
        if (!cell.kind) return List::number(*static_cast<const int64_t*>(place));
        return List::at(cell.kind == 's' ? List::Text : List::Real, place);
    }
    return std::nullopt;
}
