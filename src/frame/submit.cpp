#include "frame/submit.h"

#include <algorithm>

#include "frame/awaited.h"

bool isAwaited(const UIBase* asker, const MessageType& request) {
    return std::any_of(Awaited::all.begin(), Awaited::all.end(), [&](const Awaited& one) {
        return !one.onlySent && one.request == &request && one.asker.is(asker);
    });
}
bool isAwaitedFrom(const Node* button) {
    return button && std::any_of(Awaited::all.begin(), Awaited::all.end(),
                                 [button](const Awaited& one) { return !one.onlySent && one.cause.button == button; });
}

// Another one is awaited that does the same, or that it must not meet.
static bool isDropped(const Awaited& added) {
    const UIBase* const asker = added.asker.get();
    const auto last = std::find_if(Awaited::all.rbegin(), Awaited::all.rend(), [&](const Awaited& other) {
        return !other.onlySent && other.request == added.request &&
               (other.asker.is(asker) || (added.how.costs && other.bytes == added.bytes));
    });
    if (last == Awaited::all.rend()) return false;
    const bool repeats = last->bytes == added.bytes;
    if (repeats && g_manager->cause.button) {  // he wants it still
        last->cause.tap = g_manager->taps;
        last->cause.overtaken = false;
    }
    return repeats || added.how.alone;
}
// The player has tapped once more because nothing had opened yet: it opens with the first answer.
static bool takesOver(Awaited& added) {
    const auto last =
        std::find_if(Awaited::all.rbegin(), Awaited::all.rend(), [](const Awaited& one) { return !one.onlySent; });
    if (last == Awaited::all.rend() || last->request != added.request || last->bytes != added.bytes) return false;
    const auto opensWithIt = [](const Awaited& one) { return one.opensAsker && one.how.hide; };
    if (!opensWithIt(added) || !opensWithIt(*last) || !last->asker.isClosed() || last->lost) return false;
    added.asked = last->asked;
    *last = std::move(added);
    return true;
}
bool submitFrom(UIBase* asker, const MessageType& type, const void* request, AnswerHandler handler, Submit how) {
    const MessageType* const answer = handler.type ? handler.type : answerTo(type);
    if (!answer) {
        report({type.name, " has no answer: send it"});
        sendMessage(type, request);
        return true;
    }
    Awaited added(type, *answer);
    added.bytes = encode(type, request);
    added.asker = asker;
    added.handler = std::move(handler);
    added.how = std::move(how);
    if (!added.cause.tap) added.cause.tap = g_manager->taps;
    if (isDropped(added) || (added.how.once && g_manager->isSecondTap()) ||
        (added.how.costs && g_manager->isHastyTap()))
        return false;

    added.bindToScreens();
    if (takesOver(added)) return true;
    Awaited::all.push_back(std::move(added));
    if (onSend) onSend(type, request);
    return true;
}
