#pragma once
#include <cstdint>
#include <tuple>
#include <utility>

// Every number of the game is an int64_t.
inline int64_t within(int64_t number, int64_t least, int64_t most) {  // `least` when most < least
    if (number > most) number = most;
    return number < least ? least : number;
}

// Sums and products wrap around (-fwrapv), but a division by 0 ends the program. So use these functions to divide by a
// number from a server or a table. They return 0 for a divisor of 0.
inline int64_t divided(int64_t number, int64_t by) { return by == 0 ? 0 : by == -1 ? -number : number / by; }
inline int64_t remainderOf(int64_t number, int64_t by) { return by == 0 || by == -1 ? 0 : number % by; }
inline double percentOf(int64_t part, int64_t whole) { return whole == 0 ? 0 : 100. * double(part) / double(whole); }

template <class T>
const T& orEmpty(const T* found) {
    static const T empty{};
    return found ? *found : empty;
}

// `mask` has a bit for each claimed entry. Returns whether entry n is claimed, counted from 1.
inline bool g_isFinishByIndex(int64_t mask, int64_t n) { return n > 0 && n < 64 && (uint64_t(mask) >> (n - 1) & 1); }

// Comparisons for std::sort, for records, pointers to records and table rows. The first member that differs decides.
//     std::sort(heroes.begin(), heroes.end(), g_sort_table_max(&hero::Hero::star, &hero::Hero::lv));   // largest first
template <class T>
auto recordOf(const T& record, int) -> decltype(*record) {
    return *record;
}

template <class T>
const T& recordOf(const T& record, long) {
    return record;
}

template <class... Members>
auto g_sort_table_min(Members... members) {
    return [=](const auto& one, const auto& other) {
        const auto &a = recordOf(one, 0), &b = recordOf(other, 0);
        return std::tie(a.*members...) < std::tie(b.*members...);
    };
}

template <class... Members>
auto g_sort_table_max(Members... members) {
    return [less = g_sort_table_min(members...)](const auto& one, const auto& other) { return less(other, one); };
}
