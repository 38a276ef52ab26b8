#include "kit/jump.h"

#include "cache/GuildCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/screen_command.h"
#include "frame/texts.h"
#include "frame/ui_base.h"
#include "tables/fight.h"

PlayerProgress playerProgress() {
    return {g_player.lv, g_player.levelid, g_player.svropenday, GuildCache->myGuildData.id != 0};
}

bool g_checkCanJump(const TAB_Source& source) {
    switch (closedGate(source, playerProgress())) {
        case Gate::Open:
            return true;
        case Gate::Level:
            g_showTipsById(1621 /*%s级开启*/, {source.NeedPlayerLv});
            break;
        case Gate::Stage:
            g_showTipsById(3207 /*通关%s关后开启*/, {source.NeedLevel});
            break;
        case Gate::Day:
            g_showTipsById(2343 /*开服第%s天开启*/, {source.NeedDay});
            break;
        case Gate::Guild:
            g_showTipsById(435 /*请先加入公会*/);
            break;
    }
    return false;
}

bool g_checkCanJump(int64_t sourceId) { return g_checkCanJump(*g_tab<TAB_Source>(sourceId)); }

bool touchMainBar(std::string_view button) {
    auto* const bar = g_manager->find<MainBar>("UIMainHome");
    return !bar || bar->touchBtnFunc(button);
}

void removeIdleHint() {
    if (auto* bar = g_manager->find<MainBar>("UIMainHome")) bar->removeGuildWeek();
}

static void open(const TAB_Source& source, int64_t rankType) {
    auto command = readCommand(source.s_OpenInter);
    if (!command) return report({"source ", source.id, " opens nothing"});
    if (rankType) command->args = rankType;
    runCommand(*command);
}

bool resumeBattleAt(std::string_view place) {
    static constexpr struct {
        std::string_view screen;
        int64_t fightType, lineType;
    } FIGHTS[] = {{"UITower", FIGHT_TYPE_2000, 2},
                  {"UITower", FIGHT_TYPE_2001, 1},
                  {"UITower", FIGHT_TYPE_2002, 1},
                  {"UIArena", FIGHT_TYPE_5000, 1},
                  {"UIChampion", FIGHT_TYPE_3002, INVASION_LINEUP}};

    for (const auto& fight : FIGHTS)
        if (fight.screen == place && resumeBattle(fight.fightType, fight.lineType)) return true;
    return false;
}

bool goToPlace(int64_t sourceId) {
    const auto source = g_tab<TAB_Source>(sourceId);
    if (!g_checkCanJump(*source)) {
        if (closedGate(*source, playerProgress()) == Gate::Guild) touchMainBar("Button_btn_func11");  // lists guilds
        return false;
    }
    if (!touchMainBar(source->s_Belong)) return false;
    if (const auto command = readCommand(source->s_OpenInter); command && resumeBattleAt(command->screen)) return true;
    open(*source, 0);
    return true;
}

void g_openUIBySouceType(int64_t sourceId, int64_t rankType) {
    const auto source = g_tab<TAB_Source>(sourceId);
    touchMainBar(source->s_Belong);
    open(*source, rankType);
}
