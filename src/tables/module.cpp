#include "tables/module.h"

#include <sys/mman.h>

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <cstring>
#include <mutex>
#include <utility>

#include "platform/text/utf8.h"
#include "platform/words.h"

// Limits for nested lists in a cell, for the digits of a number, and for the mistakes reported in a piece.
static constexpr int MOST_DEPTH = 16, MOST_DIGITS = 18, MOST_FAULTS = 20;

static constexpr size_t LARGE_PAGE = 2 << 20;

RowMemory::Block RowMemory::block(size_t bytes) {
    // Half of the loading time is spent on getting memory page by page, so this asks for large pages. Each thread gets
    // its pages when it writes to them. `posix_memalign` would get all of them here, while the other threads wait.
    bytes = (bytes + LARGE_PAGE - 1) / LARGE_PAGE * LARGE_PAGE;
    void* const memory = std::aligned_alloc(LARGE_PAGE, bytes);
    if (!memory) throw std::bad_alloc();
#ifdef MADV_HUGEPAGE
    madvise(memory, bytes, MADV_HUGEPAGE);
#endif
    return {static_cast<char*>(memory), free};
}

char* RowMemory::take(size_t bytes) {
    static std::mutex mutex;
    static std::vector<Block> blocks;
    static size_t left = 0;  // free bytes at the end of the current block
    static char* end = nullptr;
    const std::lock_guard lock(mutex);
    if (bytes > left) {
        char* const fresh = blocks.emplace_back(block(bytes)).get();
        const size_t size = (bytes + LARGE_PAGE - 1) / LARGE_PAGE * LARGE_PAGE;
        if (size - bytes > left) {
            end = fresh + size;
            left = size - bytes;
        }
        return fresh;
    }
    left -= bytes;
    return end - left - bytes;
}

static constexpr size_t PIECE_SIZE = 1 << 16, LARGE_PIECE = PIECE_SIZE / 4;  // what is larger stands alone

char* RowMemory::cells(size_t bytes) {
    bytes = (bytes + 7) & ~size_t(7);
    if (bytes > LARGE_PIECE) return take(bytes);
    if (size_t(_high - _low) < bytes) {
        _low = take(PIECE_SIZE);
        _high = _low + PIECE_SIZE;
    }
    return (_low += bytes) - bytes;
}

char* RowMemory::text(size_t bytes) {
    if (bytes > LARGE_PIECE) return cells(bytes);
    if (size_t(_high - _low) < bytes) {
        _low = take(PIECE_SIZE);
        _high = _low + PIECE_SIZE;
    }
    return _high -= bytes;
}

static bool isDigit(char c) { return c >= '0' && c <= '9'; }
static bool isLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; }

bool ModuleReader::fault(const char* place, const std::string& problem) {
    if (_faultsLeft-- > 0)
        _faults.push_back(std::string(_file) + ":" + std::to_string(_lineNumber) + ":" +
                          std::to_string(place - _line + 1) + ": " + problem);
    else if (_faultsLeft == -1)
        _faults.push_back(std::string(_file) + ": more rows are broken");
    return false;
}

void ModuleReader::blanks() {
    while (_at < _end && (*_at == ' ' || *_at == '\t' || *_at == '\r')) _at++;
}

bool ModuleReader::take(std::string_view word) {
    blanks();
    if (std::string_view(_at, size_t(_end - _at)).substr(0, word.size()) != word) return false;
    _at += word.size();
    return true;
}

std::string_view ModuleReader::keep(std::string_view text) {
    return {static_cast<char*>(memcpy(_memory.text(text.size()), text.data(), text.size())), text.size()};
}

size_t ModuleReader::read(std::string_view file, std::string_view text, int firstLine, char* rows, size_t most) {
    _file = file;
    _at = text.data();
    _lineNumber = firstLine - 1;
    _faultsLeft = MOST_FAULTS;
    _rows = rows;
    _size = 0;
    _most = most;
    for (_textEnd = _at + text.size(); _at < _textEnd; _at = _end + 1) {
        const auto next = static_cast<const char*>(memchr(_at, '\n', size_t(_textEnd - _at)));
        _line = _at;
        _end = next ? next : _textEnd;
        _lineNumber++;
        _items.clear();
        blanks();
        if (_at < _end) line();
    }
    return _size;
}

