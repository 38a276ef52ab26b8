// Checks that everything that a table's row names exists, by the rules in tables/rules/.
#include <algorithm>
#include <map>

#include "app/login/check.h"
#include "frame/screen_command.h"
#include "platform/device/files.h"
#include "standin/drawn_pictures.h"
#include "tables/guide.h"
#include "tables/load.h"
#include "tables/rules.h"
#include "tables/source.h"

static void checkScreen(std::string_view column, std::string_view screen, const Wrong& wrong) {
    if (!isScreen(screen)) wrong({column, ": no screen is called ", screen});
}

static void checkCommand(const char* column, std::string_view text, std::string_view screen, const Wrong& wrong) {
    if (const auto command = readCommand(text, screen))
        checkScreen(column, command->screen, wrong);
    else
        wrong({column, ": no command that can be read: ", text});
}

RULE(TAB_OpenShow) {
    // The pictures of TIMED rows have a folder of their own. isDrawn gets only the name: it accepts anything in there.
    constexpr int64_t TIMED = 5;
    const Words name{row.s_Icon, ".png"}, path{row.Type == TIMED ? "res/icon/UIActivity/" : "", name};
    if (!row.s_Icon.empty() && g_getdecode(path.text).empty() && !isDrawn(name.text))
        wrong({"s_Icon: there is no picture ", path});
}

RULE(TAB_Source) {
    if (hasText(row.s_OpenInter)) checkCommand("s_OpenInter", row.s_OpenInter, "", wrong);
    if (hasText(row.s_Belong) && row.s_Belong.find("Button_btn_func") != 0)
        wrong({"s_Belong: the main bar has no button ", row.s_Belong});
}

template <class Step>
static void checkStep(const Step& step, const Wrong& wrong) {
    for (const auto& [column, command] :
         {std::pair("u_InitialScript", step.u_InitialScript), {"u_Other", step.u_Other}})
        if (command.size()) checkCommand(column, command[0].text(), command[1].text(), wrong);
}

RULE(TAB_Guide) { checkStep(row, wrong); }
RULE(TAB_GuideTask) { checkStep(row, wrong); }

static std::vector<int64_t> idsIn(const List& cell) {  // 0 names nothing
    std::vector<int64_t> found;
    if (cell.kind() == List::Number && cell) found.push_back(cell);
    for (const List& entry : cell)
        if (const int64_t id = entry.kind() == List::Items ? entry[0] : entry) found.push_back(id);
    return found;
}

static void checkCell(std::string_view column, const List& cell, std::string_view to, const Wrong& wrong) {
    if (to == "screen") return hasText(cell.text()) ? checkScreen(column, cell.text(), wrong) : void();
    if (to == "amount") return checkCell(column, cell[0], "TAB_Item", wrong);
    const Table* const named = Table::named(to);
    if (named && !named->size()) return;  // an operator may leave out a whole table
    for (const int64_t id : idsIn(cell))
        if (const int64_t row = to == "TAB_Drop" ? id * 100 + 1 : id; !named || named->find(row) == named->empty)
            wrong({column, ": ", to, " has no row ", row});
}

static std::vector<std::string_view> wordsIn(std::string_view text) {
    std::vector<std::string_view> words;
    for (size_t at = 0, end; at < text.size(); at = end + 1) {
        end = std::min(text.find_first_of(" ,", at), text.size());
        if (end > at) words.push_back(text.substr(at, end - at));
    }
    return words;
}

// Reports a missing row once, with the first row that names it. Only some mistakes of each kind are reported, so that
// no table fills the whole list.
void checkTables() {
    struct Mistake {
        std::string_view table;
        int64_t row = 0;
        std::string text;
        int rows = 0;  // how many rows have this mistake
    };

    std::map<std::string, Mistake> mistakes;  // by what is wrong, without the column
    const auto goThrough = [&](const Table& table, const auto& check) {
        for (size_t i = 0; i < table.size(); i++)
            check(*table.at(i), [&](const Words& problem) {
                const size_t colon = problem.text.find(": ");
                Mistake& mistake = mistakes[problem.text.substr(colon == std::string::npos ? 0 : colon + 2)];
                if (!mistake.rows++) mistake = {table.name, table.at(i)->id, problem.text, 1};
            });
    };
    for (const TableReference& reference : TableReference::all())
        for (const std::string_view from : wordsIn(reference.from))
            for (const std::string_view column : wordsIn(reference.columns)) {
                const Table* const table = Table::named(from);
                if (!table) return report({"REFERS: there is no table ", from});
                goThrough(*table, [&](const Row& row, const Wrong& wrong) {
                    const auto cell = g_tab(from, row.id, column);
                    if (cell)
                        checkCell(column, *cell, reference.to, wrong);
                    else
                        wrong({"no column ", column});
                });
            }
    for (const TableRule& rule : TableRule::all()) goThrough(*rule.table, rule.check);

    static constexpr int MOST = 10;
    std::map<std::string, std::pair<int, std::string>> kinds;  // their number, and the last row reported
    for (const auto& [what, mistake] : mistakes) {
        std::string kind = what;
        kind.erase(std::remove_if(kind.begin(), kind.end(), [](char c) { return isdigit(uint8_t(c)); }), kind.end());
        auto& [count, last] = kinds[kind];
        if (++count > MOST) continue;
        const std::string row = Words{mistake.table, "[", mistake.row, "]"}.text;
        last = row;
        const Words more = mistake.rows > 1 ? Words{" (and ", mistake.rows - 1, " more)"} : "";
        report({rowNaming(row, mistake.table), ": ", row, ": ", mistake.text, more});
    }
    for (const auto& [kind, told] : kinds)
        if (told.first > MOST) report({told.first - MOST, " more mistakes like that of ", told.second});
}
