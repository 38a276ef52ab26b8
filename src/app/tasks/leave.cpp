#include "app/tasks/leave.h"

#include "frame/frame.h"
#include "kit/jump.h"

void leaveDailyFor(int64_t sourceId) {
    if (!g_checkCanJump(sourceId).jump) return;
    UIBase* const daily = g_manager->find("UIDaily");
    if (daily && daily->root().parent == g_manager->root.children[DlgManager::_border].get()) {
        g_closeDlgWithName("UIDailyDetails");
        daily->close();
    }
    g_openUIBySouceType(sourceId);
}
