#pragma once
#include <functional>
#include <type_traits>

#include "platform/words.h"
#include "proto/message.h"
#include "tables/ids.h"

class Node;
class UIBase;

// Sending a request and acting on its own answer: `submit` in a screen, `g_submit` anywhere else.
//     submit(shop::MSG_SHOP_SIMPLE_BUY_REQ{.configid = id, .num = 1},
//            [this](const shop::MSG_SHOP_SIMPLE_BUY_RESP& answer) { g_award(answer.award); }, {.toast = 123});
// The handler runs once, with code 0, after the modules and the `on` handlers have seen the answer. A request fails
// when it is refused, when the line is lost, and when the server answers later ones but not this; then `undo` runs and
// the screen is drawn again. Handler and `undo` end with their screen, the toast does not; the `award` of an answer
// that the handler would have taken is then shown by itself. So a handler only shows: what an answer changes, a module
// takes with `on`.
//
// Answers take seconds, and the player goes on meanwhile:
// - A tap on the next row sends the next request: only an exact repetition of the last one is dropped while that is
//   awaited. What must be `alone` says so.
// - When he has opened something since, or has asked the same of another row, a handler opens nothing any more, but for
//   what was won and battles.
// - A popup that has hidden for its answer stands in nobody's way: the next of its kind opens.
struct Submit {
    TextId toast = 0;   // the text that is shown with code 0
    Fn undo;            // puts back what was changed at sending
    bool hide = false;  // the popup hides now, and closes when the request has ended unless the handler shows it again
    // No other request of its type goes out from there while it is awaited: for draws, for whatever is priced by what
    // came before, and where the answer doesn't tell to which of two it belongs.
    bool alone = false;
    // The second tap of a double tap sends nothing: it would meet the next row, or take back what the first has done.
    bool once = false;
    // The player sees what he has got before he pays again: no tap in haste sends it, nor does any other screen while
    // the same is awaited.
    bool costs = false;
};

// A function that takes the answer, or nothing. The answer's type is that of its parameter, else the request's own.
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

// What they all do. `asker` is the screen whose handler it is, null for g_submit. False when it was dropped.
bool submitFrom(UIBase* asker, const MessageType&, const void* request, AnswerHandler, Submit);
bool isAwaited(const UIBase* asker, const MessageType& request);
// What the player has asked for with this button is still awaited: tapping it again does nothing.
bool isAwaitedFrom(const Node* button);

// For modules and the kit: the handler runs whatever has been closed, until the player logs out. False when dropped.
template <class M, class F>
bool g_submit(const M& request, F handler, Submit how = {}) {
    return submitFrom(nullptr, typeOf(&request), &request, std::move(handler), std::move(how));
}
template <class M>
bool g_submit(const M& request, Submit how = {}) {
    return submitFrom(nullptr, typeOf(&request), &request, {}, std::move(how));
}
template <class Request>
bool g_isAwaiting() {  // the answer to a g_submit
    return isAwaited(nullptr, typeOf<Request>());
}
