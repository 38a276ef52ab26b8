#include "kit/battle_overlays.h"

#include "battle/battle_table.h"
#include "frame/frame.h"

void openBuffInspector(Node& layout, std::shared_ptr<BattleTable> battle, const BattlePosition& at,
                       bool againstMonsters) {
    g_openDlgWithName("UIBuff", DlgManager::_border,  // over the combo counter
                      {{"battleData", battle},
                       {"leftName", layout["Text_myname"].text()},
                       {"rightName", layout["Text_foename"].text()},
                       {"roundIndex", at.round},
                       {"fireIndex", at.volley},
                       {"actionIndex", at.action},
                       {"_monsterInsts", againstMonsters}});
}
void updateBuffInspectors(const BattlePosition& at) {
    for (const char* name : {"UIBuff", "UIBuffShow"})
        if (auto* inspector = g_manager->find<BuffInspector>(name))
            inspector->updateAction(at.round, at.volley, at.action);
}
