#pragma once
// Checks of the shipped rule tables, for each feature's tests/FEATURE/data_test.cpp. A Client has to exist.
#include <algorithm>
#include <typeinfo>

#include "client.h"
#include "tables/drop.h"
#include "tables/lineup.h"
#include "tables/monster.h"

struct TAB_Instance;

// The ids of a cell: the number itself, those of a flat list, the first ones of a list of pairs. 0 names nothing.
inline std::vector<int64_t> idsIn(int64_t cell) { return cell ? std::vector{cell} : std::vector<int64_t>{}; }
inline std::vector<int64_t> idsIn(const List& cell) {
    std::vector<int64_t> found;
    for (const List& entry : cell)
        if (const int64_t id = entry.kind() == List::Items ? entry[0] : entry) found.push_back(id);
    return found;
}

template <class To, class From, class Cell>
void refers(const char* column, Cell From::*cell) {
    for (const From& row : g_tabSrc<From>())
        for (const int64_t id : idsIn(row.*cell))
            EXPECT_TRUE(g_tab<To>(id)) << column << " of row " << row.id << " names " << id;
}
// Every id in this column of `From` is a row of `To`.
#define REFERS(From, column, To) refers<To, From>(#From " " #column, &From::column)

inline bool drops(int64_t drop) { return !!g_tab<TAB_Drop>(drop * 100 + 1); }

// What a row promises exists.
template <class Row, class... Drops>
void gives(Drops Row::*... drop) {
    for (const Row& row : g_tabSrc<Row>())
        for (const int64_t id : {row.*drop...})
            EXPECT_TRUE(!id || drops(id)) << typeid(Row).name() << row.id << " gives " << id;
}

// Enemies are known and stand on the places of their formation, those of the daily instances anywhere.
template <class Row>
void fights() {
    for (const Row& row : g_tabSrc<Row>()) {
        const List points = g_tab<TAB_Arrangment>(row.Formationid)->u_Point;
        for (const List::Pair& monster : row.u_Monster.pairs()) {
            EXPECT_TRUE(g_tab<TAB_Monster>(monster.id)) << typeid(Row).name() << row.id << ": " << monster.id;
            EXPECT_TRUE((std::is_same_v<Row, TAB_Instance>) || std::count(points.begin(), points.end(), monster.count))
                << typeid(Row).name() << row.id;
        }
    }
}
