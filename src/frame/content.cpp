#include "frame/content.h"

#include <algorithm>
#include <string_view>

#include "frame/awaited.h"
#include "platform/widgets/unsaid.h"

bool awaitsContent(const UIBase& screen, bool toOpen) {
    const auto& open = g_manager->screens;
    return std::any_of(Awaited::all.begin(), Awaited::all.end(), [&](const Awaited& one) {
        if (toOpen && !one.toOpen) return false;
        const auto first = std::find(open.begin(), open.end(), one.contentOf.get());
        return std::find(first, open.end(), &screen) != open.end();
    });
}
bool awaitsOwnContent(const UIBase& screen) {
    return std::any_of(Awaited::all.begin(), Awaited::all.end(), [&](const Awaited& one) {
        return one.toOpen && one.contentOf.is(&screen) && (one.asker.is(&screen) || screen.waitsFor({one.answer->id}));
    });
}

// That there is nothing, or not yet. Told by the words and not by a mark on each text, so it also holds for the next
// one that somebody writes; a test opens all screens and finds a word that is missing here.
static bool saysNone(std::string_view words) {
    constexpr std::string_view NONE[] = {"暂无", "暂时", "暂未", "尚未", "还没有", "没有", "未上榜", "虚位以待"};
    return words == "无" || std::any_of(std::begin(NONE), std::end(NONE), [words](std::string_view none) {
               return words.find(none) != std::string_view::npos;
           });
}
static bool countsNone(std::string_view words) {
    const auto belongs = [words](size_t i) {  // to a longer number or a time
        return i < words.size() && std::string_view("0123456789.,:").find(words[i]) != std::string_view::npos;
    };
    for (size_t at = words.find('0'); at != std::string_view::npos; at = words.find('0', at + 1))
        if (!belongs(at - 1) && !belongs(at + 1)) return true;
    return false;
}

// Toasts and questions tell what the client knows.
static bool isSpoken(const UIBase& screen) { return screen.name() == "UITipsList" || screen.name() == "UISureAgain"; }
static bool mayBeUntrue(const Node& words) {
    if (!g_manager) return false;  // a widget alone
    const auto& screens = g_manager->screens;
    if (screens.empty() || !awaitsContent(*screens.back())) return false;  // the last one waits with any other
    constexpr size_t LONGEST = 60;  // 20 letters: what is longer explains something
    if (words.text().size() > LONGEST) return false;
    for (const Node* at = &words; at; at = at->parent) {
        if (at->still()) return false;  // it would be kept as it is drawn now
        for (UIBase* screen : screens)
            if (&screen->root() == at)  // a tab's page changes no count beside it
                return awaitsContent(*screen) && !isSpoken(*screen) &&
                       (saysNone(words.text()) || (awaitsContent(*screen, true) && countsNone(words.text())));
    }
    return false;
}
static const bool inPlace = (isUnsaid = mayBeUntrue, true);

bool hasBlanks(const Node& screen) {
    if (!screen.visible()) return false;
    return (screen.kind == Node::Kind::Text && mayBeUntrue(screen)) ||
           std::any_of(screen.children.begin(), screen.children.end(), [](auto& child) { return hasBlanks(*child); });
}
