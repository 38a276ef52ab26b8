#include "frame/given_up.h"

#include <algorithm>
#include <list>
#include <memory>
#include <string_view>

#include "frame/ui_base.h"
#include "platform/schedule.h"

namespace {
struct Request {
    const MessageType *type, *answer;
    std::shared_ptr<void> message;
};
std::list<Request> requests;  // oldest first

struct Message {
    const MessageType& type;
    const void* at;

    const MessageType::Field* field(const MessageType::Field& like) const {
        const auto isSame = [&](const MessageType::Field& one) {
            return one.kind == like.kind && std::string_view(one.name) == like.name;
        };
        const auto* const found = std::find_if(type.fields, type.fields + type.count, isSame);
        return found == type.fields + type.count ? nullptr : found;
    }
    template <class T>
    const T& value(const MessageType::Field& field) const {
        return *reinterpret_cast<const T*>(static_cast<const char*>(at) + field.offset);
    }
    std::string text(const MessageType::Field& field) const {
        return field.kind == MessageType::Text ? value<std::string>(field) : std::to_string(value<int64_t>(field));
    }
};

// Whether both name the same things, of those that the answer names.
bool agree(const Message& one, const Message& other, const MessageType& answer) {
    bool any = false;
    for (size_t i = 0; i < answer.count; i++) {
        const MessageType::Field &named = answer.fields[i], *const a = one.field(named), *const b = other.field(named);
        if (!a || !b || (named.kind != MessageType::Number && named.kind != MessageType::Text)) continue;
        if (one.text(*a) != other.text(*b)) return false;
        any = true;
    }
    return any;
}

template <class Is>
bool end(Is is) {
    const auto found = std::find_if(requests.begin(), requests.end(), is);
    if (found == requests.end()) return false;
    requests.erase(found);
    return true;
}
void showWhatHasChanged() {  // the player looks whether it has worked
    g_manager->after(0, [] {
        for (UIBase* screen : g_manager->uiTables())
            if (screen->isOpen()) guarded([screen] { screen->drawUI(); }, screen->name());
    });
}
}  // namespace

void givenUp::add(const MessageType& request, const std::string& bytes, const MessageType& answer) {
    const std::shared_ptr<void> message(request.make(), request.free);
    if (decode(request, bytes, message.get())) requests.push_back({&request, &answer, message});
}
void givenUp::askedAgain(const MessageType& type, const void* message) {
    requests.remove_if([&](const Request& one) {
        return one.type == &type && agree({type, one.message.get()}, {type, message}, *one.answer);
    });
}
bool givenUp::takes(const MessageType& answer, const void* message) {
    const bool taken = end([&](const Request& one) {
        return one.answer == &answer && agree({*one.type, one.message.get()}, {answer, message}, answer);
    });
    if (taken) showWhatHasChanged();
    return taken;
}
void givenUp::came(const MessageType& answer) {
    if (end([&](const Request& one) { return one.answer == &answer; })) showWhatHasChanged();
}
void givenUp::forgetAll() { requests.clear(); }
