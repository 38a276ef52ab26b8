#pragma once
#include <memory>

#include "frame/listener.h"

// What the client knows of one server feature. One object for a login, made anew with every start of the client:
//     struct MailState : Listener { MailState(); … };      extern Module<MailState> MailCache;
class AnyModule {
public:
    AnyModule();
    static void restart();  // every module forgets everything
    static std::vector<AnyModule*>& all();
    virtual void make() = 0;
    virtual Listener& listener() = 0;
};
template <class T>
class Module : AnyModule {
    std::unique_ptr<T> state;
    void make() override { state.reset(new T); }
    Listener& listener() override { return *state; }

public:
    T* operator->() { return state.get(); }
};
