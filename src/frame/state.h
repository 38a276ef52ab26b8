#pragma once
#include <memory>
#include <utility>

#include "frame/listener.h"
#include "frame/value.h"

// What the client knows of one server feature. One object for a login, made anew with every start of the client:
//     struct MailState : Listener { MailState(); … };      extern Module<MailState> MailCache;
class AnyModule {
public:
    enum Turn { First, Usual };  // First: sees each message before the other modules do
    static void restart();       // every module forgets everything
    static std::vector<AnyModule*>& all();
    virtual void make() = 0;
    virtual Listener& listener() = 0;

protected:
    explicit AnyModule(Turn);
    ~AnyModule() = default;
};
template <class T>
class Module : AnyModule {
    std::unique_ptr<T> state, before;  // a handler of the last one may go on after `restart`
    void make() override { before = std::exchange(state, std::make_unique<T>()); }
    Listener& listener() override { return *state; }

public:
    explicit Module(Turn turn = Usual) : AnyModule(turn) {}
    T* operator->() { return state.get(); }
    T& operator*() { return *state; }
};

// Asks a module or a screen by name, where the layers forbid a call: ask("ShopCache.reddotShopFree"). A name without an
// ANSWER is reported and gives nothing, which reads as false and 0. An answer changes nothing and sends nothing.
Value ask(std::string_view question, const Value& arguments = {}, SourcePlace = {});
// Has it do something: tell("UIHookFunction.checkOpen").
inline void tell(std::string_view order, const Value& arguments = {}, SourcePlace place = {}) {
    ask(order, arguments, place);
}
bool isAnswered(std::string_view question);

// Beside the module: ANSWER(ShopCache, reddotShopFree) answers with its member of that name, which takes the arguments
// if it takes any.
struct Answer {
    Answer(const char* question, Value (*give)(const Value& arguments), SourcePlace = {});
};
template <class T, class R>
Value answerWith(const T& state, R (T::*member)() const, const Value&) {
    return (state.*member)();
}
template <class T, class R>
Value answerWith(const T& state, R (T::*member)(const Value&) const, const Value& arguments) {
    return (state.*member)(arguments);
}
template <class T, class... Arguments>
Value answerWith(T& state, void (T::*member)(Arguments...), const Value& arguments) {  // for `tell`
    if constexpr (sizeof...(Arguments) > 0)
        (state.*member)(arguments);
    else
        (state.*member)();
    return {};
}
#define ANSWER(Module, question)                                                                              \
    static const Answer answer##Module##question(#Module "." #question, [](const Value& arguments) -> Value { \
        using State = std::decay_t<decltype(*Module)>;                                                        \
        return answerWith<State>(*Module, &State::question, arguments);                                       \
    });
