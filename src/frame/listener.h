#pragma once
#include <functional>
#include <vector>

#include "proto/message.h"

// Takes messages for as long as it lives: screens and state modules are listeners.
//     on([this](const shop::MSG_SHOP_BUY_GOODS_RESP& answer) { … });
class Listener {
public:
    void take(const MessageType&, const void* message);

protected:
    template <class F>
    void on(F handler) {
        listen(handler, &F::operator(), true);
    }  // only with returncode 0
    template <class F>
    void onAny(F handler) {
        listen(handler, &F::operator(), false);
    }  // with any

private:
    struct Handler {
        const MessageType* type;
        bool successOnly;
        std::function<void(const void*)> run;
    };
    std::vector<Handler> handlers;
    template <class F, class M>
    void listen(F handler, void (F::*)(const M&) const, bool successOnly) {
        handlers.push_back({&typeOf((M*)nullptr), successOnly,
                            [handler](const void* message) { handler(*static_cast<const M*>(message)); }});
    }
};

// Where requests go: the game line, or a test. Without one they are dropped.
extern std::function<void(const MessageType&, const void* message)> onSend;
void sendMessage(const MessageType&, const void* message);
template <class M>
void send(const M& request) {
    sendMessage(typeOf(&request), &request);
}  // never waits
