#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "tables/table.h"

// Memory for rows and what they point to. Nothing in it is ever given back or moved, since screens and state modules
// keep rows.
class RowMemory {
public:
    using Block = std::unique_ptr<char, void (*)(void*)>;
    static Block block(size_t bytes);  // not initialised

    char* cells(size_t bytes);  // on an address for numbers
    char* text(size_t bytes);
    void expect(size_t bytes);  // this much may be needed soon

private:
    std::vector<Block> _blocks;
    size_t _blockSize = 0;
    char *_low = nullptr, *_high = nullptr;  // free room of the last block: cells from below, texts from above

    void make();
    char* apart(size_t bytes);
};

// Reads the modules of one table. A module is text and nothing in it is executed:
//     TAB_Lantern=TAB_Lantern or {}
//     TAB_Lantern[-1]={"s_Name","u_Cost"}
//     TAB_Lantern[1]={"灯笼",{8001,100}}
// A broken row is told as file:line:column and left out.
class ModuleReader {
public:
    // `rows` has room for `most` rows.
    ModuleReader(const Table& table, RowMemory& memory, char* rows, size_t most, std::vector<std::string>& faults)
        : _table(table), _memory(memory), _rows(rows), _most(most), _faults(faults) {}
    // In the order of the modules: the first one names the columns.
    void read(std::string_view file, std::string_view text);
    size_t size() const { return _size; }

private:
    struct Value {
        List::Kind kind;
        int64_t number;
        double real;
        std::string_view text;  // a number's digits in the module itself
        List items;
    };
    const Table& _table;
    RowMemory& _memory;
    char* const _rows;
    const size_t _most;
    size_t _size = 0;
    std::vector<std::string>& _faults;
    std::vector<const Table::Column*> _columns;  // in the order of the modules; null for one that the client lacks
    std::vector<List> _items;                    // of the lists that are being read

    std::string_view _file;
    const char *_at, *_end, *_line, *_moduleEnd;
    int _lineNumber, _faultsLeft;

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
