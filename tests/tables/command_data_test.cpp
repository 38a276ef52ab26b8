#include "data_checks.h"
#include "frame/screen_command.h"
#include "tables/activity.h"
#include "tables/adventure.h"
#include "tables/guide.h"
#include "tables/island.h"
#include "tables/ladder.h"
#include "tables/source.h"
#include "tables/tower.h"
#include "tables/treasure.h"

TEST(CommandData, CommandsNameScreens) {
    Client client;
    const auto check = [](int64_t row, std::string_view text, std::string_view screen = "") {
        const auto command = readCommand(text, screen);
        EXPECT_TRUE(command && isScreen(command->screen)) << row << ": " << text << " " << screen;
    };
    for (const TAB_Source& place : g_tabSrc<TAB_Source>()) {
        check(place.id, place.s_OpenInter);
        if (place.s_Belong.empty()) continue;  // a popup over whatever is open
        EXPECT_EQ(place.s_Belong.substr(0, 15), "Button_btn_func") << place.id;
    }
    const auto checkSteps = [&](const auto& steps) {
        for (const auto& step : steps)
            for (const List& command : {step.u_InitialScript, step.u_Other})
                if (command.size()) check(step.id, command[0].text(), command[1].text());
    };
    const auto named = [](const auto& rows, auto column) {
        for (const auto& row : rows) EXPECT_TRUE(isScreen(row.*column)) << row.id << ": " << row.*column;
    };
    named(g_tabSrc<TAB_ActivityDescribe>(), &TAB_ActivityDescribe::s_activity);
    named(g_tabSrc<TAB_Adventure>(), &TAB_Adventure::s_OpenUI);
    named(g_tabSrc<TAB_Island>(), &TAB_Island::s_OpenUI);
    named(g_tabSrc<TAB_SeverFight>(), &TAB_SeverFight::s_OpenUI);
    named(g_tabSrc<TAB_SecretTreasure>(), &TAB_SecretTreasure::s_OpenUI);
    named(g_tabSrc<TAB_TowerChoice>(), &TAB_TowerChoice::s_OpenUI);
    for (const TAB_OpenShow& door : g_tabSrc<TAB_OpenShow>())
        EXPECT_TRUE(door.s_UiName.empty() || isScreen(door.s_UiName)) << door.id << ": " << door.s_UiName;
    checkSteps(g_tabSrc<TAB_Guide>());
    checkSteps(g_tabSrc<TAB_GuideTask>());
}
