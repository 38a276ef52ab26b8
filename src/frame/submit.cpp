#include "frame/submit.h"

#include <algorithm>

#include "frame/pending_request.h"
#include "proto/answer.h"

bool isPendingFor(const UIBase* asker, const MessageType& request) {
    return std::any_of(PendingRequest::all.begin(), PendingRequest::all.end(), [&](const PendingRequest& one) {
        return !one.onlySent && one.request == &request && one.asker.is(asker);
    });
}

bool isPendingFrom(const Node* button) {
    return button &&
           std::any_of(PendingRequest::all.begin(), PendingRequest::all.end(),
                       [button](const PendingRequest& one) { return !one.onlySent && one.cause.button == button; });
}

// True if the last pending request of this type is exactly the same, or if the new one is marked `alone`.
static bool isDropped(const PendingRequest& added) {
    const UIBase* const asker = added.asker.get();
    const auto last =
        std::find_if(PendingRequest::all.rbegin(), PendingRequest::all.rend(), [&](const PendingRequest& other) {
            return !other.onlySent && other.request == added.request &&
                   (other.asker.is(asker) ||
                    (added.how.costs && other.bytes == added.bytes && !other.asker.isClosed()));
        });
    if (last == PendingRequest::all.rend()) return false;
    const bool repeats = last->bytes == added.bytes;
    if (repeats && g_manager->cause.button) {  // the player still wants it
        last->cause.tap = g_manager->taps;
        last->cause.overtaken = false;
    }
    return repeats || added.how.alone;
}

// The player has closed a screen before its answer arrived, and has opened it again. The new screen sends the same
// request. Instead of sending it twice, the new screen gets the answer to the first one. That holds for purchases, and
// for requests that a hidden screen sends while it opens, if nothing else was submitted since.
static bool takesOver(PendingRequest& added) {
    const auto isSame = [&added](const PendingRequest& one) {
        return one.request == added.request && one.bytes == added.bytes;
    };
    const auto opensWithIt = [](const PendingRequest& one) { return one.opensAsker && one.how.hide; };
    const auto former =
        std::find_if(PendingRequest::all.rbegin(), PendingRequest::all.rend(),
                     [&](const PendingRequest& one) { return !one.onlySent && (isSame(one) || !added.how.costs); });
    if (former == PendingRequest::all.rend() || !isSame(*former) || !former->asker.isClosed()) return false;
    if (!added.how.costs && !(opensWithIt(added) && opensWithIt(*former))) return false;
    added.asked = former->asked;
    *former = std::move(added);
    return true;
}

bool submitFrom(UIBase* asker, const MessageType& type, const void* request, AnswerHandler handler, Submit how) {
    const MessageType* const answer = handler.type ? handler.type : answerTo(type);
    if (!answer) {
        report({type.name, " has no answer: send it"});
        sendMessage(type, request);
        return true;
    }
    PendingRequest added(type, *answer);
    added.bytes = encode(type, request);
    added.asker = asker;
    added.handler = std::move(handler);
    added.how = std::move(how);
    if (!added.cause.tap) added.cause.tap = g_manager->taps;
    if (isDropped(added) || (added.how.once && g_manager->isSecondTap())) return false;
    if (added.how.costs && g_manager->refusesBlindTap()) return false;

    added.bindToScreens();
    if (takesOver(added)) return true;
    PendingRequest::all.push_back(std::move(added));
    if (onSend) onSend(type, request);
    return true;
}
