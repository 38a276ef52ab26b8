#pragma once
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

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

// Names take the place of calls where the layers forbid those: the frame reaches modules so, and features each other's
// open screens. ask("UICity.guideEffect") changes nothing and sends nothing; tell("UICity.drawTask") has something
// done. A name that nobody has is reported and gives nothing, which reads as false and 0.
Value ask(std::string_view question, const Value& argument = {}, SourcePlace = {});
inline void tell(std::string_view order, const Value& argument = {}, SourcePlace place = {}) {
    ask(order, argument, place);
}
bool isAnswered(std::string_view question);

struct Answer {
    Answer(const char* question, Value (*give)(const Value& argument), SourcePlace = {});
};
template <class T>
auto argumentAs(const Value& value) {
    if constexpr (std::is_integral_v<T>) {
        return value.toInt();
    } else if constexpr (std::is_same_v<T, std::vector<int64_t>>) {
        T numbers;
        for (const Value& one : value.items()) numbers.push_back(one.toInt());
        return numbers;
    } else if constexpr (std::is_same_v<T, Value>) {
        return value;
    } else {
        return value.toText();
    }
}
template <class T, class R, class... Arguments>  // one argument or none
Value answerWith(T& object, R (T::*member)(Arguments...), const Value& argument) {
    if constexpr (std::is_void_v<R>) {
        (object.*member)(argumentAs<std::decay_t<Arguments>>(argument)...);
        return {};
    } else {
        return (object.*member)(argumentAs<std::decay_t<Arguments>>(argument)...);
    }
}
template <class T, class R, class... Arguments>
Value answerWith(T& object, R (T::*member)(Arguments...) const, const Value& argument) {
    return (object.*member)(argumentAs<std::decay_t<Arguments>>(argument)...);
}
// Beside the module: ANSWER(GuideCache, screenOpened) has its member of that name answer.
#define ANSWER(Module, question)                                                                             \
    static const Answer answer##Module##question(#Module "." #question, [](const Value& argument) -> Value { \
        return answerWith(*Module, &std::decay_t<decltype(*Module)>::question, argument);                    \
    });
// Beside a screen: ORDER(UICity, drawTask). Nothing happens while it is closed.
#define ORDER(Screen, order)                                                                          \
    static const Answer order##Screen##order(#Screen "." #order, [](const Value& argument) -> Value { \
        Screen* const screen = g_manager->find<Screen>(#Screen);                                      \
        return screen ? answerWith(*screen, &Screen::order, argument) : Value();                      \
    });
