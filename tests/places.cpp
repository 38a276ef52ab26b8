#include "places.h"

#include <functional>
#include <map>
#include <set>

#include "frame/screen_command.h"
#include "tables/source.h"

static UIBase* screenOf(const Node* node) {
    for (; node; node = node->parent)
        for (UIBase* screen : g_manager->screens)
            if (&screen->root() == node) return screen;
    return nullptr;
}

// All screens that can be tapped somewhere on the stage.
static std::set<UIBase*> reachable() {
    std::set<UIBase*> found;
    Stage& stage = *g_manager->stage;
    const Size size = stage.size();
    for (float x = .03f; x < 1; x += .047f)
        for (float y = .02f; y < 1; y += .024f)
            if (UIBase* screen = screenOf(stage.hit({x * size.width, y * size.height}))) found.insert(screen);
    return found;
}

std::string whatCovers(std::string_view name) {
    UIBase* const goal = g_manager->find(name);
    if (!goal) return "it is not open";
    const std::set<UIBase*> reached = reachable();
    if (!reached.count(goal)) {
        std::string over = "covered by";
        for (const UIBase* screen : reached) over += " " + screen->name();
        return over;
    }
    return "";
}

bool reachesCity() {
    for (const UIBase* screen : reachable())
        if (screen->name() == "UICity") return true;
    return false;
}

bool isWayOut(const std::string& name) {
    for (const char* word : {"back", "close", "Close", "cancel", "touch", "return"})
        if (name.find(word) != name.npos) return true;
    return false;
}

bool goToCity(Client& client) {
    std::map<std::string, int> used;
    for (int attempt = 0; attempt < 30; attempt++, client.advance(.6)) {
        if (reachesCity()) return true;
        Node* best = nullptr;
        Point place;
        double promise = 0;
        const std::function<void(Node&)> look = [&](Node& node) {
            if (!node.visible()) return;
            for (auto& child : node.children) look(*child);
            if (!node.touchable() || node.name.empty()) return;
            double value = node.name == "Button_btn_func6" ? 9 : isWayOut(node.name) ? 4 : 0;
            if (node.name.find("back") != node.name.npos) value = 5;
            for (const char* consent : {"Button_sure", "Button_Sure", "skip"})
                if (node.name.find(consent) != node.name.npos) value = std::max(value, 2.);
            value /= 1 + used[node.name];
            if (value <= promise) return;
            const Size size = node.size();
            for (const Point part : {Point{.5f, .5f}, {.5f, .03f}, {.5f, .97f}}) {
                const Point at = node.toStage({part.x * size.width, part.y * size.height});
                if (client.stage().hit(at) != &node) continue;
                best = &node;
                place = at;
                promise = value;
                return;
            }
        };
        for (UIBase* screen : g_manager->uiTables()) look(screen->root());
        if (!best) continue;
        used[best->name]++;
        client.stage().touch(Touch::Began, place);
        client.stage().touch(Touch::Ended, place);
    }
    return false;
}

std::string goalOf(int64_t source) {
    const auto command = readCommand(g_tab<TAB_Source>(source)->s_OpenInter);
    return command ? command->screen : "";
}
