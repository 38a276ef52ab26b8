#pragma once
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

// A cell of a table: a number, a text or a list. Reading never fails: what is missing reads as 0, "" or an empty list.
class List {
public:
    struct Pair {
        int64_t id = 0, count = 0;
    };
    int64_t number = 0;
    double real = 0;
    std::string text;
    std::vector<List> items;

    size_t size() const { return items.size(); }
    const List& operator[](size_t index) const;
    operator int64_t() const { return number; }
    std::vector<Pair> pairs() const;  // {{8002,200},{8001,50}}; none for {} and for {{}}
};

// One row of a table. A table is a struct with one member a column, spelled as in the data; its kind follows from its
// name: s_ text, u_ list, f_ real number, any other a whole number.
//     // Lanterns on sale.
//     struct TAB_Lantern : Row {
//         COLUMN(s_Name);
//         COLUMN(u_Cost);         // {item, count}
//     };
//     TABLE(TAB_Lantern)
struct Row {
    int64_t id = -1;  // -1 in the empty row
    static const List& cell(const char* column);
};
constexpr int columnKind(const char* name) { return name[1] == '_' ? name[0] : 0; }
template <int kind>
struct CellType {
    using type = int64_t;
    static type of(const List& cell) { return cell.number; }
};
template <>
struct CellType<'s'> {
    using type = std::string;
    static type of(const List& cell) { return cell.text; }
};
template <>
struct CellType<'u'> {
    using type = List;
    static type of(const List& cell) { return cell; }
};
template <>
struct CellType<'f'> {
    using type = double;
    static type of(const List& cell) { return cell.real; }
};
#define COLUMN(name) CellType<columnKind(#name)>::type name = CellType<columnKind(#name)>::of(cell(#name))

class Table {
public:
    Table(const char* name, const Row* (*make)());
    const Row* find(int64_t id) const;  // the empty row when there is none
    std::vector<const Row*> rows;       // ascending id
    const char* const name;
    const Row* (*const make)();
};
template <class T>
const Table& tableOf();
#ifdef DEFINE_TABLES  // in the one source file that the build makes of all table headers
#define TABLE(T)                                                                     \
    static const Table rowsOf##T(#T, [] { return static_cast<const Row*>(new T); }); \
    template <>                                                                      \
    const Table& tableOf<T>() {                                                      \
        return rowsOf##T;                                                            \
    }
#else
#define TABLE(T) \
    template <>  \
    const Table& tableOf<T>();
#endif

std::vector<std::string> loadTables(
    const std::string& folder);  // one text a fault: TAB_Item_1:215: 33 cells, 34 columns

// A row, or the empty row when there is none: g_tab<TAB_Item>(id)->s_Name never fails, `if (const auto item = …)`
// tests.
template <class T>
class RowOf {
    const T* row;

public:
    explicit RowOf(const T* row) : row(row) {}
    const T* operator->() const { return row; }
    const T& operator*() const { return *row; }
    explicit operator bool() const { return row->id != -1; }
};
template <class T>
RowOf<T> g_tab(int64_t id) {
    return RowOf<T>(static_cast<const T*>(tableOf<T>().find(id)));
}

// All rows, ascending id: for (const Item& item : g_tabSrc<TAB_Item>())
template <class T>
class RowsOf {
    const std::vector<const Row*>& rows;

public:
    struct Step {
        const Row* const* at;
        const T& operator*() const { return static_cast<const T&>(**at); }
        void operator++() { ++at; }
        bool operator!=(Step other) const { return at != other.at; }
    };
    RowsOf() : rows(tableOf<T>().rows) {}
    Step begin() const { return {rows.data()}; }
    Step end() const { return {rows.data() + rows.size()}; }
    size_t size() const { return rows.size(); }
    const T& operator[](size_t index) const { return static_cast<const T&>(*rows[index]); }
};
template <class T>
RowsOf<T> g_tabSrc() {
    return {};
}
// The rows that `wanted` wants, ascending id, to sort or to list.
template <class T, class Wanted>
std::vector<const T*> g_tabSrc(Wanted wanted) {
    std::vector<const T*> found;
    for (const T& row : g_tabSrc<T>())
        if (wanted(row)) found.push_back(&row);
    return found;
}
