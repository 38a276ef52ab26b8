// The battle of `tools/battle --seed 21`; --at chooses the moment.
#include "battle/battle_table.h"
#include "battle/make_battle.h"
#include "frame/frame.h"
#include "pages/page.h"

PAGE(battle) {
    const auto battle = getBattleData(makeBattle(21, {1001, 12, AllFeatures}));
    g_openDlgWithName("UIFight", DlgManager::_ui, {{"battleData", battle}});
}
