#include "kit/battle_overlays.h"

#include "battle/battle_table.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/line_scene.h"

void openBuffInspector(Node& layout, std::shared_ptr<BattleTable> battle, const BattlePosition& at,
                       bool againstMonsters) {
    for (const char* name : {"UIBuffShow", "UIBuff"}) g_closeDlgWithName(name);  // they may belong to a battle below
    g_openDlgWithName("UIBuff", DlgManager::_border,                             // over the combo counter
                      {{"battleData", battle},
                       {"leftName", layout["Text_myname"].text()},
                       {"rightName", layout["Text_foename"].text()},
                       {"roundIndex", at.round},
                       {"fireIndex", at.volley},
                       {"actionIndex", at.action},
                       {"_monsterInsts", againstMonsters}});
}

void updateBuffInspectors(const BattleTable& battle, const BattlePosition& at) {
    for (const char* name : {"UIBuff", "UIBuffShow"})
        if (auto* inspector = g_manager->find<BuffInspector>(name); inspector && inspector->shows(battle))
            inspector->updateAction(at.round, at.volley, at.action);
}

void closeBuffInspectors(const BattleTable& battle) {
    for (const char* name : {"UIBuffShow", "UIBuff"})
        if (auto* inspector = g_manager->find<BuffInspector>(name); inspector && inspector->shows(battle))
            g_closeDlgWithName(name);
}

void playMusicAround() {
    const bool fighting = findLineScene() || g_manager->find("UIFight") || g_manager->findMoreAny("UIFight");
    AudioUtils::playMusic(fighting ? "fight" : g_manager->find("UIHook") ? "afk" : "pick");
}
