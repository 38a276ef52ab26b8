#include "frame/reddot.h"

#include <algorithm>
#include <set>

#include "frame/game_user_default.h"
#include "frame/state.h"
#include "frame/time.h"
#include "frame/ui_base.h"

int64_t PushManager::player, PushManager::entertimes;
static std::set<std::string, std::less<>> due;  // screens whose dots are asked again; "" is all
struct UIBase::Dot {
    Node* widget;
    RedDot how;
    std::function<int64_t(const RedDot&)> shown;
    bool asked = false;
};

// --- markers -------------------------------------------------------------------------------------------------------
static std::string markerOf(const RedDot& dot) {
    return dot.screen + "_" + dot.widget + dot.clickArg + "_" + std::to_string(PushManager::player);
}
static int64_t today() { return g_FormatUnixTime2Date(deviceTime()).dayOfYear; }
static void leaveMarker(const RedDot& dot) {
    GameUserDefault::setString(markerOf(dot), std::to_string(today()) + "~" + std::to_string(PushManager::entertimes) +
                                                  "~" + std::to_string(deviceTime()));
}
bool RedDot::seenToday() const {
    const std::string marker = GameUserDefault::getString(markerOf(*this));
    return !marker.empty() && strtoll(marker.c_str(), nullptr, 10) == today();
}
bool RedDot::seenThisLogin() const {
    const std::string marker = GameUserDefault::getString(markerOf(*this));
    const size_t second = marker.find('~');
    return second != marker.npos && strtoll(marker.c_str() + second + 1, nullptr, 10) == PushManager::entertimes;
}

// --- dots ----------------------------------------------------------------------------------------------------------
void UIBase::addReddot(Node& widget, std::function<int64_t(const RedDot&)> shown, RedDot how) {
    remReddot(widget);
    how.screen = name(), how.widget = widget.name;
    dots.push_back(std::make_shared<Dot>(Dot{&widget, std::move(how), std::move(shown)}));
    PushManager::push(name());
}
void UIBase::addReddot(Node& widget, const char* question, RedDot how) {
    addReddot(
        widget, [question](const RedDot& dot) { return ask(question, dot.args).toInt(); }, std::move(how));
}
void UIBase::remReddot(Node& widget) {
    widget.setDot(false);
    dots.erase(std::remove_if(dots.begin(), dots.end(), [&](auto& dot) { return dot->widget == &widget; }), dots.end());
}
void UIBase::setReddotLive(Node& widget) {
    for (const auto& dot : dots)
        if (dot->widget == &widget) leaveMarker(dot->how);
    widget.setDot(false);
}

void PushManager::push(std::string_view screen) { due.emplace(screen); }
static void gather(const Node& node, std::set<const Node*>& all) {
    all.insert(&node);
    for (const auto& child : node.children) gather(*child, all);
}
void PushManager::evaluate() {
    const auto wanted = std::exchange(due, {});
    if (wanted.empty()) return;
    for (UIBase* ui : g_manager->uiTables()) {
        if (ui->dots.empty() || (!wanted.count("") && !wanted.count(ui->name()))) continue;
        std::set<const Node*> there;
        gather(ui->root(), there);
        for (const auto& dot : std::vector<std::shared_ptr<UIBase::Dot>>(ui->dots)) {
            if (!there.count(dot->widget) || (dot->how.noinsert && dot->asked)) continue;
            dot->asked = true;
            const int64_t count = dot->shown ? dot->shown(dot->how) : 1;
            dot->widget->setDot(count > 0, dot->how.dx, dot->how.dy);
        }
    }
}
