#include "frame/submit.h"

#include <algorithm>
#include <list>

#include "frame/awaited_content.h"
#include "frame/content.h"
#include "frame/gains.h"
#include "frame/network.h"
#include "frame/results.h"
#include "frame/tapped.h"
#include "frame/texts.h"
#include "frame/ui_base.h"
#include "platform/schedule.h"
#include "platform/widgets/action.h"
#include "platform/widgets/stage.h"
#include "proto/item.h"

// Of the message that is being taken:
static bool followsTap = false;  // the player waits for what it leads to
static bool wentOn = false;      // he has been on another page since he asked for it
namespace {
struct Awaited : Submitted {
    const MessageType* answer;
    bool onlySent = false;  // by `send`: nobody acts on its answer, which is nobody else's
    ScreenRef contentOf;    // the screen that opened or turned to another tab when it was submitted, if any
    bool toOpen = false;
    bool byTap = g_manager->tapping, playerWaits = byTap || followsTap, wentOn = false;
    const Node* button = byTap ? tappedWidget : nullptr;
    const UIBase* asker = nullptr;

    Awaited(const MessageType& request, const MessageType* answer) : Submitted(request), answer(answer) {}
};
}  // namespace
// Oldest first. The server answers in order, so the request of a closed screen stays here to take its own answer.
static std::list<Awaited> waiting;

// A handler without a parameter takes the request's own answer.
static const MessageType* answerOf(const MessageType& request, const AnswerHandler& handler) {
    return handler.type ? handler.type : MessageType::find(request.id + 10000);
}
static std::vector<item::Award> awardsIn(const MessageType& type, const void* answer) {
    const auto isAward = [](const MessageType::Field& field) {
        return std::string_view(field.name) == "award" && field.record == &typeOf<item::Award>() &&
               field.kind == MessageType::Records;
    };
    const auto* const field = std::find_if(type.fields, type.fields + type.count, isAward);
    if (field == type.fields + type.count) return {};
    return *reinterpret_cast<const std::vector<item::Award>*>(static_cast<const char*>(answer) + field->offset);
}

static constexpr double PATIENCE = 15, UNNOTICED = 1, AT_ONCE = .2;  // seconds

