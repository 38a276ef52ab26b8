#include "frame/listener.h"

#include <algorithm>

#include "frame/arrival.h"
#include "frame/state.h"
#include "frame/texts.h"
#include "frame/ui_base.h"
#include "platform/schedule.h"
#include "tables/text.h"

std::function<void(const MessageType&, const void*)> onSend;
void (*onArrival)(const MessageType&, const void*) = nullptr;
void sendMessage(const MessageType& type, const void* message) {
    Submitted::sent(type);
    if (onSend) onSend(type, message);
}

void Listener::take(const MessageType& type, const void* message) {
    for (const Handler& handler : _handlers)
        if (_listening && handler.type == &type && (!handler.successOnly || returncode(type, message) == 0))
            guarded([&] { handler.run(message); }, type.name);
}
bool Listener::waitsFor(const std::set<int>& messages) const {
    return std::any_of(_handlers.begin(), _handlers.end(),
                       [&](const Handler& handler) { return messages.count(handler.type->id); });
}
// Handlers skip what was refused.
static void showError(const MessageType& type, int64_t code, bool wasAskedFor) {
    if (const auto error = g_tab<TAB_Error>(code)) {
        if (error->WhetherShow == 1) g_openTips(error->s_ErrorInformation);
        return;
    }
    report({type.name, " has returncode ", code, ", which has no row in TAB_Error"});
    if (wasAskedFor) g_openTips(Words{"操作没有成功（", code, "）"}.text);
}
int64_t arrivals = 0;
bool deliver(int id, std::string_view bytes) {
    const MessageType* type = MessageType::find(id);
    if (!type) {
        report({"message ", id, " is unknown"});
        return false;
    }
    const std::unique_ptr<void, void (*)(void*)> message(type->make(), type->free);
    if (!decode(*type, bytes, message.get())) {
        report({type->name, " is broken, ", bytes.size(), " bytes"});
        return false;
    }
    arrivals++;
    if (onArrival) onArrival(*type, message.get());
    std::optional<Submitted> request = Submitted::take(*type, message.get());
    if (request) request->begin(message.get());
    for (AnyModule* module : AnyModule::all()) module->listener().take(*type, message.get());
    for (UIBase* ui : g_manager->uiTables()) {
        g_manager->asking = ui;
        ui->take(*type, message.get());
    }
    g_manager->asking = nullptr;
    if (request) request->end(message.get());
    g_manager->late = {};
    PushManager::push();
    if (const int64_t code = returncode(*type, message.get())) showError(*type, code, request.has_value());
    return true;
}
