#include "frame/frame.h"
#include "tables/fight.h"

// Tells that the monsters have fled. Opened with the arguments of the tower's result screen, which a tap opens.
class UITowerRun : public UIBase {
    const int64_t type = _args["fight_type"].toInt();

    void closeUI() override {
        if (type == FIGHT_TYPE_2000)
            g_openDlgWithName("UITowerEnd", DlgManager::_window, _args.with("uifrom", name()).offered());
        if (type == FIGHT_TYPE_2001) g_openDlgWithName("UITowerPurWin", DlgManager::_window, _args.offered());
        close();
    }
};
SAMPLE(UITowerRun, {{"fight_type", FIGHT_TYPE_2000}})
SCREEN(UITowerRun)
