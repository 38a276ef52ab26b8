#pragma once
#include <algorithm>

#include "tables/hero.h"

// Rows that are found by two of their columns; of several the one with the highest id. Sorted again after a table was
// loaded anew.
template <class T>
class PairIndex {
    struct Entry {
        int64_t first, second;
        const T* row;
        bool operator<(const Entry& other) const {
            return first != other.first ? first < other.first : second < other.second;
        }
    };
    int64_t T::*const _first;
    int64_t T::*const _second;
    std::vector<Entry> _entries;
    const T* _of = nullptr;

public:
    PairIndex(int64_t T::*first, int64_t T::*second) : _first(first), _second(second) {}
    RowOf<T> operator()(int64_t first, int64_t second) {
        const auto rows = g_tabSrc<T>();
        if (rows.size() && _of != &rows[0]) {
            _of = &rows[0];
            _entries.clear();
            for (const T& row : rows) _entries.push_back({row.*_first, row.*_second, &row});
            std::stable_sort(_entries.begin(), _entries.end());
        }
        const auto behind = std::upper_bound(_entries.begin(), _entries.end(), Entry{first, second, nullptr});
        const bool found = behind != _entries.begin() && behind[-1].first == first && behind[-1].second == second;
        return found ? RowOf<T>(behind[-1].row) : g_tab<T>(-1);
    }
};

// How a hero looks at a star; without a star at the one that it starts with.
RowOf<TAB_StarModel> getHeroBaseInfo(int64_t configid, int64_t star = 0);
