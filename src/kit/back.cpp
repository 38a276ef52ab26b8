#include "kit/back.h"

#include "cache/phone_reports.h"
#include "frame/frame.h"
#include "kit/layer.h"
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

// The uppermost widget of this name that a finger can reach. Some pages have a hidden one, too.
static Node* reachable(Node& part, std::string_view name) {
    if (!part.visible()) return nullptr;
    for (auto child = part.children.rbegin(); child != part.children.rend(); ++child)
        if (Node* const found = reachable(**child, name)) return found;
    return part.name == name && placeToTouch(part) ? &part : nullptr;
}

// The innermost visible widget of role "exit". A page may have several: a box that has opened within the page has its
// own, or is itself one that takes no taps.
static Node* exitIn(Node& part) {
    Node* const exit = part.role("exit");
    if (!exit || !part.visible()) return nullptr;
    for (auto child = part.children.rbegin(); child != part.children.rend(); ++child)
        if (Node* const found = exitIn(**child)) return found;
    return exit == &part && (!part.taps() || placeToTouch(part)) ? &part : nullptr;
}

static Node* wayOut(Node& screen) {
    if (Node* const exit = exitIn(screen)) return exit;
    if (screen.taps() && placeToTouch(screen)) return &screen;
    for (const char* closer : CLOSERS)  // first the area beside a popup, since "Button_back" may delete a mail
        if (Node* const widget = reachable(screen, closer)) return widget;
    return nullptr;
}

// Sends touches, so that a guide or the loading picture can block them.
static void tap(const Node& widget) {
    const Point place = placeToTouch(widget).value_or(Point());
    g_manager->stage->touch(Touch::Began, place);
    g_manager->stage->touch(Touch::Ended, place);
}

void goBack() {
    const std::vector<UIBase*> screens = g_manager->uiTables();
    UIBase* const town = g_manager->find("UICity");  // one of its buildings is called "Button_back"
    for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen) {
        Node* const exit = *screen == town ? nullptr : wayOut((*screen)->root());
        if (!exit) continue;
        if (!(*screen)->isSeen()) return;  // it has opened just as the key was pressed
        if (exit->taps()) return tap(*exit);
        exit->setVisible(false);
        return;
    }
    if (g_manager->find("UILoginMain") || (town && isInFront(*town))) return askToQuit();
    UIBase* const bar = g_manager->find("UIMainHome");
    const Node* const toTown = bar ? bar->root().find("Button_btn_func6") : nullptr;
    if (toTown && placeToTouch(*toTown)) tap(*toTown);
}

void askToQuit() {
    if (platform != Platform::Desktop) return sdk_UserExit();
    g_confirm(g_getStrById(728 /*确定退出游戏吗？*/), [] { g_manager->quit = true; });
}
