#pragma once
#include <functional>
#include <vector>

#include "platform/words.h"
#include "tables/table.h"

// Rules that the tables of all operators must follow. Each feature has its rules in a file in tables/rules/. `--check`
// checks them all. Rules for the client's own rows only are tests instead.

// REFERS says that the values in these columns are ids of rows in another table. A cell contains an id, a list of ids,
// or a list of lists that begin with an id: {{item, count}, {item, count}}. For TAB_Drop the ids are DropIDs, for
// `screen` they are names of screens. For `amount` the cell is one {item, count}.
//     REFERS(TAB_Item, TAB_Source, u_SourceID, UseID)
//     REFERS(TAB_Adventure TAB_Island, screen, s_OpenUI)
#define REFERS(From, To, ...) REFERS_(From, To, __COUNTER__, __VA_ARGS__)
#define REFERS_(From, To, number, ...) REFERS__(From, To, number, __VA_ARGS__)
#define REFERS__(From, To, number, ...) static const TableReference reference##number(#From, #To, #__VA_ARGS__);

// RULE is for everything else:
//     RULE(TAB_Drop) {
//         if (row.id / 100 != row.DropID) wrong("its id doesn't fit its DropID");
//     }
#define RULE(T)                                   \
    static void check##T(const T&, const Wrong&); \
    static const TableRule rule##T(check##T);     \
    static void check##T(const T& row, const Wrong& wrong)

struct TableReference {
    std::string_view from, to, columns;

    TableReference(const char* from, const char* to, const char* columns) : from(from), to(to), columns(columns) {
        all().push_back(*this);
    }

    static std::vector<TableReference>& all() {
        static std::vector<TableReference> references;
        return references;
    }
};

using Wrong = std::function<void(const Words& problem)>;

struct TableRule {
    const Table* table;
    std::function<void(const Row&, const Wrong&)> check;

    template <class T>
    explicit TableRule(void (*rule)(const T&, const Wrong&))
        : table(&TableOf<T>::table),
          check([rule](const Row& row, const Wrong& wrong) { rule(static_cast<const T&>(row), wrong); }) {
        all().push_back(*this);
    }

    static std::vector<TableRule>& all() {
        static std::vector<TableRule> rules;
        return rules;
    }
};

// For use in a RULE: reports a mistake if To has no row `id`. It accepts everything if that whole table is missing.
template <class To>
void mustHave(int64_t id, const char* column, const Wrong& wrong) {
    if (g_tabSrc<To>().size() && !g_tab<To>(id)) wrong({column, ": ", TableOf<To>::table.name, " has no row ", id});
}
