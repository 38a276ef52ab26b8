// The shipped rows must follow the rules in src/tables/rules/, which hold for operators' rows, too. One more rule is
// only for the shipped rows.
#include <algorithm>

#include "app/login/check.h"
#include "client.h"
#include "tables/lineup.h"

TEST(Data, KeepsAllRules) {
    Client client;  // fails on every report
    checkTables();
}

TEST(Data, MonstersStandOnThePlacesOfTheirFormation) {
    Client client;
    for (const char* name :
         {"TAB_ActivityChess", "TAB_BossLevel", "TAB_ChaosLevel", "TAB_ClimbTower", "TAB_ConquerCaveMonster",
          "TAB_EndlessLevel", "TAB_GuildLevel", "TAB_Level", "TAB_PurgatoryTower", "TAB_Temple", "TAB_TreasureLevel"}) {
        const Table& table = *Table::named(name);
        for (size_t i = 0; i < table.size(); i++) {
            const int64_t row = table.at(i)->id;
            const List points = g_tab<TAB_Arrangment>(*g_tab(name, row, "Formationid"))->u_Point;
            for (const List::Pair& monster : g_tab(name, row, "u_Monster")->pairs())
                EXPECT_TRUE(std::count(points.begin(), points.end(), monster.count))
                    << name << "[" << row << "]: " << monster.id << " stands on " << monster.count;
        }
    }
}
