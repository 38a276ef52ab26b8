#pragma once
#include <cstdint>

class Node;
class UIBase;

// Why code runs now: because of a tap or of a message. `g_manager->cause` is empty while the client acts by itself.
// Each request stores its cause, and the answer restores it, maybe seconds later. By then the player may have opened
// something else, so the cause also tells whether he still wants the result.
struct Cause {
    UIBase* screen = nullptr;       // the screen whose tap or message is being handled
    const Node* button = nullptr;   // the widget that is being tapped; null while an answer is handled
    const UIBase* asker = nullptr;  // the screen whose request is being answered
    // Number of the tap that has led to this, see DlgManager::taps. 0: none, or its result may open anywhere.
    int64_t tap = 0;
    bool playerWaits = false;  // the player waits for the result
    bool overtaken = false;    // the player has chosen something else since: no page opens
    bool turnsPage = false;    // a tab is drawing its page, see content.h

    Cause in(UIBase* other) const {  // the same cause, while `other` handles it
        Cause now = *this;
        now.screen = other;
        return now;
    }
};
