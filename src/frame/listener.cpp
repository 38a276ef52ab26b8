#include "frame/listener.h"

#include <algorithm>

#include "frame/arrival.h"
#include "frame/pending_request.h"
#include "frame/state.h"
#include "frame/texts.h"
#include "platform/schedule.h"
#include "proto/answer.h"
#include "tables/text.h"

std::function<void(const MessageType&, const void*)> onSend;
void (*onArrival)(const MessageType&, const void*) = nullptr;

void sendMessage(const MessageType& type, const void* message) {
    if (const MessageType* const answer = answerTo(type)) {
        PendingRequest& sent = PendingRequest::all.emplace_back(type, *answer);
        sent.onlySent = true;
        sent.bindToScreens();
    }
    if (onSend) onSend(type, message);
}

void Listener::take(const MessageType& type, const void* message) {
    for (const Handler& handler : _handlers)
        if (_listening && handler.type == &type && (!handler.successOnly || returncode(type, message) == 0))
            guarded([&] { handler.run(message); }, type.name);
}

bool Listener::handlesAny(const std::set<int>& messages) const {
    return std::any_of(_handlers.begin(), _handlers.end(),
                       [&](const Handler& handler) { return messages.count(handler.type->id); });
}

// The handlers of `on` don't run after a refusal, so the player reads the reason here.
static void showError(const MessageType& type, int64_t code, bool wasAskedFor) {
    if (const auto error = g_tab<TAB_Error>(code)) {
        if (error->WhetherShow == 1) g_openTips(error->s_ErrorInformation);
        return;
    }
    report({type.name, " has returncode ", code, ", which has no row in TAB_Error"});
    if (wasAskedFor) g_openTips(Words{"操作没有成功（", code, "）"}.text);
}

int64_t arrivals = 0;

static void handOut(const MessageType& type, const void* message) {
    arrivals++;
    if (onArrival) onArrival(type, message);
    std::optional<PendingRequest> request = PendingRequest::answeredBy(type);
    const bool isLeft = request && request->asker.isClosed();
    const int64_t results = g_manager->results;
    const Cause cause = request ? request->leadsTo(message) : g_manager->cause;
    g_manager->cause.playerWaits = cause.playerWaits;  // the server may send more messages because of the same request
    const Because because(cause);
    for (AnyModule* module : AnyModule::all()) module->listener().take(type, message);
    for (UIBase* ui : g_manager->uiTables()) {
        const Because inScreen(cause.in(ui));
        ui->take(type, message);
    }
    if (request) request->end(message);
    // The screen that has sent the request is closed, and nobody else has shown the reward.
    if (isLeft && g_manager->results == results) request->showGains(message);
    PushManager::push();
    if (const int64_t code = returncode(type, message)) showError(type, code, request && !request->onlySent);
}

bool deliver(int id, std::string_view bytes) {
    const MessageType* const type = MessageType::find(id);
    if (!type) {
        report({"message ", id, " is unknown"});
        return false;
    }
    const std::unique_ptr<void, void (*)(void*)> message(type->make(), type->free);
    if (!decode(*type, bytes, message.get())) {
        report({type->name, " is broken, ", bytes.size(), " bytes"});
        return false;
    }
    handOut(*type, message.get());
    return true;
}