bool ModuleReader::line() {
    const std::string_view name = _table.name;
    if (!take(name)) return fault(_at, *_at == '\xFF' ? "the text is not UTF-8" : "no line of this table");
    if (take("=")) return (take(name) && take("or") && take("{") && take("}") && ends()) || fault(_at, "no row");
    Value id;
    if (!take("[")) return fault(_at, "[ is missing");
    if (!number(id)) return false;
    if (id.kind != List::Number) return fault(_at, "a whole number belongs here");
    if (!take("]") || !take("=") || !take("{")) return fault(_at, "]={ is missing");
    if (id.number != int32_t(id.number)) return fault(_line, "the id is too large");
    if (id.number == -1) return columns();
    if (_columns.empty()) {
        _textEnd = _line;
        return fault(_line, "the columns are not named yet, the table is left out");
    }
    if (_size == _most) return fault(_line, "no room for this row");
    char* row = _rows + _size * _table.rowSize;
    memcpy(row, _table.empty, _table.rowSize);
    memcpy(row, &id.number, sizeof id.number);
    if (!cells(row)) return false;
    _size++;
    return true;
}

bool ModuleReader::ends() {
    blanks();
    return _at == _end || fault(_at, "the line should end here");
}

static bool mayLack(std::string_view table, std::string_view column) {  // not every edition's tables have these
    if (table == "TAB_GuildLevel") return column == "Difficulty" || column == "u_BloodReward";
    if (table == "TAB_GuildAuthority") return column == "Challenge";
    return column == "u_ActionEffect" || column == "DownShow";
}

bool ModuleReader::columns() {
    const char* start = _at;
    Value names;
    if (!items(names, 0) || !ends()) return false;
    if (!_columns.empty()) return fault(start, "the columns are already named");
    for (const List& name : names.items) {
        const Table::Column* column = nullptr;
        for (const Table::Column& each : _table.columns)
            if (each.name == name.text()) column = &each;
        if (!column) fault(start, "the client has no column " + std::string(name.text()));
        _columns.push_back(column);
    }
    for (const Table::Column& column : _table.columns)
        if (const auto count = std::count(_columns.begin(), _columns.end(), &column);
            count > 1 || (count == 0 && !mayLack(_table.name, column.name)))
            fault(start,
                  std::string(count ? "named twice: column " : "left out, and reads as empty: column ") + column.name);
    return true;
}

bool ModuleReader::cells(char* row) {
    const char* wrong = nullptr;  // the first cell of another kind than its column
    char kind = 0;
    size_t count = 0;
    for (; !take("}"); count++) {
        if (count && !take(",")) return fault(_at, ", or } is missing");
        blanks();
        const char* place = _at;
        Value cell;
        if (!value(cell, 1)) return false;
        const Table::Column* column = count < _columns.size() ? _columns[count] : nullptr;
        if (column && !put(*column, cell, row) && !wrong) {
            wrong = place;
            kind = column->kind;
        }
    }
    // An operator's own file may be older than the newest columns, which are then read as empty. This is reported once.
    // It is reported again for a row of another length, since that row may lack a cell in the middle.
    const bool older = count < _columns.size() && !_file.ends_with("_1");
    const auto counts = [&] { return Words{count, " cells, ", _columns.size(), " columns"}.text; };
    if (count != _columns.size() && !older) return fault(_at - 1, counts());
    if (wrong)
        return fault(wrong, kind == 's'   ? "a text belongs here"
                            : kind == 'u' ? "a list belongs here"
                            : kind == 'f' ? "a number belongs here"
                                          : "a whole number belongs here");
    if (older && std::exchange(_short, count) != count) fault(_at - 1, counts() + ": the last ones read as empty");
    return ends();
}

bool ModuleReader::put(const Table::Column& column, const Value& value, char* row) {
    char* place = row + column.offset;
    const auto set = [&](const auto& cell) {
        memcpy(place, &cell, sizeof cell);
        return true;
    };
    switch (column.kind) {
        case 's':
            if (value.kind == List::Text) return set(value.text);
            if (value.kind == List::Items) return false;
            return set(keep(value.text));
        case 'u':
            return value.kind == List::Items && set(value.items);
        case 'f':
            return value.kind == List::Real ? set(value.real) : value.kind == List::Number && set(double(value.number));
        default:
            return value.kind == List::Number && set(value.number);
    }
}

