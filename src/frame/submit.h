#pragma once
#include <functional>
#include <type_traits>

#include "platform/words.h"
#include "proto/message.h"
#include "tables/ids.h"

class Node;
class UIBase;

// Sends a request and handles its answer. Screens call `submit`. Modules and the kit call `g_submit`, and so do screens
// if the result must reach a player who has left the screen.
//     submit(shop::MSG_SHOP_SIMPLE_BUY_REQ{.configid = id, .num = 1},
//            [this](const shop::MSG_SHOP_SIMPLE_BUY_RESP& answer) { g_award(answer.award); }, {.toast = 123});
// The handler runs once, if the answer has returncode 0. The modules and the `on` handlers have seen the answer before.
//
// A request fails if the server refuses it, if the connection is lost, or if the server answers later requests but not
// this one. Then `undo` runs, and the screen is drawn again.
//
// If the screen is closed before the answer arrives, neither the handler nor `undo` runs. The player still sees the
// toast and the `award` of the answer. So a handler only shows the answer. A module stores the data, with `on`.
//
// An answer may take seconds, and the player goes on meanwhile:
// - A tap on another row sends another request. Only an exact repetition of the last pending request is dropped. With
//   `alone`, others are dropped, too.
// - If the player has opened something else since, or has sent the same request for another row, the handler can't open
//   a page any more. Rewards and battles still open.
// - A popup that is hidden until its answer arrives doesn't prevent the player from opening the next one of its kind.
struct Submit {
    TextId toast = 0;  // shown if the answer has returncode 0
    Fn undo;           // runs if the request fails: takes back what the screen has changed when sending it
    // Hides the popup now. When the request has ended, the popup closes, unless the handler has shown it again.
    bool hide = false;
    // Drops this request while another one of its type from the same screen is pending. Set it for draws, if the price
    // depends on earlier purchases, and if the answer doesn't tell to which request it belongs.
    bool alone = false;
    // The second tap of a double tap sends nothing. Set it if that tap would hit the next row, or undo the first one.
    bool once = false;
    // The player pays with this request, or uses up an attempt. He must see what he has got before he does so again. So
    // a blind tap (UnderFinger) doesn't send it, nor does another screen while the same request is pending.
    bool costs = false;
};

// A function with the answer as its parameter, or without parameters. The parameter decides which message counts as the
// answer. Without one, it is the message that belongs to the request.
struct AnswerHandler {
    const MessageType* type = nullptr;
    std::function<void(const void* answer)> run;

    AnswerHandler() = default;
    template <class F, std::enable_if_t<std::is_invocable_v<const F&>, int> = 0>
    AnswerHandler(F handler) : run([handler](const void*) { handler(); }) {}
    template <class F, std::enable_if_t<!std::is_invocable_v<const F&>, int> = 0>
    AnswerHandler(F handler) : AnswerHandler(handler, &F::operator()) {}

private:
    template <class F, class Result, class Answer>
    AnswerHandler(F handler, Result (F::*)(const Answer&) const)
        : type(&typeOf<Answer>()),
          run([handler](const void* answer) { handler(*static_cast<const Answer*>(answer)); }) {}
};

// `submit` and `g_submit` call this. `asker` is the screen that submits, null for g_submit. False: the request was
// dropped.
bool submitFrom(UIBase* asker, const MessageType&, const void* request, AnswerHandler, Submit);
bool isPendingFor(const UIBase* asker, const MessageType& request);  // a request of this type is pending
bool isPendingFrom(const Node* button);                              // a request that this button has sent is pending

// The handler runs even if all screens have been closed, but not after a logout. False: the request was dropped.
template <class M, class F>
bool g_submit(const M& request, F handler, Submit how = {}) {
    return submitFrom(nullptr, typeOf(&request), &request, std::move(handler), std::move(how));
}

template <class M>
bool g_submit(const M& request, Submit how = {}) {
    return submitFrom(nullptr, typeOf(&request), &request, {}, std::move(how));
}

template <class Request>
bool g_isPending() {  // a g_submit of this type is pending
    return isPendingFor(nullptr, typeOf<Request>());
}
