#include "kit/back.h"

#include <algorithm>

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
static bool tap(const Node& widget) {
    const std::optional<Point> place = placeToTouch(widget);
    if (!place) return false;
    g_manager->stage->touch(Touch::Began, *place);
    g_manager->stage->touch(Touch::Ended, *place);
    return true;
}
static bool tap(const Node& part, std::string_view widget) {  // some pages have a hidden one of the same name
    if (!part.visible()) return false;
    return (part.name == widget && tap(part)) ||
           std::any_of(part.children.begin(), part.children.end(),
                       [widget](const auto& child) { return tap(*child, widget); });
}

static bool tapExit(Node& part) {  // there may be several: what opens within a page has its own
    const Node* const exit = part.role("exit");
    if (!exit || !part.visible()) return false;
    return (exit == &part && tap(part)) ||
           std::any_of(part.children.rbegin(), part.children.rend(), [](auto& child) { return tapExit(*child); });
}

// By the widget to which its layout gives the role "exit", else by a tap beside it or on what closes it.
static bool leave(Node& screen) {
    if (tapExit(screen)) return true;
    if (screen.taps() && tap(screen)) return true;
    // Beside a popup first: its "Button_back" may delete the mail that it shows.
    for (const char* around : {"Panel_touch", "Panel_touth", "Panel_close_server"})
        if (tap(screen, around)) return true;
    return std::any_of(std::begin(CLOSERS), std::end(CLOSERS), [&](const char* closer) { return tap(screen, closer); });
}
// Where nothing lies over it but bars and what lets taps through.
static bool isInFront(UIBase& screen) {
    const Size seen = g_manager->stage->size();
    const Node* at = g_manager->stage->hit({seen.width / 2, seen.height / 2});
    while (at && at != &screen.root()) at = at->parent;
    return at;
}

void goBack() {
    const std::vector<UIBase*> screens = g_manager->uiTables();
    UIBase* const town = g_manager->find("UICity");  // one of its buildings is called "Button_back"
    for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen)
        if (*screen != town && leave((*screen)->root())) return;
    if (g_manager->find("UILoginMain") || (town && isInFront(*town))) return askToQuit();
    UIBase* const bar = g_manager->find("UIMainHome");
    const Node* const toTown = bar ? bar->root().find("Button_btn_func6") : nullptr;
    if (!toTown || !placeToTouch(*toTown)) return;
    // A replay among the pages of the bar leads back to where it was asked for.
    if (UIBase* replay = g_manager->find("UIFight"); replay && tap(replay->root(), "Button_fight_close")) return;
    tap(*toTown);
}

void askToQuit() {
    if (platform != Platform::Desktop) return sdk_UserExit();
    g_confirm(g_getStrById(728 /*确定退出游戏吗？*/), [] { g_manager->quit = true; });
}
