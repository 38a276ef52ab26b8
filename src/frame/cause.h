#pragma once
#include <cstdint>

class Node;
class UIBase;

// Why something happens now: a tap of the player, or a message that has come. `g_manager->cause` tells it, and is empty
// for what the client does by itself. A request keeps its cause, and the answer brings it back, seconds later. The
// player has gone on meanwhile: so it also tells whether he still wants what the answer leads to.
struct Cause {
    UIBase* screen = nullptr;       // whose tap or message is being answered
    const Node* button = nullptr;   // that the player taps just now; null in what comes of it later
    const UIBase* asker = nullptr;  // that has asked for the message
    int64_t tap = 0;                // that has led to it, see DlgManager::taps; 0: it reaches him wherever he is
    bool awaited = false;           // he waits for what comes of it
    bool overtaken = false;         // he has chosen something else since: no page opens
    bool turnsPage = false;         // a tab draws its page, see content.h
};
