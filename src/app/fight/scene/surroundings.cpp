#include "app/fight/scene/surroundings.h"

#include "frame/frame.h"
#include "kit/battle_overlays.h"
#include "kit/line_scene.h"
#include "kit/popups.h"

void closeScenePopups() { g_manager->leave(Leave::Scene); }

static void reopenActivityView(const Value& aviewbase, const Value& argback) {
    const std::string view = aviewbase["__cname"].toText();
    if (view.empty()) return;
    const Value& outside = aviewbase["__outside"];
    const bool over = outside.toBool() || outside.toInt() != 0;
    g_closeDlgWithName("UIRechargeTitle");
    const Value args{{"outside", outside}, {"gmid", aviewbase["__gmid"]}, {"argback", argback}};
    if (over)
        g_openDlgWithName(view, DlgManager::_ui, args.offered(), ABOVE_ALL);
    else
        g_openDlgWithName(view, DlgManager::_window, args.offered());
}

void returnToOpener(const Value& args, bool editOnly) {
    if (!editOnly) reopenActivityView(args["aviewbase"], args["argback"]);
    const std::string opener = args["uifrom"].toText();
    if (opener.empty()) {
        if (editOnly) g_openDlgWithName("UIMyHeroBag", DlgManager::_ui);
    } else if (UIBase* open = g_manager->find(opener)) {
        open->show();
    } else if (editOnly) {
        g_openDlgWithName(opener, DlgManager::_ui, Value{{"selectPage", args["page"].toInt(1)}}.offered());
    } else {
        const int64_t layer = args["uifromZOrder"].toInt(DlgManager::_window);
        g_openDlgWithName(opener, DlgManager::Layer(std::clamp<int64_t>(layer, DlgManager::_bg, DlgManager::_study)),
                          args["uifromParams"], int(args["uifromZedOrder"].toInt()));
    }
}

void restoreScreens() {
    if (findLineScene()) return;       // another scene is still open
    constexpr int BENEATH_PAGES = -1;  // a page that led to the scene must stay on top
    if (g_manager->find("UIHook")) g_openDlgWithName("UIHookFunction", DlgManager::_ui, {}, BENEATH_PAGES);
    playMusicAround();
}
