#pragma once

class UIBase;

// A screen in which the player has more to lose than typed words. Where one of its kind opens anew in the place of
// `former`, after a lost line, it goes on with what he has done there.
struct Successor {
    virtual void takeOver(UIBase& former) = 0;

protected:
    ~Successor() = default;
};
