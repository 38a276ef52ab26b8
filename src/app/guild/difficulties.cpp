#include "app/guild/difficulties.h"

#include "battle/battle_table.h"
#include "frame/frame.h"
#include "kit/openers.h"

bool g_hava_replay = false;

static void showResultAfter(const ScreenRef& battle, const std::shared_ptr<BoardFight>& fight) {
    if (battle) return g_manager->after(.1, [=] { showResultAfter(battle, fight); });
    g_hava_replay = false;
    if (!g_manager->find("UIGuildMatch")) return;
    const bool won = fight->battteData[0].returncode == 1;
    g_openDlgWithName(won ? "UIGuildWin" : "UIGuildFail", DlgManager::_window, Value::list({fight, 1}));
}
void g_showFightUI(const std::shared_ptr<BoardFight>& fight) {
    if (fight->battteData.empty()) return;
    showResultAfter(playOneMore(fight->battteData[0], DlgManager::_window), fight);
}
