#include "app/guild/difficulties.h"

#include "frame/frame.h"
#include "kit/later.h"
#include "kit/openers.h"

bool g_hava_replay = false;

void g_showFightUI(const std::shared_ptr<BoardFight>& fight) {
    if (fight->battteData.empty()) return;
    showAfter(playOneMore(fight->battteData[0], DlgManager::_window), [fight] {
        g_hava_replay = false;
        const bool won = fight->battteData[0].returncode == 1;
        g_openDlgWithName(won ? "UIGuildWin" : "UIGuildFail", DlgManager::_window, Value::list({fight, 1}));
    });
}
