#include "frame/reddot.h"

#include <set>

#include "frame/game_user_default.h"
#include "frame/time.h"
#include "frame/ui_base.h"
#include "platform/schedule.h"

int64_t PushManager::player, PushManager::entertimes;
static std::set<std::string, std::less<>> due;  // screens whose dots will be evaluated; "": all

struct UIBase::Dot {
    Node* widget;
    RedDot how;
    std::function<int64_t(const RedDot&)> shown;
    bool locked = false;
};

// --- markers -------------------------------------------------------------------------------------------------------
static std::string markerOf(const RedDot& dot) {
    return dot.screen + "_" + dot.widget + dot.clickArg + "_" + std::to_string(PushManager::player);
}

static int64_t today() { return g_FormatUnixTime2Date(deviceTime()).dayOfYear; }

void RedDot::markSeen() const {
    GameUserDefault::setString(
        markerOf(*this),
        std::to_string(today()) + "~" + std::to_string(PushManager::entertimes) + "~" + std::to_string(deviceTime()));
}

bool RedDot::seenToday() const {
    const std::string marker = GameUserDefault::getString(markerOf(*this));
    return !marker.empty() && strtoll(marker.c_str(), nullptr, 10) == today();
}

bool RedDot::seenThisLogin() const {
    const std::string marker = GameUserDefault::getString(markerOf(*this));
    const size_t second = marker.find('~');
    return second != marker.npos && strtoll(marker.c_str() + second + 1, nullptr, 10) == PushManager::entertimes &&
           seenToday();  // logins are counted anew every day
}

// --- dots ----------------------------------------------------------------------------------------------------------
void UIBase::addReddot(Node& widget, std::function<int64_t(const RedDot&)> shown, RedDot how) {
    how.screen = name();
    how.widget = widget.name;
    const auto dot = std::make_shared<Dot>(Dot{&widget, std::move(how), std::move(shown)});
    if (widget.dotRule) dot->locked = std::static_pointer_cast<Dot>(widget.dotRule)->locked;
    widget.dotRule = dot;
    _dots.push_back(dot);
    PushManager::push(name());
}

void UIBase::lockReddot(Node& widget, bool locked) {
    if (!widget.dotRule) addReddot(widget, [] { return 0; });
    std::static_pointer_cast<Dot>(widget.dotRule)->locked = locked;
    PushManager::push(name());
}

void UIBase::addReddot(Node& widget, DotQuestion shown, RedDot how) {
    addReddot(
        widget, [shown = std::move(shown)](const RedDot&) { return shown(); }, std::move(how));
}

void UIBase::remReddot(Node& widget) {
    widget.dotRule.reset();
    widget.setDot(false);
}

void UIBase::setReddotLive(Node& widget) {
    if (!widget.dotRule) return;
    std::static_pointer_cast<Dot>(widget.dotRule)->how.markSeen();
    widget.setDot(false);
}

void PushManager::push(std::string_view screen) { due.emplace(screen); }

void PushManager::tapped(Node& widget) {
    const auto dot = std::static_pointer_cast<UIBase::Dot>(widget.dotRule);
    if (!dot || !widget.dot().on || dot->how.pushType < RedDot::Tapped || dot->how.pushType > RedDot::Login) return;
    dot->how.markSeen();
    widget.setDot(false);
}

void PushManager::evaluate() {
    static int64_t minute;  // many dots follow the clock
    if (std::exchange(minute, g_server_time / 60) != g_server_time / 60) push();
    const auto wanted = std::exchange(due, {});
    if (wanted.empty()) return;
    for (UIBase* ui : g_manager->uiTables()) {
        if (!wanted.count("") && !wanted.count(ui->name())) continue;
        std::vector<std::weak_ptr<UIBase::Dot>> all = std::move(ui->_dots);
        ui->_dots.clear();
        for (const auto& one : all) {
            const auto dot = one.lock();
            if (!dot || dot->widget->dotRule != dot) continue;  // the widget is gone, or has another dot
            ui->_dots.push_back(one);
            int64_t count = 0;
            if (!dot->locked) guarded([&] { count = dot->shown(dot->how); }, ui->name());
            const bool counts = dot->how.pushType == RedDot::Number;
            dot->widget->setDot(count > 0, dot->how.dx, dot->how.dy, counts ? count : 0);
        }
    }
}
