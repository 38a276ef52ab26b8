#include "kit/side_bar.h"

#include "battle/staging.h"
#include "frame/frame.h"
#include "tables/hero.h"
#include "tables/lineup.h"
#include "tables/monster.h"

std::vector<int64_t> campsOf(const std::vector<battle::WarriorInfo>& warriors) {
    std::vector<int64_t> camps;
    for (const battle::WarriorInfo& warrior : warriors) {
        if (warrior.wtype != heroType && warrior.wtype != monsterType) continue;
        const auto hero = g_tab<TAB_Hero>(warrior.configid);
        const auto monster = g_tab<TAB_Monster>(warrior.configid);
        if (monster && (warrior.wtype == monsterType || !hero))
            camps.push_back(monster->HeroRace);
        else if (hero)
            camps.push_back(hero->HeroRace);
    }
    return camps;
}

int64_t powerOf(const std::vector<battle::WarriorInfo>& warriors) {
    int64_t power = 0;
    for (const battle::WarriorInfo& warrior : warriors) power = sum(power, warrior.battlepower);
    return power;
}

SideBar sideBarOf(const battle::EntiyInfo& side) {
    return {side.name, std::to_string(powerOf(side.warrior)), campsOf(side.warrior)};
}

void drawSideBar(Node& layout, int side, const SideBar& bar) {
    constexpr int64_t ALL_CAMPS = 6;
    const bool left = side > 0;
    Node& panel = layout[left ? "Image_myline" : "Image_foeline"];
    panel[left ? "Text_myname" : "Text_foename"].setText(bar.name);
    panel["Text_fight_num"].setText(bar.power);
    const auto badge = haloBadge(bar.camps);
    panel[left ? "Image_my_camp" : "Image_foeline_camp"].setPicture({"res/icon/Race/race_", badge->Icon, ".png"});

    // Up to three counts stand around the badge, each in one of four spots.
    static const std::vector<int> spotsOf[] = {{}, {1}, {1, 2}, {1, 3, 4}};
    const bool counted = badge && badge->Icon != ALL_CAMPS;
    const std::vector<int>& used = spotsOf[counted ? std::min<size_t>(badge->u_Race.size(), 3) : 0];
    for (int spot = 1; spot <= 4; spot++) {
        const auto at = std::find(used.begin(), used.end(), spot);
        panel[{left ? "Image_line_num_" : "Image_line_other_", spot}].setVisible(at != used.end());
        if (at == used.end()) continue;
        const int64_t camp = badge->u_Race[size_t(at - used.begin())];
        panel[{left ? "Text_line_title_" : "Text_line_other_", spot}].setText(
            std::count(bar.camps.begin(), bar.camps.end(), camp));
    }
    const Value camps = Value::list({bar.camps.begin(), bar.camps.end()});
    panel.onTap([camps] { g_openDlgWithName("UIMyHeroRestraint", DlgManager::_window, {{"raceTypes", camps}}); });
}
