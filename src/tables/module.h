#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "tables/table.h"

// Memory for rows and the data they point to. Each thread has its own. It is never freed or moved, since screens and
// state modules keep pointers to rows.
class RowMemory {
public:
    char* cells(size_t bytes);  // aligned for numbers
    char* text(size_t bytes);

    using Block = std::unique_ptr<char, void (*)(void*)>;
    static Block block(size_t bytes);  // temporary memory, not initialised

private:
    char *_low = nullptr, *_high = nullptr;  // free room: cells from below, texts from above

    static char* take(size_t bytes);
};

// Reads a module or a piece of one. A module is text and nothing in it is executed:
//     TAB_Goods=TAB_Goods or {}
//     TAB_Goods[-1]={"s_Name","u_Cost"}
//     TAB_Goods[1]={"灯笼",{8001,100}}
// A broken row is told as file:line:column and left out.
class ModuleReader {
public:
    using Columns = std::vector<const Table::Column*>;  // in the order of the modules; null for one the client lacks

    ModuleReader(const Table& table, Columns& columns, RowMemory& memory, std::vector<std::string>& faults)
        : _table(table), _columns(columns), _memory(memory), _faults(faults) {}
    // Gives how many rows have been written to `rows`, which has room for `most`.
    size_t read(std::string_view file, std::string_view text, int firstLine, char* rows, size_t most);

private:
    struct Value {
        List::Kind kind;
        int64_t number;
        double real;
        std::string_view text;  // a number's text points into the module
        List items;
    };

    const Table& _table;
    Columns& _columns;
    RowMemory& _memory;
    std::vector<std::string>& _faults;
    std::vector<List> _items;  // the elements of the lists that are being read

    std::string_view _file;
    const char *_at, *_end, *_line, *_textEnd;
    int _lineNumber, _faultsLeft;
    size_t _short = 0;  // the number of cells in the last row that had too few
    char* _rows;
    size_t _size, _most;

    bool fault(const char* place, const std::string& problem);
    void blanks();
    bool take(std::string_view word);
    bool ends();
    std::string_view keep(std::string_view text);
    bool line();
    bool columns();
    bool cells(char* row);
    bool put(const Table::Column& column, const Value& value, char* row);
    bool value(Value& value, int depth);
    bool items(Value& value, int depth);
    bool text(Value& value);
    bool number(Value& value);
};