Submitted::Submitted(const MessageType& request) : _type(&request), _deadline(g_manager->stage->now() + PATIENCE) {}
void Submitted::sent(const MessageType& type) {
    if (!answerOf(type, {})) return;
    Awaited& sent = waiting.emplace_back(type, answerOf(type, {}));
    sent.onlySent = true;
    sent._tap = g_manager->tapping ? g_manager->taps : g_manager->late.tap;
}
bool Submitted::add(UIBase* screen, const MessageType& type, const void* request, AnswerHandler handler, Submit how) {
    if (!answerOf(type, handler)) {
        report({type.name, " has no answer: send it"});
        sendMessage(type, request);
        return true;
    }
    Awaited added(type, answerOf(type, handler));
    added._bytes = encode(type, request);
    const auto last = std::find_if(waiting.rbegin(), waiting.rend(), [&](const Awaited& other) {
        return !other.onlySent && other.isFrom(screen) && other._type == &type;
    });
    if (last != waiting.rend() && last->_bytes == added._bytes && g_manager->tapping) {
        last->_tap = g_manager->taps;  // he wants it still
        last->wentOn = false;
    }
    if (last != waiting.rend() && (how.alone || last->_bytes == added._bytes)) return false;
    const UnderFinger& finger = g_manager->underFinger;
    if (g_manager->tapping && ((how.once && finger.isSecond()) || (how.costs && finger.isHasty()))) return false;

    added._tap = g_manager->tapping || !g_manager->late.tap ? g_manager->taps : g_manager->late.tap;
    if (screen) {
        added._screen = screen;
        added._alive = screen->_alive;
        added._whileOpening = !screen->_entered;
        if (how.hide) {
            screen->hide();
            (screen->_entered ? screen->_used : screen->_awaitsContent) = true;
        }
    }
    const auto& screens = g_manager->screens;
    const auto opening = std::find_if(screens.rbegin(), screens.rend(), [](UIBase* one) { return !one->_entered; });
    added.toOpen = opening != screens.rend();
    added.contentOf = added.toOpen ? *opening : TurningPage::now ? g_manager->asking : nullptr;
    added.asker = screen;
    added._handler = std::move(handler);
    added._how = std::move(how);
    const auto opensWithIt = [](const Submitted& one) { return one._screen && one._whileOpening && one._how.hide; };
    const auto before =
        std::find_if(waiting.rbegin(), waiting.rend(), [](const Awaited& one) { return !one.onlySent; });
    if (opensWithIt(added) && before != waiting.rend()) {
        const bool same = before->_type == &type && before->_bytes == added._bytes;
        if (same && opensWithIt(*before) && before->_alive.expired() && !before->_lost) {
            // The player has tapped once more because nothing had opened yet: it opens with the first answer.
            added._deadline = before->_deadline;
            *before = std::move(added);
            return true;
        }
    }
    waiting.push_back(std::move(added));
    if (onSend) onSend(type, request);
    return true;
}
bool Submitted::exists(const UIBase* screen, const MessageType& request) {
    return std::any_of(waiting.begin(), waiting.end(), [&](const Awaited& one) {
        return !one.onlySent && one.isFrom(screen) && one._type == &request;
    });
}
bool isAwaitedFrom(const Node* button) {
    return button && std::any_of(waiting.begin(), waiting.end(),
                                 [button](const Awaited& one) { return !one.onlySent && one.button == button; });
}
bool awaitsContent(const UIBase& screen, bool toOpen) {
    const auto& open = g_manager->screens;
    return std::any_of(waiting.begin(), waiting.end(), [&](const Awaited& one) {
        if (toOpen && !one.toOpen) return false;
        const auto first = one.contentOf ? std::find(open.begin(), open.end(), one.contentOf.operator->()) : open.end();
        return std::find(first, open.end(), &screen) != open.end();
    });
}
bool awaitsOwnContent(const UIBase& screen) {
    return std::any_of(waiting.begin(), waiting.end(), [&](const Awaited& one) {
        return one.toOpen && one.contentOf && one.contentOf.operator->() == &screen &&
               (one.asker == &screen || screen.waitsFor({one.answer->id}));
    });
}
static void drawWhatOpenedFrom(const ScreenRef& screen) {
    const std::vector<UIBase*> open = g_manager->uiTables();
    const auto from = screen ? std::find(open.begin(), open.end(), screen.operator->()) : open.end();
    for (auto one = from; one != open.end(); ++one)
        if (one != from && (*one)->isOpen()) guarded([one] { (*one)->drawUI(); }, (*one)->name());
}
std::optional<Submitted> Submitted::take(const MessageType& answer, const void* message) {
    waiting.remove_if([&](const Awaited& one) { return one._lost && one.onlySent && one.answer == &answer; });
    const auto oldest = std::find_if(waiting.begin(), waiting.end(),
                                     [&](const Awaited& one) { return one.answer == &answer && !one._lost; });
    const auto isByTap = [](const Awaited& one) { return one.byTap && !one._lost; };
    if (oldest != waiting.end())
        followsTap = oldest->byTap;
    else  // a push comes with the answer that it belongs to
        followsTap |= std::any_of(waiting.begin(), waiting.end(), isByTap);
    followsTap &= wayIn.at == Way::Playing;
    if (oldest == waiting.end()) return {};
    wentOn = oldest->wentOn;
    const bool onlySent = oldest->onlySent;
    const ScreenRef filled = oldest->contentOf;
    Submitted taken = std::move(*oldest);
    waiting.erase(oldest);
    if (filled && !awaitsContent(*filled.operator->())) g_manager->after(0, [filled] { drawWhatOpenedFrom(filled); });
    if (onlySent) {
        if (taken._tap && awardsIn(answer, message).empty()) taken.begin(nullptr);  // others may open a page
        return {};
    }
    taken._askerHadClosed = taken._screen && taken._alive.expired();
    taken._resultsBefore = resultsOpened;
    return taken;
}
void Submitted::begin(const void* answer) const {  // null for what was only sent
    const bool tellsWhatWasWon = answer && !awardsIn(*answerOf(*_type, _handler), answer).empty();
    if ((answer && !_screen) || (_screen && _alive.expired()) || tellsWhatWasWon || wayIn.at != Way::Playing) return;
    const auto& screens = g_manager->screens;
    const bool left = wentOn || std::any_of(screens.begin(), screens.end(), [this](const UIBase* other) {
                          return other->_tap > _tap && other->kind != ScreenKind::Always && other->_root.visible();
                      });
    g_manager->late = {_screen, _tap, left || (answer && exists(_screen, *_type))};
}

