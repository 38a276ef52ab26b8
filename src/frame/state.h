#pragma once
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "frame/listener.h"
#include "frame/value.h"

// The client's copy of the data of one server feature. `restart` replaces the object by a new one:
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
    std::unique_ptr<T> state, before;  // `before`: a handler of the old state may have called `restart`
    void make() override { before = std::exchange(state, std::make_unique<T>()); }
    Listener& listener() override { return *state; }

public:
    explicit Module(Turn turn = Usual) : AnyModule(turn) {}
    T* operator->() { return state.get(); }
    T& operator*() { return *state; }
};

// Calls by name, where the layers forbid the include: src/frame calls modules this way, and a feature calls the open
// screens of another one. `ask` only returns something: ask("UICity.guideEffect"). `tell` makes something happen:
// tell("UICity.drawTask"). An unknown name is reported, and returns an empty Value, which reads as false and 0.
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

// ANSWER(GuideCache, screenOpened) makes this member function callable by name. Write it beside the module.
#define ANSWER(Module, question)                                                                             \
    static const Answer answer##Module##question(#Module "." #question, [](const Value& argument) -> Value { \
        return answerWith(*Module, &std::decay_t<decltype(*Module)>::question, argument);                    \
    });
// ORDER(UICity, drawTask) does the same for a screen. The call does nothing while the screen is closed.
#define ORDER(Screen, order)                                                                          \
    static const Answer order##Screen##order(#Screen "." #order, [](const Value& argument) -> Value { \
        Screen* const screen = g_manager->find<Screen>(#Screen);                                      \
        return screen ? answerWith(*screen, &Screen::order, argument) : Value();                      \
    });
