#include "tables/table.h"

#include <dirent.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <map>
#include <sstream>

static std::map<std::string, Table*>& tables() {
    static std::map<std::string, Table*> all;
    return all;
}
static const List none;
static const std::vector<std::string>* columnNames;  // of the row that is being made
static const List* cells;
static std::vector<std::string>* faults;
static size_t columnsRead;

const List& List::operator[](size_t index) const { return index < items.size() ? items[index] : none; }
std::vector<List::Pair> List::pairs() const {
    std::vector<Pair> all;
    for (const List& item : items)
        if (item.size()) all.push_back({item[0].number, item[1].number});
    return all;
}
const List& Row::cell(const char* column) {
    if (!cells) return none;
    for (size_t i = 0; i < columnNames->size(); i++)
        if ((*columnNames)[i] == column) return columnsRead++, cells[i];
    return none;
}
Table::Table(const char* name, const Row* (*make)()) : name(name), make(make) { tables()[name] = this; }
const Row* Table::find(int64_t id) const {
    static std::map<const Table*, const Row*> empty;
    const auto at =
        std::lower_bound(rows.begin(), rows.end(), id, [](const Row* row, int64_t id) { return row->id < id; });
    if (at != rows.end() && (*at)->id == id) return *at;
    const Row*& made = empty[this];
    return made ? made : made = make();
}

// One cell or list of cells; throws the place at which it is broken.
static List parse(const char*& at) {
    List cell;
    if (*at == '{') {
        at++;
        while (*at != '}') {
            cell.items.push_back(parse(at));
            if (*at == ',') at++;
            while (*at == ' ') at++;
            if (!*at) throw at;
        }
        at++;
    } else if (*at == '"') {
        for (at++; *at != '"'; at++) {
            if (!*at) throw at;
            if (*at == '\\')
                cell.text += *++at == 'n' ? '\n' : *at;
            else
                cell.text += *at;
        }
        at++;
    } else {
        char* end;
        cell.real = strtod(at, &end), cell.number = strtoll(at, nullptr, 10);
        if (end == at) throw at;
        cell.text.assign(at, size_t(end - at)), at = end;
    }
    return cell;
}
std::vector<std::string> loadTables(const std::string& folder) {
    std::vector<std::string> found;
    faults = &found;
    std::vector<std::string> files;
    if (DIR* dir = opendir(folder.c_str())) {
        while (dirent* entry = readdir(dir))
            if (!strncmp(entry->d_name, "TAB_", 4)) files.push_back(entry->d_name);
        closedir(dir);
    }
    std::sort(files.begin(), files.end());
    for (const std::string& file : files) {
        const auto table = tables().find(file.substr(0, file.rfind('_')));
        if (table == tables().end()) {
            found.push_back(file + ": no such table");
            continue;
        }
        std::ifstream in(folder + "/" + file);
        std::vector<std::string> names;
        std::string line;
        for (int number = 1; std::getline(in, line); number++) {
            const size_t open = line.find('['), value = line.find("]=");
            if (open == std::string::npos || value == std::string::npos) continue;
            const char* at = line.c_str() + value + 2;
            try {
                const List row = parse(at);
                const int64_t id = atoll(line.c_str() + open + 1);
                if (id == -1) {
                    for (const List& name : row.items) names.push_back(name.text);
                    continue;
                }
                if (row.size() != names.size()) {
                    found.push_back(file + ":" + std::to_string(number) + ": " + std::to_string(row.size()) +
                                    " cells, " + std::to_string(names.size()) + " columns");
                    continue;
                }
                columnNames = &names, cells = row.items.data(), columnsRead = 0;
                Row* made = const_cast<Row*>(table->second->make());
                made->id = id, cells = nullptr;
                if (columnsRead != names.size())
                    found.push_back(file + ":2: the table has no column of one of these names");
                auto& rows = table->second->rows;
                const auto place = std::lower_bound(rows.begin(), rows.end(), id,
                                                    [](const Row* row, int64_t id) { return row->id < id; });
                if (place != rows.end() && (*place)->id == id)
                    *place = made;
                else
                    rows.insert(place, made);
            } catch (const char* where) {
                found.push_back(file + ":" + std::to_string(number) + ":" + std::to_string(where - line.c_str() + 1) +
                                ": broken row");
            }
        }
    }
    return found;
}
