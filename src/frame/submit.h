#pragma once
#include <memory>
#include <optional>
#include <type_traits>

#include "platform/words.h"
#include "proto/message.h"
#include "tables/ids.h"

class UIBase;

// Sending a request and acting on its own answer: `submit` in a screen, `g_submit` anywhere else.
//     submit(shop::MSG_SHOP_SIMPLE_BUY_REQ{.configid = id, .num = 1},
//            [this](const shop::MSG_SHOP_SIMPLE_BUY_RESP& answer) { g_award(answer.award); }, {.toast = 123});
// The handler runs once, with code 0, after the modules and the `on` handlers have seen the answer. While the answer is
// awaited, another request of that type from the same screen is dropped: a second tap does not pay twice. A request
// fails when it is refused, when the line is lost, and after 15 seconds without an answer; then `undo` runs and the
// screen is drawn again. Handler and `undo` end with their screen, the toast does not; the `award` of an answer that
// the handler would have taken is then shown by itself.
struct Submit {
    TextId toast = 0;   // the text that is shown with code 0
    Fn undo;            // puts back what was changed at sending
    bool hide = false;  // the popup hides now, and closes when the request has ended unless the handler shows it again
    bool many = false;  // for tabs, pages and rows: only an exact repetition of the last request is dropped
    bool row = false;  // as `many`, for one that takes its row away: the second tap of a double one would meet the next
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

// A request that waits for its answer. For the frame; screens and modules use `submit` and `g_submit`.
class Submitted {
public:
    static bool add(UIBase* screen, const MessageType&, const void* request, AnswerHandler, Submit);
    static bool exists(const UIBase* screen, const MessageType& request);
    static std::optional<Submitted> take(const MessageType& answer);  // the oldest one that waits for it
    void end(const void* answer);                                     // null: none will come

    static void lineLost();  // all fail in the next frame
    static void endOverdue();
    static void forgetAll();

private:
    UIBase* _screen = nullptr;   // null for g_submit
    std::weak_ptr<char> _alive;  // of the screen
    const MessageType* _type = nullptr;
    std::string _bytes;
    AnswerHandler _handler;
    Submit _how;
    double _deadline = 0;
    bool _lost = false, _whileOpening = false;

    bool isFrom(const UIBase* sender) const { return _screen == sender && (!_screen || !_alive.expired()); }
};

// For modules and the kit: the handler runs whatever has been closed, until the player logs out. False when dropped.
template <class M, class F>
bool g_submit(const M& request, F handler, Submit how = {}) {
    return Submitted::add(nullptr, typeOf(&request), &request, std::move(handler), std::move(how));
}
template <class M>
bool g_submit(const M& request, Submit how = {}) {
    return Submitted::add(nullptr, typeOf(&request), &request, {}, std::move(how));
}
template <class Request>
bool g_isAwaiting() {  // the answer to a g_submit
    return Submitted::exists(nullptr, typeOf<Request>());
}
