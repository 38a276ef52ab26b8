#pragma once
#include <functional>
#include <list>
#include <set>

#include "proto/message.h"

// Takes messages for as long as it lives: screens and state modules are listeners.
//     on([this](const shop::MSG_SHOP_BUY_GOODS_RESP& answer) { … });
class Listener {
public:
    void take(const MessageType&, const void* message);
    bool waitsFor(const std::set<int>& messages) const;  // takes one of these ids

protected:
    template <class F>
    void on(F handler) {  // which runs only with returncode 0
        listen(handler, &F::operator(), true);
    }
    template <class F>
    void onAny(F handler) {  // which runs with any returncode
        listen(handler, &F::operator(), false);
    }
    void stopListening() { _listening = false; }  // also to the message that is just being taken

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

// What has come over the game line, in the frame's turn: state modules see it first, those of the whole login before
// the others, then the open screens in the order in which they were opened. The text of a refusal is shown where its
// row in TAB_Error says so. A message that is unknown or broken is reported and dropped.
bool deliver(int id, std::string_view bytes);  // false for what can't be read

// Where requests go: the game line, or a test. Without one they are dropped.
extern std::function<void(const MessageType&, const void* message)> onSend;
void sendMessage(const MessageType&, const void* message);
template <class M>
void send(const M& request) {  // never waits; to act on its answer see submit.h
    sendMessage(typeOf(&request), &request);
}
