#include "frame/seen.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "frame/ui_base.h"
#include "platform/widgets/stage.h"

static std::vector<std::pair<ScreenRef, double>> shown;  // since when

static auto entryOf(const UIBase& screen) {
    return std::find_if(shown.begin(), shown.end(), [&](const auto& one) { return one.first.is(&screen); });
}
void noteSeenScreens() {
    const auto isGone = [](const auto& one) { return !one.first || !one.first->root().visible(); };
    shown.erase(std::remove_if(shown.begin(), shown.end(), isGone), shown.end());
    for (UIBase* screen : g_manager->screens)
        if (screen->root().visible() && entryOf(*screen) == shown.end())
            shown.emplace_back(screen, g_manager->stage->now());
}
bool isSeen(const UIBase& screen) {
    const auto entry = entryOf(screen);
    return entry != shown.end() && g_manager->stage->now() - entry->second >= UnderFinger::SEEN;
}
