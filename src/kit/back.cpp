#include "kit/back.h"

#include <algorithm>
#include <utility>

#include "cache/phone_reports.h"
#include "frame/frame.h"
#include "kit/jump.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/window_exit.h"

std::optional<Point> placeToTouch(const Node& node) {
    const Stage& stage = *Stage::current();
    const Size size = node.size(), seen = stage.size();
    for (const Point part : {Point{.5f, .5f}, {.05f, .85f}, {.95f, .15f}, {.5f, .03f}, {.5f, .97f}}) {
        const Point at = node.toStage({part.x * size.width, part.y * size.height});
        const bool onStage = at.x >= 0 && at.y >= 0 && at.x <= seen.width && at.y <= seen.height;
        if (onStage && Stage::current()->hit(at) == &node) return at;
    }
    return {};
}

// As a finger does, so that a guide or the loading picture keeps it away, too.
static bool tap(const Node& part, std::string_view widget) {  // some pages have a hidden one of the same name
    if (!part.visible()) return false;
    if (part.name == widget)
        if (const std::optional<Point> place = placeToTouch(part)) {
            g_manager->stage->touch(Touch::Began, *place);
            g_manager->stage->touch(Touch::Ended, *place);
            return true;
        }
    return std::any_of(part.children.begin(), part.children.end(),
                       [widget](const auto& child) { return tap(*child, widget); });
}

// What shows the heroes that were won.
static bool isSummon(const UIBase& screen) {
    const std::string& name = screen.name();
    return name == "UIObtain" || name == "UICallShow" || name == "UIObtainNew";
}

// Beside a popup first: its "Button_back" may delete the mail that it shows. But in these a tap there does not leave.
static constexpr std::pair<std::string_view, std::string_view> EXITS[] = {{"UISupportFinish", "Button_back"},
                                                                          {"UIMagicMagically", "Button_back_activate"}};
static bool leave(UIBase& screen) {
    for (const auto& [name, exit] : EXITS)
        if (screen.name() == name && tap(screen.root(), exit)) return true;
    for (const char* around : {"Panel_touch", "Panel_touth", "Panel_close_server"})
        if (tap(screen.root(), around)) return true;
    if (std::any_of(std::begin(CLOSERS), std::end(CLOSERS),
                    [&](const char* closer) { return tap(screen.root(), closer); }))
        return true;
    return isSummon(screen) && tap(screen.root(), "Button_sure");
}

void goBack() {
    const std::vector<UIBase*> screens = g_manager->uiTables();
    for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen)
        if (leave(**screen)) return;
    if (std::any_of(screens.begin(), screens.end(), [](const UIBase* screen) { return isSummon(*screen); })) return;
    if (g_manager->find("UICity") || g_manager->find("UILoginMain")) return askToQuit();
    if (UIBase* bar = g_manager->find("UIMainHome")) tap(bar->root(), "Button_btn_func6");  // the town
}

void askToQuit() {
    if (platform != Platform::Desktop) return sdk_UserExit();
    g_confirm(g_getStrById(728 /*确定退出游戏吗？*/), [] { g_manager->quit = true; });
}
