#pragma once

class UIBase;

// For a screen in which the player's work would be lost when it is closed and opened anew after a lost connection. The
// new screen takes over his work from `former`. Typed text is kept without this.
struct Successor {
    virtual void takeOver(UIBase& former) = 0;

protected:
    ~Successor() = default;
};