void Submitted::end(const void* answer) {
    const auto isOpen = [this] { return !_alive.expired(); };
    const bool granted = answer && returncode(*answerOf(*_type, _handler), answer) == 0;
    if (granted && _how.toast) g_showTipsById(_how.toast);
    if (_screen && !isOpen()) {
        if (granted && _askerHadClosed && resultsOpened == _resultsBefore)
            g_award(awardsIn(*answerOf(*_type, _handler), answer));
        return;
    }
    if (_screen) _screen->_awaitsContent = _screen->_used = false;
    g_manager->asking = _screen;
    guarded(
        [&] {
            if (granted && _handler.run) _handler.run(answer);
            if (!granted && _how.undo) _how.undo();
            if (!granted && isOpen() && !_how.hide) _screen->drawUI();
        },
        _type->name);
    if (isOpen() && _how.hide && !_screen->root().visible()) _screen->close();
    if (isOpen() && _lost && _whileOpening) _screen->_missedOpeningAnswer = true;
    g_manager->asking = nullptr;
}

// A lantern swings over the screen while an answer is awaited. It takes no taps.
static void showWaiting(bool on) {
    static std::weak_ptr<void> shown;  // ends with the widget
    static Node* sign = nullptr;
    if (on != shown.expired()) return;
    if (!on) return sign->remove();
    sign = &g_manager->root.add(widgetFrom("res/ccs/WaitingImg.csb"), 1).setFill();
    shown = sign->companion = std::make_shared<char>();
    sign->setOpacity(0).run(fadeTo(1, .3));
    swing((*sign)["Image_wait"]);
}

void Submitted::lineLost() {
    for (Submitted& one : waiting) one._lost = true;
}
bool Submitted::hasLostDeeds() {
    return std::any_of(waiting.begin(), waiting.end(), [](const Awaited& one) { return one._lost && one.playerWaits; });
}
void Submitted::endOverdue() {
    const double now = g_manager->stage->now();
    followsTap = false;
    NetWorkManager& line = NetWorkManager::sharedInstance();
    std::list<Awaited> overdue;
    for (auto next = waiting.begin(); next != waiting.end();) {
        const auto one = next++;
        const bool due = one->_deadline <= now;
        if (one->_lost || (due && (one->onlySent || line.answersNoMore(one->_deadline - PATIENCE))))
            overdue.splice(overdue.end(), waiting, one);
        else if (due)
            line.doubt();
    }
    if (std::any_of(overdue.begin(), overdue.end(),
                    [](const Awaited& one) { return !one._lost && !one.onlySent && one.isFrom(one._screen); }))
        g_openTips("服务器没有响应，请确认刚才的操作是否成功");
    for (Awaited& one : overdue)
        if (!one.onlySent) one.end(nullptr);
    if (wayIn.leadsBack()) {  // until the screens ask again, nobody knows more of their content
        overdue.remove_if([](const Awaited& one) { return !one._lost; });
        for (Awaited& one : overdue) one.onlySent = true;
        waiting.splice(waiting.begin(), overdue);
    }
    for (const UIBase* page : g_manager->screens)
        if (page->kind != ScreenKind::Always && page->_layer < DlgManager::_window && page->_root.visible())
            for (Awaited& one : waiting) one.wentOn |= page->_tap > one._tap;
    // Of what the player has just opened, or of his tap.
    const auto nothingSeen = [](const Awaited& one) {
        if (!one.toOpen) return one.playerWaits;
        return one._how.hide || (one.contentOf && hasBlanks(one.contentOf->root()));
    };
    const auto isNoticed = [now, nothingSeen](const Awaited& one) {
        const double waited = now - one._deadline + PATIENCE;
        return !one._lost && (!one.onlySent || one.playerWaits) && one.isFrom(one._screen) &&
               (waited >= UNNOTICED || (waited >= AT_ONCE && nothingSeen(one)));
    };
    const bool hangs = showArrivedContent() || isLoadingImgSeen();  // a lantern, elsewhere
    showWaiting(!hangs && std::any_of(waiting.begin(), waiting.end(), isNoticed));
}
void Submitted::forgetAll() { waiting.clear(); }