bool ModuleReader::value(Value& value, int depth) {
    blanks();
    if (_at == _end) return fault(_at, "the line ends within a row");
    if (*_at == '{') {
        _at++;
        return items(value, depth + 1);
    }
    if (*_at == '"' || *_at == '\'') return text(value);
    if (depth < 2 || !isLetter(*_at)) return number(value);
    const char* start = _at;  // a few lists hold names without quotes
    while (_at < _end && (isLetter(*_at) || isDigit(*_at))) _at++;
    value.kind = List::Text;
    value.text = keep({start, size_t(_at - start)});
    return true;
}

// Reads a list whose { has been read.
bool ModuleReader::items(Value& list, int depth) {
    list.kind = List::Items;
    if (depth > MOST_DEPTH) return fault(_at, "lists are nested too deep");
    const size_t start = _items.size();
    while (!take("}")) {
        if (_items.size() > start && !take(",")) return fault(_at, ", or } is missing");
        Value item;
        if (!value(item, depth)) return false;
        if (item.kind == List::Items) _items.push_back(item.items);
        if (item.kind == List::Number) _items.push_back(List::number(item.number));
        if (item.kind == List::Real)
            _items.push_back(List::at(List::Real, memcpy(_memory.cells(sizeof(double)), &item.real, sizeof(double))));
        if (item.kind == List::Text)
            _items.push_back(
                List::at(List::Text, memcpy(_memory.cells(sizeof item.text), &item.text, sizeof item.text)));
    }
    const size_t count = _items.size() - start;
    list.items = List();
    if (!count) return true;
    auto* block = reinterpret_cast<List*>(_memory.cells((count + 1) * sizeof(List)));
    block[0] = List::count(count);
    std::copy(_items.begin() + ptrdiff_t(start), _items.end(), block + 1);
    _items.resize(start);
    list.items = List::at(List::Items, block);
    return true;
}

bool ModuleReader::text(Value& value) {
    const char *start = _at, quote = *_at++;
    bool plain = true;
    while (_at < _end && *_at != quote) {
        plain &= *_at != '\\';
        _at += *_at == '\\' && _end - _at > 1 ? 2 : 1;
    }
    if (_at == _end) return fault(start, "the text does not end");
    char *const copy = _memory.text(size_t(_at - start - 1)), *to = copy;
    if (plain) {
        memcpy(copy, start + 1, size_t(_at - start - 1));
        to += _at - start - 1;
    } else {
        for (const char* from = start + 1; from < _at;) {
            if (*from != '\\') {
                *to++ = *from++;
            } else if (isDigit(*++from)) {  // up to three digits: the byte of that value
                int byte = 0;
                for (int i = 0; i < 3 && isDigit(*from); i++) byte = byte * 10 + (*from++ - '0');
                if (byte > 255) return fault(from - 3, "no byte has this value");
                *to++ = char(byte);
            } else {
                *to++ = *from == 'n' ? '\n' : *from;
                from++;
            }
        }
    }
    _at++;
    value.kind = List::Text;
    value.text = {copy, size_t(to - copy)};
    return brokenLetter(value.text) == value.text.npos || fault(start, "the text is not UTF-8");
}

bool ModuleReader::number(Value& value) {
    const char* start = _at;
    if (_at < _end && *_at == '-') _at++;
    const char* digits = _at;
    int64_t whole = 0;
    for (; _at < _end && isDigit(*_at) && _at - digits < MOST_DIGITS; _at++) whole = whole * 10 + (*_at - '0');
    if (_at == digits) return fault(start, "a number, a text or a list is missing");
    value.kind = List::Number;
    value.number = *start == '-' ? -whole : whole;
    if (_at < _end && *_at == '.') {
        for (_at++; _at < _end && isDigit(*_at) && _at - digits <= MOST_DIGITS;) _at++;
        value.kind = List::Real;
        std::from_chars(start, _at, value.real);
    }
    value.text = {start, size_t(_at - start)};
    return (_at == _end || !isDigit(*_at)) || fault(start, "the number is too long");
}
