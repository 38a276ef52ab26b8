#pragma once
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// A cell of a table: a number, a text or a list of cells. Reading never fails: a missing cell or one of another type
// reads as 0, "" or an empty list. A List has the size of a number. Its data exists until the program ends.
class List {
public:
    struct Pair {
        int64_t id = 0, count = 0;
    };

    List() = default;
    size_t size() const { return _bits && kind() == Items ? items()->_bits : 0; }
    List operator[](size_t index) const { return index < size() ? items()[1 + index] : List(); }
    const List* begin() const { return size() ? items() + 1 : nullptr; }
    const List* end() const { return begin() + size(); }
    operator int64_t() const { return _bits & Number ? int64_t(_bits) >> 1 : int64_t(real()); }
    double real() const;
    std::string_view text() const;
    std::vector<Pair> pairs() const;  // {{8002,200},{8001,50}}; none for {} and for {{}}

    // For the loader. It stores either a number of 63 bits or a pointer to larger data. A list's elements are stored
    // after their count.
    enum Kind { Items = 0, Number = 1, Text = 2, Real = 4 };
    static List number(int64_t number) { return List(uint64_t(number) << 1 | Number); }
    static List at(Kind kind, const void* place) { return List(uint64_t(reinterpret_cast<uintptr_t>(place)) | kind); }
    static List count(size_t count) { return List(count); }
    Kind kind() const { return _bits & Number ? Number : Kind(_bits & 6); }

private:
    uint64_t _bits = 0;
    explicit List(uint64_t bits) : _bits(bits) {}
    const void* place() const { return reinterpret_cast<const void*>(uintptr_t(_bits & ~uint64_t(7))); }
    const List* items() const { return static_cast<const List*>(place()); }
};

// One row of a table. Each table is a struct with a member for each column, spelled as in the data. The first letters
// of a column's name give its type: s_ text, u_ list, f_ real number, anything else a whole number.
//     // Goods on sale.
//     struct TAB_Goods : Row {
//         COLUMN(s_Name);
//         COLUMN(u_Cost);         // {item, count}
//     };
//     TABLE(TAB_Goods)
// A row stays in memory until the program ends, even when its table is loaded again. To change a row, copy it.
struct Row {
    int64_t id = -1;  // -1 in the empty row

protected:
    template <class Cell>
    static Cell column(const char* name, const Cell* place) {
        note(name, place);
        return {};
    }

    static void note(const char* name, const void* place);
};

constexpr char columnKind(std::string_view name) {
    return name.size() > 2 && name[1] == '_' && (name[0] == 's' || name[0] == 'u' || name[0] == 'f') ? name[0] : 0;
}

template <char kind>
struct CellOf {
    using type = int64_t;
};

template <>
struct CellOf<'s'> {
    using type = std::string_view;
};

template <>
struct CellOf<'u'> {
    using type = List;
};

template <>
struct CellOf<'f'> {
    using type = double;
};

#define COLUMN(name) CellOf<columnKind(#name)>::type name = column(#name, &this->name)

class Table {
public:
    struct Column {
        const char* name;
        char kind;  // columnKind
        size_t offset;
    };

    Table(const char* name, size_t rowSize, const Row* (*makeEmpty)());

    const char* const name;
    const size_t rowSize;
    std::vector<Column> columns;
    const Row* const empty;

    const Row* find(int64_t id) const {  // the empty row when there is none
        if (!_lastSlot) {                // ids without gaps
            const uint64_t place = uint64_t(id) - uint64_t(_first);
            return place < _size ? at(place) : empty;
        }
        for (uint64_t slot = slotOf(id); _places[slot].behind; slot = (slot + 1) & _lastSlot)
            if (_places[slot].id == id) return at(_places[slot].behind - 1);
        return empty;
    }

    const Row* at(size_t index) const {  // sorted by id
        return reinterpret_cast<const Row*>(_rows + index * rowSize);
    }

    size_t size() const { return _size; }

    static Table* named(std::string_view name);  // null when there is none
    // For the loader: the rows must be sorted by id, and must never be freed.
    void setRows(const char* rows, size_t size);

private:
    const char* _rows = nullptr;
    size_t _size = 0;
    int64_t _first = 0;

    struct Place {
        int32_t id;
        uint32_t behind;  // index + 1, 0 where free
    };

    std::vector<Place> _places;  // a hash table of the ids
    uint64_t _lastSlot = 0;
    int _shift = 0;

    uint64_t slotOf(int64_t id) const { return uint64_t(id) * 0x9E3779B97F4A7C15u >> _shift; }
};

template <class T>
struct TableOf {
    static Table table;
};

#define DEFINE_TABLE(T) \
    template <>         \
    Table TableOf<T>::table(#T, sizeof(T), [] { return static_cast<const Row*>(new T); });
#ifdef DEFINE_TABLES  // only defined in a source file that the build generates from all table headers
#define TABLE(T) DEFINE_TABLE(T)
#else
#define TABLE(T) \
    template <>  \
    Table TableOf<T>::table;
#endif

// Returns a row, or the empty row if there is none. So g_tab<TAB_Item>(id)->s_Name never fails. To test whether the row
// exists, write `if (const auto item = …)`.
template <class T>
class RowOf {
    const T* row;

public:
    explicit RowOf(const T* row) : row(row) {}
    const T* operator->() const { return row; }
    const T& operator*() const { return *row; }
    explicit operator bool() const { return row != TableOf<T>::table.empty; }
};

template <class T>
RowOf<T> g_tab(int64_t id) {
    return RowOf<T>(static_cast<const T*>(TableOf<T>::table.find(id)));
}

// For names that come from the data. Returns nothing if the table, the row or the column doesn't exist.
std::optional<List> g_tab(std::string_view table, int64_t id, std::string_view column);

// All rows, ascending id: for (const TAB_Item& item : g_tabSrc<TAB_Item>())
template <class T>
class RowsOf {
    const Table& table = TableOf<T>::table;

public:
    const T* begin() const { return static_cast<const T*>(table.at(0)); }
    const T* end() const { return static_cast<const T*>(table.at(table.size())); }
    size_t size() const { return table.size(); }
    const T& operator[](size_t index) const { return begin()[index]; }
};

template <class T>
RowsOf<T> g_tabSrc() {
    return {};
}

// Pointers to all rows for which `wanted` returns true, sorted by id.
template <class T, class Wanted>
std::vector<const T*> g_tabSrc(Wanted wanted) {
    std::vector<const T*> found;
    for (const T& row : g_tabSrc<T>())
        if (wanted(row)) found.push_back(&row);
    return found;
}

// "0" and a single blank also stand for no text.
inline bool hasText(std::string_view text) { return !text.empty() && text != "0" && text != " "; }
