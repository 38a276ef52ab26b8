#include "frame/content.h"

#include <algorithm>
#include <string_view>

#include "frame/ui_base.h"
#include "platform/widgets/unsaid.h"

static bool isLoneZero(std::string_view words, size_t at) {
    const auto belongs = [words](size_t i) {
        return i < words.size() && std::string_view("0123456789.,:").find(words[i]) != std::string_view::npos;
    };
    return !belongs(at - 1) && !belongs(at + 1);
}
// That there is nothing, or not yet. What is longer explains something.
static bool saysNone(std::string_view words) {
    constexpr size_t LONGEST = 60;  // 20 letters
    if (words.size() > LONGEST) return false;
    if (words == "无") return true;
    for (const std::string_view none : {"暂无", "暂时", "暂未", "尚未", "还没有", "没有", "未上榜", "虚位以待"})
        if (words.find(none) != std::string_view::npos) return true;
    for (size_t at = words.find('0'); at != std::string_view::npos; at = words.find('0', at + 1))
        if (isLoneZero(words, at)) return true;
    return false;
}

// Toasts and questions tell what the client knows.
static bool isSpoken(const UIBase& screen) { return screen.name() == "UITipsList" || screen.name() == "UISureAgain"; }
static bool mayBeUntrue(const Node& words) {
    const auto& screens = g_manager->screens;
    if (screens.empty() || !awaitsContent(*screens.back())) return false;  // the last one waits with any other
    if (!saysNone(words.text())) return false;
    for (const Node* at = &words; at; at = at->parent) {
        if (at->still()) return false;  // it would be kept as it is drawn now
        for (UIBase* screen : screens)
            if (&screen->root() == at) return awaitsContent(*screen) && !isSpoken(*screen);
    }
    return false;
}
static const bool inPlace = (isUnsaid = mayBeUntrue, true);
