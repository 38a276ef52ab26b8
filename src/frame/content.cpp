#include "frame/content.h"

#include <algorithm>
#include <string_view>

#include "frame/pending_request.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/unsaid.h"

template <class Is>
static bool isAnyPending(Is is) {
    const auto isIn = [is](const auto& requests) { return std::any_of(requests.begin(), requests.end(), is); };
    return isIn(PendingRequest::all) || isIn(PendingRequest::missed);
}

bool isContentPending(const UIBase& screen, bool toOpen) {
    const auto& open = g_manager->screens;
    return isAnyPending([&](const PendingRequest& one) {
        if (!one.contentOf || (toOpen && !one.toOpen)) return false;
        const auto first = std::find(open.begin(), open.end(), one.contentOf.get());
        return std::find(first, open.end(), &screen) != open.end();
    });
}

bool isOwnContentPending(const UIBase& screen) {
    return isAnyPending([&](const PendingRequest& one) {
        return one.toOpen && one.contentOf.is(&screen) &&
               (one.asker.is(&screen) || screen.handlesAny({one.answer->id}));
    });
}

// Whether a text says that there is nothing, or nothing yet. It is recognised by its words, so new texts need no mark.
// A test opens all screens, and finds words that are missing here.
static bool saysNone(std::string_view words) {
    constexpr std::string_view NONE[] = {"暂无", "暂时", "暂未", "尚未", "还没有", "没有", "未上榜", "虚位以待"};
    return words == "无" || std::any_of(std::begin(NONE), std::end(NONE), [words](std::string_view none) {
               return words.find(none) != std::string_view::npos;
           });
}

static bool countsNone(std::string_view words) {
    const auto belongs = [words](size_t i) {  // is part of a longer number or of a time
        return i < words.size() && std::string_view("0123456789.,:").find(words[i]) != std::string_view::npos;
    };
    for (size_t at = words.find('0'); at != std::string_view::npos; at = words.find('0', at + 1))
        if (!belongs(at - 1) && !belongs(at + 1)) return true;
    return false;
}

// Toasts and questions are always drawn: they say only what the client knows.
static bool isSpoken(const UIBase& screen) { return screen.name() == "UITipsList" || screen.name() == "UISureAgain"; }

// There can be thousands of pending requests. So the client goes through them once for each screen and frame, and not
// for each text: a screen's texts are drawn one after the other.
static bool isWaiting(UIBase& screen, bool toOpen = false) {
    static struct {
        ScreenRef screen;
        double at;
        bool waits, opens;
    } last;
    if (!last.screen.is(&screen) || last.at != g_manager->stage->now()) {
        const bool waits = isContentPending(screen);
        last = {screen, g_manager->stage->now(), waits, waits && isContentPending(screen, true)};
    }
    return toOpen ? last.opens : last.waits;
}

static bool mayBeUntrue(const Node& words) {
    if (!g_manager) return false;  // a widget without the game around it
    if (PendingRequest::all.empty() && PendingRequest::missed.empty()) return false;
    constexpr size_t LONGEST = 60;  // 20 Chinese letters; a longer text is an explanation
    if (words.text().size() > LONGEST) return false;
    for (const Node* at = &words; at; at = at->parent) {
        if (at->still()) return false;  // its picture is cached, so the text would stay blank
        // A 0 is left out only while the screen opens: data of another tab don't change the numbers beside that tab.
        for (UIBase* screen : g_manager->screens)
            if (&screen->root() == at)
                return isWaiting(*screen) && !isSpoken(*screen) &&
                       (saysNone(words.text()) || (isWaiting(*screen, true) && countsNone(words.text())));
    }
    return false;
}

static const bool inPlace = (isUnsaid = mayBeUntrue, true);

bool hasBlanks(const Node& screen) {
    if (!screen.visible()) return false;
    return (screen.kind == Node::Kind::Text && mayBeUntrue(screen)) ||
           std::any_of(screen.children.begin(), screen.children.end(), [](auto& child) { return hasBlanks(*child); });
}
