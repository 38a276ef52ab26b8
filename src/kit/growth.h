#pragma once
#include "cache/growth_step.h"
#include "kit/cost.h"

// The button that buys the next level of something. A press checks the GrowthStep and then calls `send`, or tells the
// player what is missing. It can repeat the press by itself. Call `draw` in the screen's drawUI.
//     GrowthButton raise{nodes["Button_up"], [this] { return cardStep(card); }, [this] { … }};
class GrowthButton {
public:
    enum class Repeat : uint8_t {
        None,
        Held,         // presses again while the finger stays on the button
        AfterAnswer,  // after `start`: presses again some time after each `answered`
        Timed         // after `start`: presses again at a steady pace
    };

    GrowthButton(Node& button, std::function<GrowthStep()> step, Fn send, Short = Short::Offer);

    Node* costPanel = nullptr;  // for drawCost; hidden at the highest level
    Fn atTop;                   // called by a press at the highest level; null: the button is grey then, and says why
    Fn pressed;                 // called before the checks of each press; the guides need it

    void draw();
    void press();  // if nothing can be sent, the repeating ends, too

    void repeat(Repeat how, double seconds) {
        _repeat = how;
        _seconds = seconds;
    }

    void start();
    void answered();
    void stop();
    bool running() const { return _running; }

private:
    Node& _button;
    const std::function<GrowthStep()> _step;
    const Fn _send;
    const Short _short;
    Repeat _repeat = Repeat::None;
    double _seconds = 0, _lastRepeat = -1;
    bool _running = false, _refusedWhileHeld = false;

    void touched(const Touch&);
};
