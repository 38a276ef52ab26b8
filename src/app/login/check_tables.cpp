// What a row names is there, as tables/rules/ say.
#include "app/login/check.h"
#include "frame/screen_command.h"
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
    const Table* const named = Table::named(to);
    if (named && !named->size()) return;  // left out as a whole
    for (const int64_t id : idsIn(cell))
        if (const int64_t row = to == "TAB_Drop" ? id * 100 + 1 : id; !named || named->find(row) == named->empty)
            wrong({column, ": ", to, " has no row ", row});
}

void checkTables() {
    const auto goThrough = [](const Table& table, const auto& check) {
        static constexpr int MOST = 5;
        int count = 0;
        for (size_t i = 0; i < table.size(); i++)
            check(*table.at(i), [&](const Words& problem) {
                if (++count > MOST) return;
                const std::string row = Words{table.name, "[", table.at(i)->id, "]"}.text;
                report({rowNaming(row, table.name), ": ", row, ": ", problem});
            });
        if (count > MOST) report({table.name, ": ", count - MOST, " more like the last one"});
    };
    for (const TableReference& reference : TableReference::all()) {
        const Table* const from = Table::named(reference.from);
        for (size_t at = 0, end; from && at < reference.columns.size(); at = end + 2) {
            end = std::min(reference.columns.find(',', at), reference.columns.size());
            const std::string_view column = reference.columns.substr(at, end - at);
            goThrough(*from, [&](const Row& row, const Wrong& wrong) {
                const auto cell = g_tab(reference.from, row.id, column);
                if (cell)
                    checkCell(column, *cell, reference.to, wrong);
                else
                    wrong({"no column ", column});
            });
        }
    }
    for (const TableRule& rule : TableRule::all()) goThrough(*rule.table, rule.check);
}
