#pragma once
#include <functional>
#include <list>
#include <set>

#include "proto/message.h"

// Receives messages while it exists. Screens and state modules are listeners.
//     on([this](const shop::MSG_SHOP_BUY_GOODS_RESP& answer) { … });
class Listener {
public:
    void take(const MessageType&, const void* message);
    bool handlesAny(const std::set<int>& messages) const;  // has a handler for one of these message ids

protected:
    template <class F>
    void on(F handler) {  // the handler runs only with returncode 0
        listen(handler, &F::operator(), true);
    }

    template <class F>
    void onAny(F handler) {  // the handler runs with any returncode
        listen(handler, &F::operator(), false);
    }

    void stopListening() { _listening = false; }  // at once, even for the current message

private:
    struct Handler {
        const MessageType* type;
        bool successOnly;
        std::function<void(const void*)> run;
    };

    std::list<Handler> _handlers;  // a handler may add others
    bool _listening = true;

    template <class F, class M>
    void listen(F handler, void (F::*)(const M&) const, bool successOnly) {
        _handlers.push_back(
            {&typeOf<M>(), successOnly, [handler](const void* message) { handler(*static_cast<const M*>(message)); }});
    }
};

// Hands a message from the game server to all listeners: first to the state modules (see AnyModule::Turn), then to the
// open screens in the order in which they were opened. If the server has refused a request, the player reads the text
// of the code in TAB_Error, unless its row hides it. An unknown or broken message is reported and dropped.
bool deliver(int id, std::string_view bytes);  // false for an unknown or broken message

// Sends all requests. NetWorkManager or a test sets this function; without one, requests are dropped.
extern std::function<void(const MessageType&, const void* message)> onSend;
void sendMessage(const MessageType&, const void* message);

template <class M>
void send(const M& request) {  // never blocks; to handle the answer, use submit.h
    sendMessage(typeOf(&request), &request);
}
